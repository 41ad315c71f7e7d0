const MAX_UNDIVIDED = 30;
const MAX_END = 20;

/**
 * Divides a long name into its beginning and its end. A tile shortens only the beginning, because
 * the names of similar groups often differ at the end. The beginning of a short name is empty.
 *
 * Both texts contain invisible characters after which a line can break.
 */
export function divideName(name: string) {
  const lastWords = new RegExp(`[ _.-](.{1,${MAX_END}})$`).exec(name)?.[1];
  const end = name.length > MAX_UNDIVIDED ? (lastWords ?? name.slice(-MAX_END)) : name;
  const beginning = name.slice(0, name.length - end.length);
  return [beginning, end].map((text) => text.replace(/[_.]/g, '$&\u200b'));
}
