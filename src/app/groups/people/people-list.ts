import { inject, signal } from '@angular/core';
import type { Observable } from 'rxjs';
import { userKey, type UserRow } from '../../core/api/users/user-record';
import { onScreenChange } from '../../core/events/on-screen';
import { UtilityService } from '../../core/feedback/utility.service';
import { OwnerSortOptions } from '../../core/people/group-owner';
import { pagedList, type Page } from '../../shared/list/paged-list';
import { showListError } from '../../shared/list/show-list-error';
import type { UserSort } from '../../shared/people/choose/user-picker.component';

export interface PeopleSearch {
  text: string;
  sort: UserSort['value'];
}

export type PeopleList = ReturnType<typeof peopleList>;

/**
 * Creates a list of users for `app-people-screen`. The server searches and sorts the users, and
 * returns them page by page. Call this function while the page is being constructed, and
 * `loadIfNotSearched` each time the page opens.
 */
export function peopleList(
  load: (search: PeopleSearch, pageNumber: number) => Observable<Page<UserRow>>,
) {
  const utility = inject(UtilityService);
  /** Stored as an object, because a new object reloads the list even if its text is the same. */
  const searchRequest = signal<{ text: string } | undefined>(undefined);
  const sortBy = signal<UserSort>(OwnerSortOptions.sortList[0]);
  const isWaiting = signal(true);
  const list = pagedList<PeopleSearch, UserRow>({
    query: () => {
      const search = searchRequest();
      return search && { ...search, sort: sortBy().value };
    },
    load: (search, pageNumber) => load(search, pageNumber).pipe(showListError(utility)),
    id: userKey,
  });

  function search(text: string) {
    searchRequest.set({ text });
    isWaiting.set(false);
  }

  // Reset the search when the user leaves, not when the page opens. The user may start typing while
  // the page is still opening.
  onScreenChange((isOnScreen) => {
    if (isOnScreen) return;
    searchRequest.set(undefined);
    isWaiting.set(true);
  });

  return {
    ...list,
    sortBy,
    /**
     * Whether the displayed rows are outdated, because the user is typing a search text or the page
     * is still opening.
     */
    isWaiting: isWaiting.asReadonly(),
    search,

    /** Loads all users, unless the user has already started a search. */
    loadIfNotSearched() {
      if (!searchRequest()) search('');
    },

    type() {
      isWaiting.set(true);
    },
  };
}
