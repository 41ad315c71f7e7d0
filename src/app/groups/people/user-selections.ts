import { map, switchMap, type Observable } from 'rxjs';
import type { ManagedGroup } from '../../core/api/groups/group-record';
import type { GssService } from '../../core/api/groups/gss.service';
import type { UserReference, UserRow } from '../../core/api/users/user-record';
import type { ActionReply } from '../../core/http/outcome';
import { MessageConstants } from '../../core/constants/message-constants';
import type { Page } from '../../shared/list/paged-list';
import type { RouteGroup } from '../route-group';
import { changeOwners } from '../owners-change';
import { minOwnersError, maxOwnersError } from './owner-limits';
import type { PeopleSearch } from './people-list';
import { loadCandidatesPage, loadMembersPage, loadOwnersPage } from './people-pages';

interface SelectionContext {
  gss: GssService;
  /** Loads the GUIDs of the present owners or members, who can't be added again. */
  presentGuids: Observable<string[]>;
  group: ManagedGroup;
  routeGroup: RouteGroup;
  /** Users that the list has loaded so far. */
  listed: UserRow[];
}

/** Describes one of the pages that add or remove owners or members. */
export interface UserSelection {
  placeholder: string;
  /** Set if the page removes owners. Its list contains the primary owner, who can't be selected. */
  removesOwners?: boolean;
  load: (
    context: SelectionContext,
    search: PeopleSearch,
    pageNumber: number,
  ) => Observable<Page<UserRow>>;
  /**
   * Checks the number of owners before the user chooses between a request and an immediate change.
   */
  checkBeforeWorkflowQuestion?: typeof minOwnersError;
  /**
   * Checks the number of owners after the user has chosen between a request and an immediate
   * change.
   */
  checkAfterWorkflowQuestion?: typeof maxOwnersError;
  change: (context: SelectionContext, people: UserReference[]) => Observable<ActionReply>;
  request: (context: SelectionContext, guids: string[]) => Observable<ActionReply>;
  /**
   * Amount by which each selected user changes the number of members. Omitted if the page changes
   * owners.
   */
  memberCountChange?: 1 | -1;
  done: string;
  requested: string;
}

/** Loads users of the group's connector who don't belong to the group yet. */
function loadNewUsersPage(
  { gss, group, presentGuids }: SelectionContext,
  ...asked: [search: PeopleSearch, pageNumber: number]
) {
  return presentGuids.pipe(
    switchMap((excluded) =>
      loadCandidatesPage(gss, { connectorId: group.connectorID, excluded }, ...asked),
    ),
  );
}

export const userSelections = {
  addOwners: {
    placeholder: 'Search Users',
    load: loadNewUsersPage,
    checkAfterWorkflowQuestion: maxOwnersError,
    change: ({ gss, routeGroup }, toAdd) =>
      changeOwners(gss, routeGroup, { toAdd, description: '' }),
    request: ({ gss, group }, ownerGuids) =>
      gss.requestAddGroupOwners(group.connectorID, group.id, { asAdmin: false, ownerGuids }),
    done: 'Owner(s) successfully added.',
    requested: 'Request for adding owner(s) successfully created.',
  },

  removeOwners: {
    placeholder: 'Search Owners',
    removesOwners: true,
    load: ({ gss, group }, ...asked) => loadOwnersPage(gss, group.id, ...asked),
    checkBeforeWorkflowQuestion: minOwnersError,
    change: ({ gss, routeGroup }, toRemove) =>
      changeOwners(gss, routeGroup, { toRemove, description: '' }),
    request: ({ gss, group }, ownerGuids) =>
      gss.requestRemoveGroupOwners(group.connectorID, group.id, { asAdmin: false, ownerGuids }),
    done: 'Owner(s) successfully removed.',
    requested: 'Request for removing owner(s) successfully created.',
  },

  addMembers: {
    placeholder: 'Search Users',
    load: (context, search, pageNumber) => {
      const known = new Set(context.listed.map(({ objectGUID }) => objectGUID));
      // Load pages until the server returns an empty one, even if `maxPageNumber` is lower. Some
      // servers repeat their last page instead of returning an empty one. Stop in that case too.
      // Otherwise, the requests would never end.
      return loadNewUsersPage(context, search, pageNumber).pipe(
        map(({ rows, maxPageNumber, totalItemsReturned = rows.length }) => {
          const isRepeated =
            pageNumber > maxPageNumber && rows.every(({ objectGUID }) => known.has(objectGUID));
          const hasMore = totalItemsReturned > 0 && !isRepeated;
          return { rows, maxPageNumber: hasMore ? pageNumber + 1 : pageNumber };
        }),
      );
    },
    change: ({ gss, group }, people) => gss.saveManagedGroupMembers(group.id, people, []),
    request: ({ gss, group }, memberGuids) =>
      gss.requestAddGroupMembers(group.connectorID, group.id, { asAdmin: false, memberGuids }),
    memberCountChange: 1,
    done: 'Member(s) successfully added.',
    requested: 'Request for adding member(s) successfully created.',
  },

  removeMembers: {
    placeholder: 'Search Members',
    load: ({ gss, group }, ...asked) => loadMembersPage(gss, group.id, ...asked),
    change: ({ gss, group }, people) => gss.saveManagedGroupMembers(group.id, [], people),
    request: ({ gss, group }, memberGuids) =>
      gss.requestRemoveGroupMembers(group.connectorID, group.id, { asAdmin: false, memberGuids }),
    memberCountChange: -1,
    done: MessageConstants.SUCCESS,
    requested: 'Request for removing member(s) successfully created.',
  },
} satisfies Record<string, UserSelection>;
