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
const tag = new RegExp(`</?(${TAGS})(\\s[^<>=]*=[^<>]*)?\\s*/?>`, 'gi');

/** What markup says, for places that show text. Text without markup stays as it is. */
export function plainText(markup: string | null | undefined) {
  return (markup ?? '')
    .replace(/<(script|style)\b[^]*?<\/\1\s*>|<!--[^]*?-->/gi, '')
    .replace(/<(br|\/p|\/div|\/li|\/tr|\/h\d)\b[^>]*>/gi, '\n')
    .replace(tag, '')
    .replace(/&(#?\w+);/g, (written, name: string) => characters[name] ?? written)
    .trim();
}
