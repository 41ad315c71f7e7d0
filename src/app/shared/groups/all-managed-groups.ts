/*
 * Requests the pages one after another and emits a single array once the last one has arrived.
 * Groups are collected by ID, so one that appears on two pages is returned once, with its latest
 * data.
 */
import { EMPTY, expand, map, reduce } from 'rxjs';
import type { ManagedGroup } from '../../core/api/groups/group-record';
import type { ManagedGroupsQuery } from '../../core/api/groups/gss-groups';
import type { GssService } from '../../core/api/groups/gss.service';

/** Loads all result pages of a search, and returns their groups. */
export function allManagedGroups(gss: GssService, query: ManagedGroupsQuery, showLoader = false) {
  const page = (pageNumber: number) =>
    gss
      .getManagedGroups({ ...query, pageNumber }, showLoader)
      .pipe(map((reply) => ({ ...reply, pageNumber })));
  // With 250 groups and 100 per page, pages 2 and 3 follow, as 100 and 200 are below 250, and 300
  // ends the search. An empty page also ends it, even if `totalCount` promises more.
  return page(1).pipe(
    expand(({ groupList, totalCount, pageNumber }) =>
      groupList.length && pageNumber * query.itemsPerPage < totalCount
        ? page(pageNumber + 1)
        : EMPTY,
    ),
    reduce(
      (all, { groupList }) =>
        new Map([...all, ...groupList.map((group) => [group.id, group] as const)]),
      new Map<string, ManagedGroup>(),
    ),
    map((all) => [...all.values()]),
  );
}
