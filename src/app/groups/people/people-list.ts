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
 * People whom the server searches, sorts and pages, for an `app-people-screen`. Each time its page comes on
 * screen it waits for `loadIfNotSearched`. Call it while the page is being constructed.
 */
export function peopleList(
  load: (search: PeopleSearch, pageNumber: number) => Observable<Page<UserRow>>,
) {
  const utility = inject(UtilityService);
  /** In an object, so that searching for the same text again loads again. */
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

  // Only when the page is left: an early search, typed while the page is still opening, must stay.
  onScreenChange((isOnScreen) => {
    if (isOnScreen) return;
    searchRequest.set(undefined);
    isWaiting.set(true);
  });

  return {
    ...list,
    sortBy,
    /** The rows that are here are about to be replaced. */
    isWaiting: isWaiting.asReadonly(),
    search,

    /** Loads everybody, unless a search has come first. */
    loadIfNotSearched() {
      if (!searchRequest()) search('');
    },

    type() {
      isWaiting.set(true);
    },
  };
}
