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

interface RequestWords {
  name?: string;
  description?: string;
  justification?: string;
  submitDate?: string;
  effectiveDate?: string;
  accountExpirationDate?: string;
  submittingUser: RequestUser;
  /** Absent on requests that are only about a group. */
  targetUser?: RequestUser;
  targetGroup?: { groupName: string };
}

/** A request as the approver's inbox lists it. */
export interface ApproverRequest extends RequestWords {
  id: number;
  /** A `RequestType`; servers know more of them than this application. */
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

/** What an access review asks about a request that was granted. */
export interface AgData {
  /** By which the server knows marks and decisions. The row itself has its `requestId`. */
  assignmentTaskId: number;
  /** Whether it waits for the auditor, and else for the reviewer. */
  isAuditorAssignment: boolean;
  /** The campaign. */
  projectName?: string;
  projectDescription?: string;
  projectEndDate?: string;
  dateCompleted?: string;
  /** Such as "Approve", or "Undecided". */
  auditorDecision?: string;
}

/** A request as the lists of manual fulfilment and access governance have it. */
export interface FulfilmentRequest extends RequestWords {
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
  agData?: AgData;
  /** The privilege or role that it is about. With `requestId` it tells a work item from others of its request. */
  routableItemID?: number;
  isEnrollmentProvisioningRequest?: boolean;

  /** What the list adds for its rows: how old it is or when it is due, and how urgent that is. */
  displayDate?: string;
  color?: 1 | 2 | 3;

  /** What the page adds for a decision. */
  comments?: string;
  files?: Evidence[];
  isSensitive?: boolean;
  /** Whom the request is given to, as domain, backslash and user id. */
  domainUserId?: string;
  canOverrideGroupName?: boolean;
  groupName?: string | null;
  /** For the person who gets it. */
  notes?: string;
}

/** Whether it is handed over by hand, or the hand-over confirmed by whoever gets it. */
export function isWorkItem({ vondRequestType: kind }: { vondRequestType: RequestKind }) {
  return kind === RequestKind.Grantor || kind === RequestKind.Recipient;
}

/** A request may have several work items; an access review's task has a number of its own. */
export function requestRecordKey(row: ApproverRequest | FulfilmentRequest): RecordKey {
  if (!('requestId' in row)) return { kind: 'request', id: row.id };
  const { agData, requestId, routableItemID, vondRequestType } = row;
  if (vondRequestType === RequestKind.AgAssignment && agData)
    return { kind: 'assignment', id: agData.assignmentTaskId };
  return isWorkItem(row)
    ? { kind: 'workItem', id: `${vondRequestType}/${requestId}/${routableItemID}` }
    : { kind: 'request', id: requestId };
}

/** When somebody's account on one system is to end. */
export interface RequestedExpiration {
  connectorId: number;
  expires: boolean;
  expirationDate?: string | null;
}

/** What a request about somebody's accounts would change. Only the full request has it, each kind its own. */
export interface RequestChanges {
  guidsToChange?: Record<
    'directReportGuidsToAdd' | 'directReportGuidsToRemove',
    { connectorId: number; objectGUID: string }[]
  >;
  workflowParticipationRemoval?: { workflowDetailID: number }[];
  connectorsIds?: RequestedExpiration[];
  /** The whole profile as it is wanted, by attribute. */
  newUserData?: Record<string, unknown>;
  newUserPicture?: string;
}

/** A request as it is followed by those who asked for it. Dates may come without a zone, or as "Never". */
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
  /** Markup. */
  description?: string;
  topLevelResource?: string;
}

/** A file that goes with a decision. */
export interface Evidence {
  fileName: string;
  /** A data URL. */
  base64Data: string;
  ContentType: string;
}
