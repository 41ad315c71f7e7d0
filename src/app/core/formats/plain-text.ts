const characters: Partial<Record<string, string>> = {
  amp: '&',
  lt: '<',
  gt: '>',
  quot: '"',
  nbsp: ' ',
  '#39': "'",
};

/**
 * HTML tags that text editors create. Any other text in angle brackets was typed by a user, as in
 * "access of <contractors>".
 */
const TAGS =
  'a|abbr|b|big|blockquote|br|caption|center|code|col|colgroup|dd|del|div|dl|dt|em|font|h[1-6]|hr|i|img|ins|li|mark|' +
  'o:p|ol|p|pre|s|small|span|strike|strong|sub|sup|table|tbody|td|tfoot|th|thead|tr|u|ul';
/** Pattern of a single opening or closing tag. */
export const TAG = `</?(${TAGS})(\\s[^<>=]*=[^<>]*)?\\s*/?>`;
const tag = new RegExp(TAG, 'gi');
const typedAngle = new RegExp(`(?!${TAG}|</?(script|style)\\b|<!--)<`, 'gi');

/**
 * Escapes angle brackets that a user typed, because a sanitizer would remove "<contractors>" as an
 * unknown tag.
 */
export function escapeTypedAngleBrackets(markup: string | null | undefined) {
  return (markup ?? '').replace(typedAngle, '&lt;');
}

/** Converts HTML to plain text. Text without HTML stays unchanged. */
export function plainText(markup: string | null | undefined) {
  return (markup ?? '')
    .replace(/<(script|style)\b[^]*?<\/\1\s*>|<!--[^]*?-->/gi, '')
    .replace(/<(br|\/p|\/div|\/li|\/tr|\/h\d)\b[^>]*>/gi, '\n')
    .replace(tag, '')
    .replace(/&(#?\w+);/g, (written, name: string) => characters[name] ?? written)
    .trim();
}
