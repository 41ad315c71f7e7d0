/**
 * Returns an array with an entry for each placeholder tile. The tiles fill the given number of rows
 * if each is about `width` pixels wide.
 */
export function placeholders(rows: number, width: number) {
  return Array.from({ length: rows * Math.round(innerWidth / width) });
}
