import { computed, effect, inject, signal, untracked } from '@angular/core';
import { catchError, EMPTY, filter, map, of, tap, throwError } from 'rxjs';
import { withPicture, type ManagedGroup } from '../../core/api/groups/group-record';
import type { GroupsSearch, ManagedGroups } from '../../core/api/groups/gss-groups';
import { GssService } from '../../core/api/groups/gss.service';
import { UtilityService } from '../../core/feedback/utility.service';
import { createDuplicateCheck } from '../../core/formats/duplicate-check';
import { mergePage } from '../../shared/list/merge-page';
import { pagedList, type PagedList } from '../../shared/list/paged-list';
import { showListError } from '../../shared/list/show-list-error';

const PAGE_SIZE = 50;
const idOf = ({ id }: ManagedGroup) => id;

/**
 * Creates the list of groups that the user manages. Rows come from the server, or from the cached
 * list in `GssService`. Call this function while the page is being constructed.
 */
export function managedGroups(onReply?: (reply: ManagedGroups) => void, onRemoved?: () => void) {
  const gss = inject(GssService);
  const utility = inject(UtilityService);
  const search = signal<GroupsSearch | undefined>(undefined);
  /**
   * The cached list, until all its rows are displayed. Undefined after that, because further rows
   * come from the server.
   */
  let cachedGroups: ManagedGroups | undefined;
  /**
   * Search whose results were in the cached list when this page last used it. If the cached list
   * now contains the results of another search, another page has replaced it.
   */
  let cachedSearch: GroupsSearch | undefined;

  /**
   * Search before the user changed the sort order. Its rows are restored if the sorted list fails
   * to load.
   */
  let searchBeforeSort: GroupsSearch | undefined;

  /** Returns whether the displayed groups are those of the cached list. */
  const showsCached = () => !!cachedSearch && gss.groupListData?.loadedQuery === cachedSearch;

  function readCachedPage(all: ManagedGroups, pageNumber: number) {
    const end = pageNumber * PAGE_SIZE;
    if (end >= all.groupList.length) cachedGroups = undefined;
    return of({ ...all, groupList: all.groupList.slice(end - PAGE_SIZE, end) });
  }

  function loadFromServer(query: GroupsSearch, pageNumber: number) {
    return gss.getManagedGroups({ ...query.body, pageNumber }).pipe(
      // Ignore responses to an earlier search, even if the request for the new search hasn't been
      // sent yet.
      filter(() => query === search()),
      tap((reply) => {
        const groupList = mergePage(list.rows(), reply.groupList, idOf);
        // Mark the cached list as up to date only if its first page was just loaded. When a later
        // page loads, the earlier rows may be outdated.
        if (!list.rows().length) gss.updateGroups = false;
        cachedSearch = query;
        searchBeforeSort = undefined;
        gss.groupListData = { ...reply, groupList, loadedQuery: query };
      }),
    );
  }

  const list: PagedList<ManagedGroup> = pagedList({
    query: search,
    load: (asked, pageNumber) =>
      (cachedGroups
        ? readCachedPage(cachedGroups, pageNumber)
        : loadFromServer(asked, pageNumber)
      ).pipe(
        tap(onReply),
        map(({ groupList, totalCount }) => ({
          rows: groupList.map(withPicture),
          totalCount,
          maxPageNumber: Math.ceil(totalCount / PAGE_SIZE),
        })),
        showListError(utility),
        catchError((error: unknown) => {
          if (!searchBeforeSort) return throwError(() => error);
          showCached(searchBeforeSort);
          return EMPTY;
        }),
      ),
    id: idOf,
    // When the user returns from a group, show the same rows as before.
    initialRows: () =>
      showsCached() && !cachedGroups
        ? { rows: list.rows(), totalCount: list.total(), pageSize: PAGE_SIZE }
        : undefined,
    recordKey: ({ id }) => ({ kind: 'group', id }),
    onRemoved,
  });
  effect(() => {
    list.rows();
    if (cachedGroups && list.state() === 'ready') untracked(() => list.loadMore());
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

  function load(newSearch: GroupsSearch) {
    cachedGroups = cachedSearch = searchBeforeSort = undefined;
    search.set(newSearch);
  }

  function showCached(newSearch: GroupsSearch) {
    cachedGroups = gss.groupListData;
    cachedSearch = gss.groupListData?.loadedQuery;
    searchBeforeSort = undefined;
    search.set({ ...newSearch });
  }

  return {
    list: { ...list, rows },
    /** Search and filters of the displayed list. */
    search: search.asReadonly(),
    /** Returns the cached list, or undefined if it is outdated because a group has changed. */
    cached: () => (gss.updateGroups ? undefined : gss.groupListData),
    showsCached,

    load,

    /** Loads the same groups in another order. If loading fails, shows the previous rows again. */
    sort(newSearch: GroupsSearch) {
      const previousSearch = showsCached() ? search() : undefined;
      load(newSearch);
      searchBeforeSort = previousSearch;
    },

    /**
     * Shows the cached list. If the user scrolls beyond its last row, more groups are loaded with
     * `newSearch`.
     */
    showCached,
  };
}
