import { inject, Service } from '@angular/core';
import {
  catchError,
  concatMap,
  map,
  of,
  range,
  reduce,
  shareReplay,
  switchMap,
  tap,
  throwError,
  type Observable,
} from 'rxjs';
import { withPicture } from '../../../core/api/groups/group-record';
import { GssService } from '../../../core/api/groups/gss.service';
import { showError } from '../../../core/feedback/show-error';
import { UtilityService } from '../../../core/feedback/utility.service';
import {
  requireSuccessfulResponse,
  isSessionOver,
  type ActionReply,
} from '../../../core/http/outcome';
import { StorageService } from '../../../core/storage/storage.service';
import { StorageKeys } from '../../../core/constants/storage-keys';

const NOT_AVAILABLE = -5;
const ALL_PAGES = -1;
const SORT = 'displayName';
/** Loading more members than this would delay the list of users that can be added. */
const MAX_MEMBERS_TO_LOAD = 500;

/** Loads the owners, members and nested groups of a group for its page and its export. */
@Service()
export class GroupContents {
  private readonly gss = inject(GssService);
  private readonly storage = inject(StorageService);
  private readonly utility = inject(UtilityService);

  owners(id: string) {
    return this.gss.getGroupOwners(id, '', ALL_PAGES, SORT, false);
  }

  nestedGroups(id: string, pageNumber = 1) {
    return this.gss.getManagedGroupMemberships(id, '', pageNumber, true, false);
  }

  allNestedGroups(id: string) {
    return this.nestedGroups(id).pipe(
      switchMap(({ groupMembers, maxPageNumber }) =>
        range(2, Math.max(0, (maxPageNumber ?? 1) - 1)).pipe(
          concatMap((pageNumber) => this.nestedGroups(id, pageNumber)),
          reduce((all, page) => [...all, ...page.groupMembers], groupMembers ?? []),
        ),
      ),
      map((groups) => groups.map(withPicture)),
    );
  }

  /**
   * Loads the number of members. If the group no longer exists or the user can't access it, shows a
   * message.
   */
  memberCount(id: string) {
    const read = <Reply extends ActionReply>(reply: Reply) => {
      if (reply?.responseCode === NOT_AVAILABLE) this.showNotAvailable(id);
      return requireSuccessfulResponse(reply);
    };
    return this.gss.getManagedGroupMembersCount(id, '', 1, SORT, true).pipe(
      map(read),
      tap(({ membersCount }) =>
        this.storage.localSet(StorageKeys.GROUP_MEMBERS_COUNT, String(membersCount)),
      ),
      catchError((error: unknown) =>
        isSessionOver(error) ? throwError(() => error) : this.loadAllMembers(id).pipe(map(read)),
      ),
    );
  }

  /**
   * Loads the GUIDs of the group's present owners, members or nested groups, so that they aren't
   * offered for adding. If there are too many members, or if loading fails, the result is empty, and
   * everybody is offered. All searches of a page can share the returned observable, because it loads
   * the GUIDs only once.
   */
  guids(list: 'owners' | 'members' | 'memberships', id: string) {
    const loaded: Observable<string[] | undefined> = {
      owners: () =>
        this.gss.getGroupOwners(id, '', 1, SORT, false).pipe(map(({ ownerGUIDs }) => ownerGUIDs)),
      members: () =>
        this.allMembers(id, MAX_MEMBERS_TO_LOAD).pipe(
          map((members) => members.flatMap(({ objectGUID }) => objectGUID ?? [])),
        ),
      memberships: () =>
        this.nestedGroups(id).pipe(map(({ groupMemberGUIDs }) => groupMemberGUIDs)),
    }[list]();
    return loaded.pipe(
      map((guids) => guids ?? []),
      catchError((error: unknown) => (isSessionOver(error) ? throwError(() => error) : of([]))),
      shareReplay(1),
    );
  }

  /**
   * Loads all members. The first call is quick, but returns only one page of members. If it fails
   * or there are more pages, a slower call loads the complete list. If the group has more than
   * `limit` members, returns an empty list instead of sending the slower call.
   */
  allMembers(id: string, limit = Infinity) {
    return this.gss.getManagedGroupMembersCount(id, '', 1, SORT, false).pipe(
      map(requireSuccessfulResponse),
      catchError((error: unknown) => (isSessionOver(error) ? throwError(() => error) : of(null))),
      switchMap((first) => {
        const isComplete =
          first?.groupMembers &&
          (first.maxPageNumber ?? 1) <= 1 &&
          first.groupMembers.length >= first.membersCount;
        if (isComplete) return of(first);
        if (first && first.membersCount > limit) return of({ groupMembers: [] });
        return this.loadAllMembers(id).pipe(map(requireSuccessfulResponse));
      }),
      map(({ groupMembers }) => groupMembers ?? []),
    );
  }

  private loadAllMembers(id: string) {
    return this.gss.getManagedGroupMembers(id, '', ALL_PAGES, SORT);
  }

  private showNotAvailable(id: string) {
    this.gss.changeListed(id);
    const text = "This group is not available or you don't have permission to access it.";
    showError(this.utility, undefined, text);
  }
}
