/**
 * Adds a loaded page to the listed rows. A row that is already listed is replaced in its position.
 * A new row is inserted after the row that precedes it on the loaded page.
 */
export function mergePage<Row>(listed: Row[], page: Row[], id: (row: Row) => unknown) {
  const places = new Map(listed.map((row, place) => [id(row), place]));
  const fresh = new Map(page.map((row) => [id(row), row]));
  /**
   * The new rows to insert before each listed row. The last entry contains those to add at the end.
   */
  const joining = Array.from({ length: listed.length + 1 }, (): Row[] => []);

  let next = places.get([...fresh.keys()].find((key) => places.has(key))) ?? listed.length;
  for (const [key, row] of fresh) {
    const place = places.get(key);
    if (place === undefined) joining[next].push(row);
    else next = place + 1;
  }
  return joining.flatMap((rows, place) =>
    place < listed.length ? [...rows, fresh.get(id(listed[place])) ?? listed[place]] : rows,
  );
}
