import { map, type Observable } from 'rxjs';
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
import { candidatesPage, membersPage, ownersPage } from './people-pages';

interface SelectionContext {
  gss: GssService;
  /** GUIDs of the people who aren't offered for adding. */
  excluded?: string[] | undefined;
  group: ManagedGroup;
  routeGroup: RouteGroup;
  /** Those on the pages that are loaded. */
  listed: UserRow[];
}

/** What sets one of the pages apart that add or remove owners or members. */
export interface UserSelection {
  placeholder: string;
  /** The list holds the primary owner, who can't be chosen. */
  removesOwners?: boolean;
  load: (
    context: SelectionContext,
    search: PeopleSearch,
    pageNumber: number,
  ) => Observable<Page<UserRow>>;
  /** Who can be chosen while the list itself can't be had. */
  fallbackPeople?: (context: SelectionContext) => UserRow[];
  /** Limits on the number of owners, checked before or after the question about the workflow. */
  limitBefore?: typeof minOwnersError;
  limitAfter?: typeof maxOwnersError;
  change: (context: SelectionContext, people: UserReference[]) => Observable<ActionReply>;
  request: (context: SelectionContext, guids: string[]) => Observable<ActionReply>;
  /** What each person does to the number of members. Left out where owners change. */
  memberCountChange?: 1 | -1;
  done: string;
  requested: string;
}

export const userSelections = {
  addOwners: {
    placeholder: 'Search Users',
    load: ({ gss, excluded, group }, ...asked) =>
      candidatesPage(gss, { connectorId: group.connectorID, excluded }, ...asked),
    limitAfter: maxOwnersError,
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
    load: ({ gss, group }, ...asked) => ownersPage(gss, group.id, ...asked),
    limitBefore: minOwnersError,
    change: ({ gss, routeGroup }, toRemove) =>
      changeOwners(gss, routeGroup, { toRemove, description: '' }),
    request: ({ gss, group }, ownerGuids) =>
      gss.requestRemoveGroupOwners(group.connectorID, group.id, { asAdmin: false, ownerGuids }),
    done: 'Owner(s) successfully removed.',
    requested: 'Request for removing owner(s) successfully created.',
  },

  addMembers: {
    placeholder: 'Search Users',
    load: ({ gss, excluded, group, listed }, search, pageNumber) => {
      const directory = { connectorId: group.connectorID, excluded };
      const known = new Set(listed.map(({ objectGUID }) => objectGUID));
      // This list goes on until a page comes empty, whatever the server takes for the last one. A server
      // that gives its last page again in place of an empty one would be asked without end.
      return candidatesPage(gss, directory, search, pageNumber).pipe(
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
    load: ({ gss, group }, ...asked) => membersPage(gss, group.id, ...asked),
    fallbackPeople: ({ gss }) => gss.groupMembershipUsers,
    change: ({ gss, group }, people) => gss.saveManagedGroupMembers(group.id, [], people),
    request: ({ gss, group }, memberGuids) =>
      gss.requestRemoveGroupMembers(group.connectorID, group.id, { asAdmin: false, memberGuids }),
    memberCountChange: -1,
    done: MessageConstants.SUCCESS,
    requested: 'Request for removing member(s) successfully created.',
  },
} satisfies Record<string, UserSelection>;
