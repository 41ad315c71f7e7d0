/**
 * Adds a page to the rows that are listed. A row that is there already is renewed in its place, a new one
 * comes after the row that stands before it on the page.
 */
export function mergePage<Row>(listed: Row[], page: Row[], id: (row: Row) => unknown) {
  const rows = [...listed];
  const placeOf = (row: Row) => rows.findIndex((each) => id(each) === id(row));
  const places = page.map(placeOf).filter((place) => place >= 0);
  let next = places.length ? places[0] : rows.length;
  for (const row of page) {
    const place = placeOf(row);
    if (place < 0) rows.splice(next++, 0, row);
    else {
      rows[place] = row;
      next = place + 1;
    }
  }
  return rows;
}
