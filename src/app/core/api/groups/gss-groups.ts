import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { concat, EMPTY, ignoreElements, map, Subject, tap, timer, type Observable } from 'rxjs';
import { onLogout } from '../../events/on-logout';
import { RecordChanges, withRecordChange, type RecordChange } from '../../events/record-changes';
import { fillPath } from '../../http/fill-path';
import type { ActionReply } from '../../http/outcome';
import { changeRequestContext, loaderHeader, toHttpParams } from '../../http/request-options';
import { withoutNullEntries } from '../../http/without-null-entries';
import { SharedDataService } from '../../cache/shared-data.service';
import { ApiPaths } from '../../constants/api-paths';
import type { UserReference, UserRow } from '../users/user-record';
import { groupTypes, type GroupRecord, type ManagedGroup } from './group-record';
import { GssPeople } from './gss-people';

type Reply<Data> = ActionReply & Data;

/** Filter, sort order and page number of the list of managed groups. */
export interface ManagedGroupsQuery {
  searchString: string;
  /** Null for all group types. */
  groupType?: number | null;
  neverExpires: boolean;
  fromCreation: string | null;
  toCreation: string | null;
  fromExpiration: string | null;
  toExpiration: string | null;
  /** The first page is 1. */
  pageNumber: number;
  itemsPerPage: number;
  sortBy: string;
  sortByAsc: boolean;
}

/**
 * Query for the list of managed groups, and whether it contains a filter. Each page of the list is
 * loaded with this query and its own `pageNumber`.
 */
export interface GroupsSearch {
  body: ManagedGroupsQuery;
  /** Whether `body` contains filters. The search text doesn't count. */
  isFiltered: boolean;
}

export interface GroupCategory {
  type: number | null;
  typeFriendlyName: string;
  count: number;
}

export type ManagedGroups = Reply<{
  groupList: ManagedGroup[];
  /** Number of groups on all pages. */
  totalCount: number;
  typeCount?: GroupCategory[];
}>;

type Paged<Data> = Reply<Data & { maxPageNumber?: number }>;

/** Time in ms after which the directory lists a change of owners. */
const DIRECTORY_DELAY = 2000;
const NO_EXPIRATION = '1970-01-01T00:00:00.000+00:00';

/**
 * Loads the groups that the user manages, with their owners, members and nested groups. The `save`
 * methods change these lists immediately, without a request.
 */
export class GssGroups extends GssPeople {
  private readonly changes = inject(RecordChanges);
  /** The selected group, which the group pages pass to each other. */
  selectedGroup: ManagedGroup | undefined;
  /** The rows of the list that have been loaded, and the query that they were loaded with. */
  groupListData: (ManagedGroups & { loadedQuery: GroupsSearch }) | undefined;
  /** Whether `groupListData` is outdated, so that the list must be loaded again. */
  updateGroups = true;
  /** Emits the ID of a group after its owners, members or nested groups have changed. */
  readonly contentsChanged = new Subject<string>();
  /** Completes once the directory lists the owners that were last added or removed. */
  private directoryUpdate: Observable<never> = EMPTY;

  constructor() {
    super();
    const data = inject(SharedDataService);
    data.onClear(() => this.clearGssData());
    this.changes.changed
      .pipe(takeUntilDestroyed())
      .subscribe((recordChange) => this.updateStoredList(recordChange));
    this.changes.outcomeUnknown.pipe(takeUntilDestroyed()).subscribe(() => this.clearGssData());
    data.onMainMenu(() => this.clearGssData());
    onLogout(() => {
      this.clearGssData();
      this.selectedGroup = undefined;
      this.groupListData = undefined;
    });
  }

  clearGssData() {
    this.updateGroups = true;
  }

  /**
   * Updates a changed group in all lists, including the displayed one, and in other tabs. These may
   * have a newer record, so pass only the changed fields, or a record that was just loaded. If
   * `change` is undefined, the group is removed from the lists.
   */
  changeListed(id: string, change?: Partial<ManagedGroup>) {
    this.changes.publish({ rows: [{ kind: 'group', id }], change });
  }

  private updateStoredList(recordChange: RecordChange) {
    const listed = this.groupListData;
    if (!listed) return;
    const groupList = withRecordChange(listed.groupList, recordChange, ({ id }) => ({
      kind: 'group',
      id,
    }));
    const totalCount = listed.totalCount - (listed.groupList.length - groupList.length);
    this.groupListData = { ...listed, groupList, totalCount };
  }

  /** Loads whether the user may change groups immediately, without a request. */
  checkGrAdmin() {
    return this.http.get<boolean>(this.urlOf(ApiPaths.CHECK_GR_ADMIN));
  }

  checkGrAuth() {
    return this.http.get<unknown>(this.urlOf(ApiPaths.CHECK_GR_AUTH));
  }

  getAuthorizedActions() {
    return this.http.get<unknown>(this.urlOf(ApiPaths.GET_AUTHORIZED_ACTIONS));
  }

  getManagedGroups(filter: ManagedGroupsQuery, showLoader = false) {
    const url = this.urlOf(ApiPaths.GET_MANAGED_GROUPS);
    return this.post<ManagedGroups>(url, filter, showLoader);
  }

  getManagedGroup(groupId: string) {
    return this.http.get<unknown>(this.urlOfGroup(ApiPaths.GET_MANAGED_GROUP, groupId));
  }

