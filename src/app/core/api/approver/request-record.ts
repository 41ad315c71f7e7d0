import type { RecordKey } from '../../events/record-changes';
import { RequestKind } from '../../constants/request-types';

/** The kind of privilege that a request grants. */
export const PrivilegeType = { NORMAL: 0, VIRTUAL: 1, ASSET: 2 } as const;
export type PrivilegeType = (typeof PrivilegeType)[keyof typeof PrivilegeType];

export interface RequestUser {
  domain: string;
  userId: string;
  displayName?: string;
  email?: string;
}

interface CommonRequestFields {
  name?: string;
  description?: string;
  justification?: string;
  submitDate?: string;
  effectiveDate?: string;
  accountExpirationDate?: string;
  submittingUser: RequestUser;
  /** Undefined if the request is only about a group. */
  targetUser?: RequestUser;
  targetGroup?: { groupName: string };
}

/** A request in the approver's inbox. */
export interface ApproverRequest extends CommonRequestFields {
  id: number;
  /** A `RequestType`. Servers may also send types that this application doesn't know. */
  type: number;
  /** A `RoutableItemType`. */
  itemType: number;
  typeFriendlyName: string;
  vondRequestType: RequestKind;
  privilegeId?: number;
  routableItemId?: number;
  /** A `RequestStatus`. */
  status?: number;
  read: boolean;
  flagged: boolean;
}

/** Access review for a request that was granted earlier. */
export interface AgData {
  /**
   * ID of the review. Requests that mark the review or send a decision must contain this ID, not
   * the `requestId`.
   */
  assignmentTaskId: number;
  /** True if an auditor must decide, false if a reviewer must. */
  isAuditorAssignment: boolean;
  /** Name, description and end date of the campaign. */
  projectName?: string;
  projectDescription?: string;
  projectEndDate?: string;
  dateCompleted?: string;
  /** For example, "Approve" or "Undecided". */
  auditorDecision?: string;
}

/** A request in the grantors' work queue or in the legacy access reviews. */
export interface FulfilmentRequest extends CommonRequestFields {
  requestId: number;
  type: number | string;
  itemType: number;
  vondRequestType: RequestKind;
  actionType?: string;
  actionDisplayText?: string;
  requestTypeFriendlyName?: string;
  approvalDate?: string;
  privilegeId?: number;
  privilegeType?: number | string;
  isRemove?: boolean;
  isRead?: boolean;
  isFlagged?: boolean;
  /** Set if the record belongs to an access review. "Ag" is "access governance". */
  agData?: AgData;
  /**
   * ID of the requested privilege or role. Together with `requestId`, it identifies a work item,
   * because a request may have several of them.
   */
  routableItemID?: number;
  isEnrollmentProvisioningRequest?: boolean;

  /** Set by the list: the age or due date of the request, and how urgent it is. */
  displayDate?: string;
  color?: 1 | 2 | 3;

  /** Set by the page before it sends a decision. */
  comments?: string;
  files?: Evidence[];
  isSensitive?: boolean;
  /** User that the request is reassigned to: domain and user ID, separated by a backslash. */
  domainUserId?: string;
  canOverrideGroupName?: boolean;
  groupName?: string | null;
  /** Notes for the recipient. */
  notes?: string;
}

/**
 * Returns whether the request is a work item. In a work item, a grantor hands over access manually,
 * or the recipient confirms that they received it.
 */
export function isWorkItem({ vondRequestType: kind }: { vondRequestType: RequestKind }) {
  return kind === RequestKind.Grantor || kind === RequestKind.Recipient;
}

/**
 * Returns the key that identifies a request in all lists. A request may have several work items, so
 * the key of a work item includes the privilege or role. Access reviews have their own IDs.
 */
export function requestRecordKey(row: ApproverRequest | FulfilmentRequest): RecordKey {
  if (!('requestId' in row)) return { kind: 'request', id: row.id };
  const { agData, requestId, routableItemID, vondRequestType } = row;
  if (vondRequestType === RequestKind.AgAssignment && agData)
    return { kind: 'assignment', id: agData.assignmentTaskId };
  return isWorkItem(row)
    ? { kind: 'workItem', id: `${vondRequestType}/${requestId}/${routableItemID}` }
    : { kind: 'request', id: requestId };
}

/** Requested expiration date of a user's account on one system. */
export interface RequestedExpiration {
  connectorId: number;
  expires: boolean;
  expirationDate?: string | null;
}

/**
 * Changes to a user's accounts that the request asks for. Each kind of request has its own fields.
 * Requests in lists don't have these fields, so load the full request.
 */
export interface RequestChanges {
  guidsToChange?: Record<
    'directReportGuidsToAdd' | 'directReportGuidsToRemove',
    { connectorId: number; objectGUID: string }[]
  >;
  workflowParticipationRemoval?: { workflowDetailID: number }[];
  connectorsIds?: RequestedExpiration[];
  /** The complete new profile, by attribute. */
  newUserData?: Record<string, unknown>;
  newUserPicture?: string;
}

/**
 * A request in the status list of the user who submitted it. Dates may lack a time zone, or may be
 * "Never".
 */
export interface RequestStatusRow {
  requestId: number;
  objectName?: string;
  actionDisplayText?: string;
  actionImageFile?: string;
  statusDisplayText?: string;
  statusImageFile?: string;
  typeText?: string;
  submitDate?: string;
  acctExpirationDate?: string;
  targetDomain?: string;
  targetUser?: string;
  effectiveDate?: string;
  acctExpirationDateText?: string;
  /** May contain HTML. */
  description?: string;
  topLevelResource?: string;
}

/** A file that is attached to a decision. */
export interface Evidence {
  fileName: string;
  /** A data URL. */
  base64Data: string;
  ContentType: string;
}
