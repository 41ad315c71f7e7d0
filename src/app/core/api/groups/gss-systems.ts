/*
 * Supplies what is needed to create a group in a target system: connectors, group types, OUs, and
 * the users and groups that can be picked. It then checks the planned group and submits it. Most
 * lookups use the inherited `get` and `post`, which throw if the server refuses. The checks and
 * the submission call `http` directly, so their replies reach the caller without that test.
 * `submitCreateRequestGroup` runs none of the checks itself, so the caller has to run them first.
 */
import { fillPath } from '../../http/fill-path';
import type { ActionReply } from '../../http/outcome';
import { ticketOptions } from '../../http/request-options';
import { ApiPaths } from '../../constants/api-paths';
import type { UserReference, UserRow } from '../users/user-record';
import type { ManagedGroup } from './group-record';
import { GssGroups } from './gss-groups';

type Reply<Data> = ActionReply & Data;

/** An organizational unit (OU), which is a folder in a directory. */
export interface OrganizationUnit {
  canonicalName: string;
  distinguishedName: string;
  connectorId: number;
  guid: string;
  isDefault?: boolean;
}

/** Searches the target systems for users, groups and OUs, and creates new groups there. */
export class GssSystems extends GssGroups {
  /**
   * The rows spell the ID `connectorID`, whereas the parameters here and `OrganizationUnit` use
   * `connectorId`.
   */
  getGrConnectors() {
    return this.get<Reply<{ connectorList: { connectorID: number; connectorName: string }[] }>>(
      this.urlOf(ApiPaths.GET_GR_CONNECTORS),
    );
  }

  getConnectorGroupTypes(connectorId: number) {
    return this.get<{ groupTypeList: { groupType: number; groupTypeDesc: string }[] }>(
      this.urlOfSystem(ApiPaths.GET_GR_CONNECTOR_GROUPTYPES, connectorId),
    );
  }

  /**
   * Bypasses the inherited `get`, so no loader header is set, a refusal isn't turned into an
   * error, and the caller must narrow the `unknown` reply.
   */
  getGRConfigForConnector(connectorId: number) {
    return this.http.get<unknown>(
      this.urlOfSystem(ApiPaths.GET_GR_CONFIG_FOR_CONNECTOR, connectorId),
    );
  }

  /** Loads the units directly below `ouDn`, or the top-level units if `ouDn` is empty. */
  getOULevel(connectorId: number, ouDn: string) {
    // Each call returns one level, so a tree is read step by step, with a further call for each
    // unit that is opened.
    const url = this.urlOfSystem(ApiPaths.GET_OU_LEVEL, connectorId);
    return this.post<{ ouList: OrganizationUnit[] }>(url, { ouDn });
  }

  getAvailableUsers(
    connectorId: number,
    oUDn: string | undefined,
    searchString: string,
    guidsToExclude: string[],
    pageNumber = 1,
    sort?: string,
    showLoader = false,
  ) {
    // An empty `oUDn` becomes undefined, and JSON leaves out undefined fields, so the server then
    // gets no `oUDn` at all. The same happens to `sort` if it is omitted.
    const body = {
      connectorId,
      oUDn: oUDn || undefined,
      searchString,
      listOfGuidsToExcludeFromResults: guidsToExclude,
      sort,
      pageNumber,
    };
    return this.post<
      Reply<{ userList: UserRow[]; maxPageNumber: number; totalItemsReturned?: number }>
    >(this.urlOf('/api/gr/availableUsers'), body, showLoader);
  }

  getAvailableGroups(
    groupType: number,
    connectorId: number,
    searchString: string,
    guidsToExclude: string[],
    showLoader = false,
  ) {
    // `queryingSameDirectoryAsGroup` is sent as a string, not as a boolean.
    const body = {
      connectorId,
      groupType,
      queryingSameDirectoryAsGroup: 'true',
      searchString,
      listOfGuidsToExcludeFromResults: guidsToExclude,
    };
    return this.post<Reply<{ groupList: ManagedGroup[]; maxPageNumber?: number }>>(
      this.urlOf(ApiPaths.GET_AVAILABLE_GROUPS),
      body,
      showLoader,
    );
  }

