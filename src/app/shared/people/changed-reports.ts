import { map, switchMap } from 'rxjs';
import type { DirectReportChange, LcmService } from '../../core/api/users/lcm.service';
import { userKey, type UserRow } from '../../core/api/users/user-record';
import type { PersonId } from '../../core/people/user.service';

/**
 * Returns a user's current direct reports, and the users that a change adds or removes. If the
 * server has already added or removed some of these users, only the remaining ones are returned.
 */
export function changedReports(
  lcm: LcmService,
  { domain, userId }: PersonId,
  change: Partial<DirectReportChange> | undefined,
) {
  const isRemoved = ({ connectorID, objectGUID }: UserRow) =>
    !!objectGUID &&
    change?.directReportGuidsToRemove?.some(
      (entry) => entry.connectorId === connectorID && entry.objectGUID === objectGUID,
    );
  return lcm.getUserDirectReports(domain, userId).pipe(
    map((current) => ({ current, removed: current.filter(isRemoved) })),
    switchMap((reports) =>
      lcm
        .getUsersByGuidData(change?.directReportGuidsToAdd ?? [])
        .pipe(map((added) => ({ ...reports, added: [...added].filter(isNotIn(reports.current)) }))),
    ),
  );
}

function isNotIn(users: readonly UserRow[]) {
  const known = new Set(users.map(userKey));
  return (user: UserRow) => !known.has(userKey(user));
}
