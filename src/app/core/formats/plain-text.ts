const characters: Partial<Record<string, string>> = {
  amp: '&',
  lt: '<',
  gt: '>',
  quot: '"',
  nbsp: ' ',
  '#39': "'",
};

/** What text editors write. All else between angles was typed by somebody, as in "access of <contractors>". */
const TAGS =
  'a|abbr|b|big|blockquote|br|caption|center|code|col|colgroup|dd|del|div|dl|dt|em|font|h[1-6]|hr|i|img|ins|li|mark|' +
  'o:p|ol|p|pre|s|small|span|strike|strong|sub|sup|table|tbody|td|tfoot|th|thead|tr|u|ul';
const TAG = `</?(${TAGS})(\\s[^<>=]*=[^<>]*)?\\s*/?>`;
const tag = new RegExp(TAG, 'gi');
const typedAngle = new RegExp(`(?!${TAG}|</?(script|style)\\b|<!--)<`, 'gi');

/** Escapes angle brackets that somebody typed, because a sanitizer would remove "<contractors>" as an unknown tag. */
export function withTypedAngles(markup: string | null | undefined) {
  return (markup ?? '').replace(typedAngle, '&lt;');
}

/** What markup says, for places that show text. Text without markup stays as it is. */
export function plainText(markup: string | null | undefined) {
  return (markup ?? '')
    .replace(/<(script|style)\b[^]*?<\/\1\s*>|<!--[^]*?-->/gi, '')
    .replace(/<(br|\/p|\/div|\/li|\/tr|\/h\d)\b[^>]*>/gi, '\n')
    .replace(tag, '')
    .replace(/&(#?\w+);/g, (written, name: string) => characters[name] ?? written)
    .trim();
}
