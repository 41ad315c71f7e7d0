/** How groups, roles and privileges say that they don't end. */
export const NO_EXPIRATION = '1970-01-01T00:00:00.000+00:00';

export function daysFromNow(days: number) {
  return new Date(Date.now() + days * 86_400_000).toISOString();
}
