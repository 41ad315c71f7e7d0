export interface ExpirationRow {
  domain: string;
  userId: string;
  expirationIsoDateTime: string;
  /** How the server's change of this row went. */
  resultCode?: number;
}

/**
 * The rows of a file with new account expirations. Commas part the fields, or semicolons where a line has
 * no comma. The first line names the columns; lines with other than three fields don't count.
 */
export function expirationRowsOf(text: string): ExpirationRow[] {
  return text
    .split(/\r?\n/)
    .slice(1)
    .map((line) => line.split(line.includes(',') ? ',' : ';').map((field) => field.trim()))
    .filter((fields) => fields.length === 3)
    .map(([domain, userId, expirationIsoDateTime]) => ({ domain, userId, expirationIsoDateTime }));
}
