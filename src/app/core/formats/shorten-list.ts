const MAX_ITEMS = 30;

/**
 * Returns a list as text that is short enough for a dialog: "4, 9". If the list is long, the text
 * ends with "and 70 more".
 */
export function shortenList(all: readonly (string | number)[], most = MAX_ITEMS) {
  const more = all.length > most ? ` and ${all.length - most} more` : '';
  return all.slice(0, most).join(', ') + more;
}
