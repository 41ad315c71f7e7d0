/*
 * Turns the server's replies to owner, member and candidate queries into the `rows`,
 * `maxPageNumber` and `count` that a paged list consumes. Each loader takes the search and the
 * page number as its last arguments, sends its request and passes the reply to `toPage`. Both
 * member loaders go through `members`, which checks the reply with `requireSuccessfulResponse`
 * before reading it.
 */
import { catchError, map, throwError } from 'rxjs';
import type { GssService } from '../../core/api/groups/gss.service';
import type { UserRow } from '../../core/api/users/user-record';
import { requireSuccessfulResponse, isSessionOver } from '../../core/http/outcome';
import type { PeopleSearch } from './people-list';

type PageArguments = [search: PeopleSearch, pageNumber: number];

/** `count` is the number of matching users on all pages. */
function toPage(rows: UserRow[] | undefined, maxPageNumber = 1, count = 0) {
  // An absent list becomes an error in the stream, while an empty array passes as a page without
  // rows.
  if (!rows) throw new Error('The response has no list.');
  return { rows, maxPageNumber, count };
}

export function loadOwnersPage(
  gss: GssService,
  groupId: string,
  ...[search, pageNumber]: PageArguments
) {
  return gss
    .getGroupOwners(groupId, search.text, pageNumber, search.sort, false)
    .pipe(
      map(({ groupOwners, maxPageNumber, ownersCount }) =>
        toPage(groupOwners, maxPageNumber, ownersCount),
      ),
    );
}

export function loadMembersPage(
  gss: GssService,
  groupId: string,
  ...[search, pageNumber]: PageArguments
) {
  return gss
    .getManagedGroupMembers(groupId, search.text, pageNumber, search.sort)
    .pipe(map(members));
}

/**
 * Loads a page of members with a faster request than `loadMembersPage`. Older servers don't support
 * it, so the slower request is the fallback.
 */
export function membersPageWithCount(
  gss: GssService,
  groupId: string,
  ...[search, number]: PageArguments
) {
  // `catchError` stands before `map`, so only a failed request leads to the fallback. A reply that
  // `members` rejects goes to the caller as an error. If the session is over, the error is
  // rethrown without a second request.
  return gss.getManagedGroupMembersCount(groupId, search.text, number, search.sort, false).pipe(
    catchError((error: unknown) =>
      isSessionOver(error)
        ? throwError(() => error)
        : gss.getManagedGroupMembers(groupId, search.text, number, search.sort),
    ),
    map(members),
  );
}

function members(reply: {
  groupMembers?: UserRow[];
  maxPageNumber?: number;
  membersCount: number;
}) {
  const { groupMembers, maxPageNumber, membersCount } = requireSuccessfulResponse(reply);
  return toPage(groupMembers, maxPageNumber, membersCount);
}

interface CandidateSource {
  connectorId: number;
  container?: string;
  excluded?: string[];
}

export function loadCandidatesPage(
  gss: GssService,
  { connectorId, container, excluded = [] }: CandidateSource,
  ...[{ text, sort }, pageNumber]: PageArguments
) {
  // `totalItemsReturned` is kept beside the page because `addMembers` uses it to decide whether
  // another page follows. `count` stays 0 here.
  return gss.getAvailableUsers(connectorId, container, text, excluded, pageNumber, sort).pipe(
    map(({ userList, maxPageNumber, totalItemsReturned }) => ({
      ...toPage(userList, maxPageNumber),
      totalItemsReturned,
    })),
  );
}
