const MOST = 30;

/** A list in words that still fits into a dialog: "4, 9", or its beginning "and 70 more". */
export function firstFew(all: readonly (string | number)[], most = MOST) {
  const more = all.length > most ? ` and ${all.length - most} more` : '';
  return all.slice(0, most).join(', ') + more;
}
