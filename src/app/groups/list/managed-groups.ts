import { computed, inject, type WritableSignal } from '@angular/core';
import { catchError, EMPTY, filter, map, tap, throwError } from 'rxjs';
import { withPicture, type ManagedGroup } from '../../core/api/groups/group-record';
import type { ManagedGroups } from '../../core/api/groups/gss-groups';
import { GssService } from '../../core/api/groups/gss.service';
import { UtilityService } from '../../core/feedback/utility.service';
import { createDuplicateCheck } from '../../core/formats/duplicate-check';
import { savedDraft } from '../../core/storage/draft-store';
import {
  GroupFiltersDto,
  isSameSearch,
  sortTypes,
  toGroupsSearch,
} from '../../shared/groups/group-filters';
import { GROUP_LIST } from '../../shared/groups/stored-group';
import { mergePage } from '../../shared/list/merge-page';
import { pagedList, type PagedList } from '../../shared/list/paged-list';
import { showListError } from '../../shared/list/show-list-error';

const PAGE_SIZE = 50;
const idOf = ({ id }: ManagedGroup) => id;

/**
 * Returns the search, filters and sort order of "Modify Group". They are a draft, so they stay
 * until a menu opens that page again. Must be called in an injection context.
 */
export function modifyGroupFilters() {
  const [{ sortBy }] = sortTypes;
  const initialFilters = () => new GroupFiltersDto().with({ sortBy });
  return savedDraft(() => GROUP_LIST).field('filters', initialFilters, { memoryOnly: true });
}

/**
 * Creates the list of groups that the user manages. If `GssService` has a cached list that was
 * loaded with the same filters, the rows come from there. `onReply` then receives the cached list.
 * Call this function while the page is being constructed.
 */
export function managedGroups(
  filters: WritableSignal<GroupFiltersDto>,
  onReply?: (reply: ManagedGroups) => void,
  onRemoved?: () => void,
) {
  const gss = inject(GssService);
  const utility = inject(UtilityService);
  const search = computed(() => toGroupsSearch(filters()));

  function cachedRows() {
    const cached = gss.groupListData;
    if (gss.updateGroups || !cached || !isSameSearch(cached.loadedQuery, search())) return;
    onReply?.(cached);
    const { groupList, totalCount } = cached;
    return { rows: groupList.map(withPicture), totalCount, pageSize: PAGE_SIZE };
  }

  /** Filters before the user changed the sort order. Restored if the sorted list fails to load. */
  let beforeSort: { filters: GroupFiltersDto; sorted: GroupFiltersDto } | undefined;

  const list: PagedList<ManagedGroup> = pagedList({
    query: search,
    load: (asked, pageNumber) =>
      gss.getManagedGroups({ ...asked.body, pageNumber }).pipe(
        // Ignore responses to an earlier search, even if the request for the new search hasn't been
        // sent yet.
        filter(() => asked === search()),
        tap((reply) => {
          const groupList = mergePage(list.rows(), reply.groupList, idOf);
          // Mark the cached list as up to date only if its first page was just loaded. When a later
          // page loads, the earlier rows may be outdated.
          if (!list.rows().length) gss.updateGroups = false;
          gss.groupListData = { ...reply, groupList, loadedQuery: asked };
          beforeSort = undefined;
          onReply?.(reply);
        }),
        map(({ groupList, totalCount }) => ({
          rows: groupList.map(withPicture),
          totalCount,
          maxPageNumber: Math.ceil(totalCount / PAGE_SIZE),
        })),
        showListError(utility),
        catchError((error: unknown) => {
          if (!beforeSort || beforeSort.sorted !== filters()) return throwError(() => error);
          filters.set(beforeSort.filters);
          return EMPTY;
        }),
      ),
    id: idOf,
    initialRows: cachedRows,
    recordKey: ({ id }) => ({ kind: 'group', id }),
    onRemoved,
  });

  const rows = computed(() => {
    const isDuplicateName = createDuplicateCheck<ManagedGroup>(({ name }) => name);
    const duplicateNames = new Set(
      list
        .rows()
        .filter(isDuplicateName)
        .map(({ name }) => name),
    );
    return list.rows().map((group) => ({ ...group, hasNamesake: duplicateNames.has(group.name) }));
  });

  return {
    list: { ...list, rows },
    search,

    /** Loads the same groups in another order. If loading fails, shows the previous rows again. */
    sort({ sortBy, sortByAsc }: (typeof sortTypes)[number]) {
      const sorted = filters().with({ sortBy, sortByAsc });
      beforeSort = { filters: filters(), sorted };
      filters.set(sorted);
    },
  };
}
