/** How groups, roles and privileges say that they don't end. */
export const NO_EXPIRATION = '1970-01-01T00:00:00.000+00:00';

/** Also the first day of the year 1, which date pickers send. */
export function isNever(date: string | null | undefined) {
  return !date || /^(0001|1969|1970)/.test(date);
}

export function daysFromNow(days: number) {
  return new Date(Date.now() + days * 86_400_000).toISOString();
}
