import { computed, inject, signal } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { ApproverService } from '../../../core/api/approver/approver.service';
import type { RequestedMember } from '../../../core/api/approver/group-requests';
import { withPicture, type GroupRecord } from '../../../core/api/groups/group-record';
import { userKey, type UserRow } from '../../../core/api/users/user-record';
import { UtilityService } from '../../../core/feedback/utility.service';
import { pagedList, type Page } from '../../list/paged-list';
import { showListError } from '../../list/show-list-error';

/** Identifies a request for a new group, whose owners, members or nested groups are listed. */
export interface Requested {
  id: number;
  isAdmin: boolean;
}

type Search = Requested & { text: string };

/**
 * Creates a list that is loaded again when `request` changes, when the user searches, and when the
 * user returns to the page.
 */
function requestedList<Row>(
  request: () => Requested | undefined,
  load: (search: Search, pageNumber: number) => Observable<Page<Row>>,
  id: (row: Row) => unknown,
) {
  const utility = inject(UtilityService);
  const currentRequest = computed(request, {
    equal: (one, other) => one?.id === other?.id && one?.isAdmin === other?.isAdmin,
  });
  /** Wrapped in an object so that searching for the same text again reloads the list. */
  const currentSearch = signal({ text: '' });
  const list = pagedList<Search, Row>({
    query: () => {
      const request = currentRequest();
      return request && { ...request, ...currentSearch() };
    },
    load: (search, pageNumber) => load(search, pageNumber).pipe(showListError(utility)),
    id,
  });
  return { ...list, search: (text: string) => currentSearch.set({ text }) };
}

/**
 * Creates a list of the owners or members that a request for a new group contains. Call this
 * function while the component is being constructed.
 */
export function requestedPeople(
  request: () => Requested | undefined,
  load: (search: Search) => Observable<RequestedMember[]>,
) {
  const rowOf = ({ domain = '', userId = '', ...rest }: RequestedMember) => ({
    ...rest,
    domain,
    userId,
  });
  return requestedList<UserRow>(
    request,
    (search) => load(search).pipe(map((people) => ({ rows: people.map(rowOf), maxPageNumber: 1 }))),
    userKey,
  );
}

/**
 * Creates a list of the nested groups that a request for a new group contains. Call this function
 * while the component is being constructed.
 */
export function requestedGroups(request: () => Requested | undefined) {
  const approver = inject(ApproverService);
  return requestedList<GroupRecord>(
    request,
    ({ id, isAdmin, text }, pageNumber) =>
      approver.getCreateGroupMembershipDetail(id, isAdmin, pageNumber, text).pipe(
        map(({ membershipList, maxPageNumber }) => ({
          rows: membershipList.map((group) => withPicture({ ...group, showGroup: true })),
          maxPageNumber,
        })),
      ),
    ({ groupGUID, domain, name }) => groupGUID ?? `${domain}/${name}`,
  );
}