  /** Loads after how many days a new group must expire, and whether a group may exist forever. */
  GetGroupLifeSpanDetails(connectorId: number, showLoader = false) {
    return this.post<{ grMaxDaysExpiration: number; grAllowGroupWithNoExpireDate: boolean }>(
      this.urlOfSystem(ApiPaths.GET_CREATE_GROUP_LIFESPAN_DETAILS, connectorId),
      {},
      showLoader,
    );
  }

  /** Checks the name of a new group before the group is created. */
  verifyPotentialGroup(
    connectorId: number,
    groupType: number,
    groupName: string,
    justification: string,
    ou: Pick<OrganizationUnit, 'distinguishedName' | 'canonicalName'>,
  ) {
    // Several values are sent under other names: `groupType` as `exchangeGroupType`, and the two
    // names of the OU as `ouDN` and `ouDisplay`. The name in the reply includes a prefix, so it
    // can differ from `groupName`.
    return this.http.post<Reply<{ groupNameWithPrefix: string }>>(
      this.urlOfSystem(ApiPaths.VERIFY_POTENTIAL_GROUP, connectorId),
      {
        exchangeGroupType: groupType,
        groupName,
        justification,
        ouDN: ou.distinguishedName,
        ouDisplay: ou.canonicalName,
      },
    );
  }

  /** The owners are valid unless the response contains an error code. */
  verifyPotentialGroupOwners(connectorId: number, ownerGuids: UserReference[]) {
    return this.http.post<unknown>(
      this.urlOfSystem(ApiPaths.VERIFY_POTENTIAL_GROUP_OWNERS, connectorId),
      { listOwnerGuids: ownerGuids },
    );
  }

  /** Checks the start and end date of a new group before the group is created. */
  verifyPotentialGroupLifeSpan(
    connectorId: number,
    startDateTime: string,
    expirationDateTime: string,
    noExpiration: boolean,
  ) {
    // Both dates are sent even if `noExpiration` is true. The flag isn't derived from the date, as
    // `saveManagedGroupOwners` does for `hasExpiration`.
    return this.http.post<ActionReply>(
      this.urlOfSystem(ApiPaths.VERIFY_POTENTIAL_GROUP_LIFESPAN, connectorId),
      { startDateTime, expirationDateTime, noExpiration },
    );
  }

  /**
   * An `expirationDate` of null stays in the JSON body as null, whereas undefined would drop the
   * field. Users and nested groups go in separate lists of the same type, so swapped arguments
   * still compile. `ticketed` has no default here, unlike in the methods of `GssChanges`.
   */
  submitCreateRequestGroup(
    connectorId: number,
    general: object,
    owners: object,
    startDate: string,
    expirationDate: string | null,
    listMemberGuidsToAdd: UserReference[],
    listGroupMemberGuidsToAdd: UserReference[],
    asAdmin: boolean,
    ticketed: boolean,
  ) {
    return this.http.post<ActionReply>(
      this.urlOfSystem(ApiPaths.SUBMIT_CREATE_REQUEST_GROUP, connectorId),
      {
        connectorId,
        general,
        owners,
        startDate,
        listMemberGuidsToAdd,
        listGroupMemberGuidsToAdd,
        expirationDate,
        asAdmin,
      },
      ticketOptions(ticketed, this.auth),
    );
  }

  /**
   * Fills the placeholder `connector_id`. Paths that use `connectorId` instead, such as the one
   * for deleting several groups, need `urlOf`.
   */
  replaceConnectorId(path: string, id: number) {
    return fillPath(path, { connector_id: id });
  }

  /**
   * Unlike `urlOf`, this supplies no `fromModule` value, so it suits only paths whose single
   * placeholder is `connector_id`.
   */
  private urlOfSystem(path: string, connectorId: number) {
    return this.auth.baseUrl + this.replaceConnectorId(path, connectorId);
  }
}
