const MOST = 30;

/** A list in words that still fits into a dialog: "4, 9", or its beginning "and 70 more". */
export function firstFew(all: readonly (string | number)[]) {
  const more = all.length > MOST ? ` and ${all.length - MOST} more` : '';
  return all.slice(0, MOST).join(', ') + more;
}
