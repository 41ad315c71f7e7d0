/** Replaces the placeholders `{{name}}` and `{name}` of a path with URL-encoded values. */
export function fillPath(path: string, values: Record<string, string | number | boolean>) {
  return path.replace(/\{\{(\w+)\}\}|\{(\w+)\}/g, (placeholder, double: string, single: string) => {
    const value = values[double || single];
    return value === undefined ? placeholder : encodeURIComponent(value);
  });
}
