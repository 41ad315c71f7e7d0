import { map, switchMap } from 'rxjs';
import type { DirectReportChange, LcmService } from '../../core/api/users/lcm.service';
import type { UserRow } from '../../core/api/users/user-record';
import type { PersonId } from '../../core/people/user.service';

/** The people whom a change of direct reports concerns. Who no longer reports to the person isn't removed. */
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
        .pipe(map((added) => ({ ...reports, added: [...added] }))),
    ),
  );
}
