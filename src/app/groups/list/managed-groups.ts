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
 * The groups that the person manages, from the server or from what the last list has left in `GssService`.
 * Call it while the page is being constructed.
 */
export function managedGroups(onReply?: (reply: ManagedGroups) => void, onRemoved?: () => void) {
  const gss = inject(GssService);
  const utility = inject(UtilityService);
  const search = signal<GroupsSearch | undefined>(undefined);
  /** Stands in for the server until its last page is read. */
  let cachedGroups: ManagedGroups | undefined;
  /** Marks the cached list that the rows here were read from or written to. */
  let cachedSearch: GroupsSearch | undefined;

  /** The search of the rows that are being sorted, in case that fails. */
  let beforeSort: GroupsSearch | undefined;

  const showsCached = () => !!cachedSearch && gss.groupListData?.askedWith === cachedSearch;

  function readCachedPage(all: ManagedGroups, pageNumber: number) {
    const end = pageNumber * PAGE_SIZE;
    if (end >= all.groupList.length) cachedGroups = undefined;
    return of({ ...all, groupList: all.groupList.slice(end - PAGE_SIZE, end) });
  }

  function loadFromServer(askedWith: GroupsSearch, pageNumber: number) {
    return gss.getManagedGroups({ ...askedWith.body, pageNumber }).pipe(
      // A new search may have started, although its request hasn't been sent yet.
      filter(() => askedWith === search()),
      tap((reply) => {
        const groupList = mergePage(list.rows(), reply.groupList, idOf);
        // Only a list that begins anew is free of what was stale.
        if (!list.rows().length) gss.updateGroups = false;
        cachedSearch = askedWith;
        beforeSort = undefined;
        gss.groupListData = { ...reply, groupList, askedWith };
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
          if (!beforeSort) return throwError(() => error);
          showCached(beforeSort);
          return EMPTY;
        }),
      ),
    id: idOf,
    // Whoever comes back from a group finds the list as it was.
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
    cachedGroups = cachedSearch = beforeSort = undefined;
    search.set(newSearch);
  }

  function showCached(newSearch: GroupsSearch) {
    cachedGroups = gss.groupListData;
    cachedSearch = gss.groupListData?.askedWith;
    beforeSort = undefined;
    search.set({ ...newSearch });
  }

  return {
    list: { ...list, rows },
    /** What the rows were asked for with. */
    search: search.asReadonly(),
    /** Undefined when a group has changed since. */
    cached: () => (gss.updateGroups ? undefined : gss.groupListData),
    showsCached,

    load,

    /** Loads the same groups in another order. If that fails, the list stays as it was. */
    sort(newSearch: GroupsSearch) {
      const previousSearch = showsCached() ? search() : undefined;
      load(newSearch);
      beforeSort = previousSearch;
    },

    /** Shows all pages of the cached list, and goes on from there with `newSearch`. */
    showCached,
  };
}
