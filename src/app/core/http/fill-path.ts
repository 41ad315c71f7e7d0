/** Puts values into the placeholders of a path, `{{name}}` or `{name}`, each as one part of the address. */
export function fillPath(path: string, values: Record<string, string | number | boolean>) {
  return path.replace(/\{\{(\w+)\}\}|\{(\w+)\}/g, (placeholder, double: string, single: string) => {
    const value = values[double || single];
    return value === undefined ? placeholder : encodeURIComponent(value);
  });
}
