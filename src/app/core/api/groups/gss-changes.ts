/*
 * Sends changes for one group or several, and loads the people and groups belonging to a selection
 * of groups. The methods for single groups and the two bulk methods on a connector all end in
 * `change`, which fills the path and posts the body. The multi-select loaders share `ofMany`,
 * while `saveMultiselectGroups` builds its own PATCH request. Each method returns a cold
 * observable, so nothing is sent until the caller subscribes, and every further subscription sends
 * the request again. The class adds no state and doesn't itself touch the stored list or
 * `updateGroups`.
 */
import type { ActionReply } from '../../http/outcome';
import { changeRequestContext, ticketOptions } from '../../http/request-options';
import { ApiPaths } from '../../constants/api-paths';
import type { UserReference, UserRow } from '../users/user-record';
import type { ManagedGroup } from './group-record';
import { GssSystems } from './gss-systems';

/** Data of a change to one group. Each kind of change uses only some of the fields. */
export interface GroupRequestData {
  /** True if an administrator changes the group immediately, without a request. */
  asAdmin: boolean;
  justification?: string;
  name?: string;
  expirationDate?: string;
  ownerGuids?: string[];
  memberGuids?: string[];
}

/**
 * Body shared by bulk deletion and bulk change of expiration. The group IDs travel here because
 * the path names only the connector, so one call covers groups of a single `connectorId`.
 */
export interface GroupsChange {
  groupIds: string[];
  asAdmin: boolean;
  expirationDate?: string;
}

type Page<Data> = ActionReply & Data & { maxPageNumber: number };

/**
 * Sends changes to one or several groups. If `asAdmin` is false, the server may turn the change
 * into a request that must be approved first.
 */
export class GssChanges extends GssSystems {
  /**
   * The path alone identifies the group, since `body` has no field for its ID. The same holds for
   * the other methods that take a `groupId`.
   */
  renameGroup(connectorId: number, groupId: string, body: GroupRequestData, ticketed = true) {
    return this.change(ApiPaths.REQUEST_RENAME_GROUP, { connectorId, groupId }, body, ticketed);
  }

  deleteGroup(connectorId: number, groupId: string, body: GroupRequestData, ticketed = true) {
    return this.change(ApiPaths.REQUEST_DELETE_GROUP, { connectorId, groupId }, body, ticketed);
  }

  changeGroupExpiration(
    connectorId: number,
    groupId: string,
    body: GroupRequestData,
    ticketed = true,
  ) {
    const path = ApiPaths.REQUEST_CHANGE_GROUP_EXPIRATION;
    return this.change(path, { connectorId, groupId }, body, ticketed);
  }

  requestAddGroupOwners(
    connectorId: number,
    groupId: string,
    body: GroupRequestData,
    ticketed = true,
  ) {
    return this.change(ApiPaths.REQUEST_ADD_GROUP_OWNER, { connectorId, groupId }, body, ticketed);
  }

  requestRemoveGroupOwners(
    connectorId: number,
    groupId: string,
    body: GroupRequestData,
    ticketed = true,
  ) {
    const path = ApiPaths.REQUEST_REMOVE_GROUP_OWNER;
    return this.change(path, { connectorId, groupId }, body, ticketed);
  }

  requestAddGroupMembers(
    connectorId: number,
    groupId: string,
    body: GroupRequestData,
    ticketed = true,
  ) {
    return this.change(ApiPaths.REQUEST_ADD_GROUP_MEMBER, { connectorId, groupId }, body, ticketed);
  }

  requestRemoveGroupMembers(
    connectorId: number,
    groupId: string,
    body: GroupRequestData,
    ticketed = true,
  ) {
    const path = ApiPaths.REQUEST_REMOVE_GROUP_MEMBER;
    return this.change(path, { connectorId, groupId }, body, ticketed);
  }

  deleteMultipleGroups(connectorId: number, body: GroupsChange, ticketed = true) {
    const path = '/api/gr/connectors/{connectorId}/deletegroup/multiple';
    return this.change(path, { connectorId }, body, ticketed);
  }

