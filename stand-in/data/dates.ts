/** Expiration date of groups, roles and privileges that never expire. */
export const NO_EXPIRATION = '1970-01-01T00:00:00.000+00:00';

/** Returns whether a date means "never". Date pickers send the year 1 for this. */
export function isNever(date: string | null | undefined) {
  return !date || /^(0001|1969|1970)/.test(date);
}

export function daysFromNow(days: number) {
  return new Date(Date.now() + days * 86_400_000).toISOString();
}
