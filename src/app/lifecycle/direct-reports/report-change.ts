import type { DirectReportChange } from '../../core/api/users/lcm.service';
import { userKey, type UserRow } from '../../core/api/users/user-record';

/** Returns the users that `others` doesn't contain. */
export function withoutUsers(users: readonly UserRow[], others: readonly UserRow[]) {
  const ids = new Set(others.map(userKey));
  return users.filter((user) => !ids.has(userKey(user)));
}

/**
 * Returns the additions and removals that turn the `present` direct reports into the `wanted` ones.
 */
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

/** Returns an error message if the change is empty, otherwise an empty string. */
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