  /**
   * Pass -1 as `pageNumber` to load all owners at once. After a change of owners, waits until the
   * directory lists it.
   */
  getGroupOwners(
    groupId: string,
    searchString: string,
    pageNumber: number,
    sort: string,
    showLoader = true,
  ) {
    const query = { searchString, pageNumber, sort, returnExtendedAttributes: false };
    const owners = this.get<
      Paged<{ groupOwners?: UserRow[]; ownersCount?: number; ownerGUIDs?: string[] }>
    >(this.urlOfGroup(ApiPaths.GET_MANAGED_GROUP_OWNERS, groupId), query, showLoader);
    return concat(this.directoryUpdate, owners).pipe(
      map((reply) => ({
        ...reply,
        // Pickers expect the ID of the system in `connectorID`.
        groupOwners: reply.groupOwners?.map((owner) => ({
          ...owner,
          connectorID: owner.connectorId,
        })),
      })),
    );
  }

  saveManagedGroupOwners(
    groupId: string,
    expirationDateTime: string,
    description: string,
    email: string,
    listOwnerGuidsToAdd: UserReference[],
    listOwnerGuidsToRemove: UserReference[],
    primaryOwner: UserReference = { objectGUID: '', connectorId: 0 },
  ) {
    return this.http
      .patch<ActionReply>(
        this.urlOfGroup(ApiPaths.SAVE_MANAGED_GROUP_OWNERS, groupId),
        {
          hasExpiration: expirationDateTime !== NO_EXPIRATION,
          expirationDateTime,
          description,
          email,
          listOwnerGuidsToAdd,
          listOwnerGuidsToRemove,
          primaryOwner,
        },
        { context: changeRequestContext() },
      )
      .pipe(
        tap(() => {
          if (!listOwnerGuidsToAdd.length && !listOwnerGuidsToRemove.length) return;
          const end = new Date(Date.now() + DIRECTORY_DELAY);
          this.directoryUpdate = timer(end).pipe(ignoreElements());
        }),
      );
  }

  /**
   * Loads the members of the group. If the server refuses, emits its response instead of an error,
   * because callers need the error code to detect that the group no longer exists.
   */
  getManagedGroupMembers(
    groupId: string,
    searchString: string,
    pageNumber: number,
    sort: string,
    returnExtendedAttributes = false,
    showLoader = false,
  ) {
    const query = { searchString, pageNumber, sort, returnExtendedAttributes };
    return this.http
      .get<Paged<{ groupMembers: UserRow[]; membersCount: number }>>(
        this.urlOfGroup(ApiPaths.GET_MANAGED_GROUP_MEMBERS, groupId),
        { params: toHttpParams(query), headers: loaderHeader(showLoader) },
      )
      .pipe(map(withoutNullEntries));
  }

  /**
   * Works like `getManagedGroupMembers`, but faster, because the response contains only the
   * members' IDs.
   */
  getManagedGroupMembersCount(
    groupId: string,
    searchString: string,
    pageNumber: number,
    sort: string,
    returnOnlyCount: boolean,
    showLoader = false,
  ) {
    const query = { searchString, pageNumber, sort: sort === 'displayName', returnOnlyCount };
    return this.http
      .get<Paged<{ groupMembers?: UserRow[]; membersCount: number }>>(
        this.urlOfGroup(ApiPaths.GET_MANAGED_GROUP_MEMBERS_GUID, groupId),
        { params: toHttpParams(query), headers: loaderHeader(showLoader) },
      )
      .pipe(map(withoutNullEntries));
  }

  saveManagedGroupMembers(groupId: string, toAdd: UserReference[], toRemove: UserReference[]) {
    const url = this.urlOfGroup(ApiPaths.SAVE_MANAGED_GROUP_MEMBERS, groupId);
    const body = { listMemberGuidsToAdd: toAdd, listMemberGuidsToRemove: toRemove };
    return this.http.patch<ActionReply>(url, body, { context: changeRequestContext() });
  }

  /** Loads the groups that are nested in this group. */
  getManagedGroupMemberships(
    groupId: string,
    searchString: string,
    pageNumber: number,
    includeMemberCount = true,
    showLoader = true,
  ) {
    const query = { searchString, pageNumber, includeMemberCount };
    return this.get<Paged<{ groupMembers: ManagedGroup[]; groupMemberGUIDs: string[] }>>(
      this.urlOfGroup(ApiPaths.GET_MANAGED_GROUP_MEMBERSHIPS, groupId),
      query,
      showLoader,
    );
  }

  saveManagedGroupMemberships(groupId: string, toAdd: UserReference[], toRemove: UserReference[]) {
    const url = this.urlOfGroup(ApiPaths.SAVE_MANAGED_GROUP_MEMBERSHIPS, groupId);
    const body = { listGroupsToAdd: toAdd, listGroupsToRemove: toRemove };
    return this.http.patch<ActionReply>(url, body, { context: changeRequestContext() });
  }

  /** Gives a group the picture of its type. Groups of unknown types keep their current picture. */
  setGroupImages(group: GroupRecord) {
    group.image = groupTypes[group.groupType]?.image ?? group.image;
  }

  /** Returns the number of the group type with this name, or 0 if there is none. */
  getfilterGroupType(name: string) {
    const found = Object.entries(groupTypes).find(([, type]) => type?.name === name);
    return Number(found?.[0] ?? 0);
  }

  replaceGroupId(path: string, id: string) {
    return fillPath(path, { group_id: id });
  }

  replaceDomainAndUserId(path: string, userId: string, domain: string) {
    return fillPath(path, { user_id: userId, domain });
  }

  private urlOfGroup(path: string, groupId: string) {
    return this.auth.baseUrl + this.replaceGroupId(path, groupId);
  }
}
