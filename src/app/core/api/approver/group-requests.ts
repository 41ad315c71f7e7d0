/*
 * Fills the paths for group requests and passes them to the inherited `get`, typing each response
 * for the caller. Nothing is stored here, so every call stands alone and needs no earlier one.
 * Members and memberships are loaded by page and come with `maxPageNumber`, which tells the caller
 * where to stop.
 */
import { fillPath } from '../../http/fill-path';
import type { GroupOwner } from '../../people/group-owner';
import { ApiPaths } from '../../constants/api-paths';
import { RequestDetails } from './request-details';

/** An owner or member of the group that the request creates or changes. */
export type RequestedMember = Partial<GroupOwner> & {
  displayText?: string;
  location?: string;
  department?: string;
  organization?: string;
  objectManager?: { displayName?: string };
};

export interface RequestedMembership {
  name: string;
  domain: string;
  email?: string;
  description?: string;
  groupType: number;
  groupTypeFriendlyName: string;
  createdDate?: string;
  expirationDateTime?: string;
  hasExpiration: boolean;
  isGssManagedGroup: boolean;
  memberCount: number;
}

/** Loads the details of requests to create or change a group. */
export class GroupRequests extends RequestDetails {
  /** Loads whether the approver may change the name of the new group. */
  groupProvisionOptions(requestId: number | string, isAdmin: boolean) {
    // The key here is `requestId`, whereas the other paths take `request_id`. Keys must match the
    // placeholders of the path.
    return this.get<{ canOverrideGroupName: boolean }>(
      fillPath(ApiPaths.GROUP_PROVISION_OPTIONS, { requestId, isAdmin }),
      {},
    );
  }

  getCreateGroupDetails(requestId: number, isAdmin: boolean, showLoader = false) {
    const path = fillPath(ApiPaths.GET_CREATE_GROUP_DETAILS, { request_id: requestId, isAdmin });
    return this.get<{
      owners: RequestedMember[];
      groupTypeFriendlyName: string;
      ouDisplay: string;
    }>(path, {}, showLoader);
  }

  getCreateGroupMembersDetail(
    requestId: number,
    isAdmin: boolean,
    pageNumber: number,
    search: string,
    showLoader = false,
  ) {
    // The page number and search text are filled into the path, so the query object stays empty.
    const values = { request_id: requestId, isAdmin, pageNumber, search };
    return this.get<{ members: RequestedMember[]; maxPageNumber: number }>(
      fillPath(ApiPaths.GET_CREATE_GROUP_MEMBERS_DETAILS, values),
      {},
      showLoader,
    );
  }

  /** Pass -1 as `pageNumber` to load all pages at once. */
  getCreateGroupMembershipDetail(
    requestId: number,
    isAdmin: boolean,
    pageNumber: number,
    search: string,
  ) {
    const values = { request_id: requestId, isAdmin, pageNumber, search };
    // Unlike the member list, this call has no `showLoader` parameter and leaves that choice to
    // the default of `get`.
    return this.get<{ membershipList: RequestedMembership[]; maxPageNumber: number }>(
      fillPath(ApiPaths.GET_CREATE_GROUP_MEMBERSHIP_DETAILS, values),
      {},
    );
  }

  getModifyGroupRequestData(requestId: number) {
    // Only `name` and `expirationDate` are typed; other fields are `unknown` and must be narrowed
    // before use.
    return this.get<Record<string, unknown> & { name?: string; expirationDate?: string }>(
      this.createUrl(ApiPaths.GET_MODIFY_GROUP_REQUEST_DATA, requestId),
      {},
    );
  }
}