  changeMultipleGroupExpiration(connectorId: number, body: GroupsChange, ticketed = true) {
    const path = ApiPaths.CHANGE_MULTIPLE_GROUPS_EXPIRATION;
    return this.change(path, { connectorId }, body, ticketed);
  }

  /** Loads the owners of all these groups, without duplicates. */
  getMultiSelectOwners(...args: ManyGroups) {
    return this.ofMany<{ groupOwners: UserRow[] }>(ApiPaths.GET_MULTISELECT_OWNERS, ...args);
  }

  getMultiSelectMembers(...args: ManyGroups) {
    return this.ofMany<{ groupMembers: UserRow[] }>(ApiPaths.GET_MULTISELECT_MEMBERS, ...args);
  }

  getMultiSelectMemberships(...args: ManyGroups) {
    const path = ApiPaths.GET_MULTISELECT_MEMBERSHIPS;
    // Nested groups arrive under `groupMembers`, the same key that `getMultiSelectMembers` uses
    // for users, so only the row type tells the two replies apart.
    return this.ofMany<{ groupMembers: ManagedGroup[] }>(path, ...args);
  }

  /** Saves changes to several groups. `grEventType` is a `GroupEventType`. */
  saveMultiselectGroups(
    groupIDs: string[],
    listMemberGuidsToAdd: UserReference[],
    listMemberGuidsToRemove: UserReference[],
    listOwnerGuidsToAdd: UserReference[],
    listOwnerGuidsToRemove: UserReference[],
    listMembershipGuidsToAdd: UserReference[],
    listMembershipGuidsToRemove: UserReference[],
    grEventType: number,
    asAdmin: boolean,
  ) {
    // The field names of the request are the parameter names, so renaming a parameter changes what
    // is sent. Six neighbouring parameters have the same type, so the compiler doesn't notice
    // swapped arguments.
    const body = {
      groupIDs,
      listMemberGuidsToAdd,
      listMemberGuidsToRemove,
      listOwnerGuidsToAdd,
      listOwnerGuidsToRemove,
      listMembershipGuidsToAdd,
      listMembershipGuidsToRemove,
      grEventType,
      asAdmin,
    };
    const url = this.urlOf(ApiPaths.SAVE_EDIT_MULTIGROUPS);
    return this.http.patch<ActionReply>(url, body, { context: changeRequestContext() });
  }

  /**
   * Sends the page number both in the URL and in the body. Without a `pageNumber`, the URL ends in
   * `?pageNumber=1` and the body contains 1 too. The loader is off by default here, unlike in the
   * inherited `post`, which turns a refusal by the server into an error.
   */
  private ofMany<Data>(
    path: string,
    ...[groupIds, searchString, pageNumber = 1, showLoader = false]: ManyGroups
  ) {
    return this.post<Page<Data>>(
      `${this.urlOf(path)}?pageNumber=${pageNumber}`,
      { groupIds, searchString, pageNumber },
      showLoader,
    );
  }

  /**
   * The keys of `ids` must match the placeholders in `path`; bulk paths get no `groupId`. The
   * reply isn't passed through `requireSuccessfulResponse`, so subscribers receive the
   * `ActionReply` as it comes and have to look at it themselves.
   */
  private change(
    path: string,
    ids: { connectorId: number; groupId?: string },
    body: GroupRequestData | GroupsChange,
    ticketed: boolean,
  ) {
    return this.http.post<ActionReply>(
      this.urlOf(path, ids),
      body,
      ticketOptions(ticketed, this.auth),
    );
  }
}

/**
 * Parameter list of the three multi-select loaders, which pass it on unchanged to `ofMany`, where
 * the defaults are set. Reordering it changes the signature of all of them.
 */
type ManyGroups = [
  groupIds: string[],
  searchString: string,
  pageNumber?: number,
  showLoader?: boolean,
];
