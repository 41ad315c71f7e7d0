import type { DirectReportChange } from '../../core/api/users/lcm.service';
import { userKey, type UserRow } from '../../core/api/users/user-record';

/** Those of `users` who aren't among `others`. */
export function withoutUsers(users: readonly UserRow[], others: readonly UserRow[]) {
  const ids = new Set(others.map(userKey));
  return users.filter((user) => !ids.has(userKey(user)));
}

/** What makes the wanted direct reports out of the present ones. */
export function directReportChanges(
  present: readonly UserRow[],
  wanted: readonly UserRow[],
): DirectReportChange {
  const entryOf = ({ connectorID, objectGUID }: UserRow) => ({
    connectorId: connectorID!,
    objectGUID: objectGUID!,
  });
  return {
    directReportGuidsToAdd: withoutUsers(wanted, present).map(entryOf),
    directReportGuidsToRemove: withoutUsers(present, wanted).map(entryOf),
  };
}

/** Says so where a change would leave all as they are; empty otherwise. */
export function noChangeError(change: DirectReportChange) {
  return Object.values(change).flat().length
    ? ''
    : "You didn't make any change to the current direct reports";
}

export function directReportsFilter(users: readonly UserRow[], search: string) {
  const wanted = search.toLowerCase();
  return users.filter(({ displayName, domain, userId, email }) =>
    [displayName, domain, userId, email].some((text) =>
      (text ?? '').toLowerCase().includes(wanted),
    ),
  );
}
