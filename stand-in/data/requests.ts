import type { DecisionBody } from '../../src/app/core/api/approver/request-decisions.ts';
import type {
  ProvisioningSystemRow,
  RequestForm,
  RolePrivilege,
  SodConflict,
} from '../../src/app/core/api/approver/request-details.ts';
import type {
  ApproverRequest,
  RequestChanges,
  RequestUser,
} from '../../src/app/core/api/approver/request-record.ts';
import { minDate } from '../../src/app/core/formats/dates.ts';
import { RequestType, RoutableItemType } from '../../src/app/core/constants/request-types.ts';
import { changeOn } from '../planned-changes.ts';
import { nextId, state } from '../state.ts';
import type { Group } from './groups.ts';
import { knownPerson } from './people.ts';
import type { Person } from './person.ts';
import { addWorkItem } from './work-items.ts';

export const Status = {
  IN_PROGRESS: 0,
  APPROVED: 1,
  CANCELLED_BY_REQUESTER: 2,
  DENIED: 3,
  CANCELLED_BY_ADMIN: 5,
  APPROVED_FUTURE_EXECUTION: 9,
} as const;

/**
 * Data of a request that isn't in its row. If only one module needs a field, declare it in the
 * module's own file:
 * `declare module '../data/requests.ts' { interface Details { … } }`
 */
export interface Details {
  /** User IDs of the approvers in the workflow, in order. Default: the request's `approvers`. */
  route?: string[];
  /**
   * Decisions of the first approvers in the workflow. The request now waits for the next approver.
   */
  verdicts?: { isApproved: boolean; comment?: string }[];
  conflicts?: SodConflict[];
  form?: RequestForm['Form'];
  provisioning?: ProvisioningSystemRow[];
  rolePrivileges?: RolePrivilege[];
  /**
   * Only for account requests. `deleteDate` is when a disabled account is deleted. With `isBroken`,
   * loading the dates fails.
   */
  schedule?: { deleteDate?: string; isBroken?: boolean };
  /** Fields that only the full request contains, not its row in the inbox. */
  changes?: RequestChanges;
  /** Only for moves and rehires. */
  ouInfo?: { currentOu: string; targetOu: string };
  canOverrideGroupName?: boolean;
  /** Only for group requests: the requested values, and the users and groups to add or remove. */
  group?: {
    name: string;
    expirationDate?: string;
    owners?: Person[];
    members?: Person[];
    memberships?: Group[];
    /** Only for new groups. Their first owner becomes the primary owner. */
    place?: { groupType: number; container: string };
  };
}

export type Decision = Pick<DecisionBody, 'decision'> & Partial<DecisionBody>;

/** A response with an error code, or an HTTP error status. */
type Refusal = { responseCode: number; message: string } | { status: number };

export interface Filing {
  /**
   * By default, the request gets the next ID and the current date, and is in progress and unread.
   */
  row: Omit<ApproverRequest, 'id' | 'read' | 'flagged'> & Partial<ApproverRequest>;
  /** User IDs. The request is in the inbox of each approver until one of them has decided. */
  approvers: string[];
  details?: Details;
  /** Makes the requested change. Called on the effective date, which may be after the approval. */
  onApproved?: (decision: Decision) => void;
  /** Response to every decision on the request. */
  refusal?: Refusal;
  /**
   * Error code in the response to a decision that is carried out. Some servers send such a code
   * together with a ticket ID.
   */
  codeWithTicket?: number;
}

export interface FiledRequest extends Filing {
  row: ApproverRequest;
  details: Details;
  /** All decisions, oldest first. */
  history: (Decision & { by: string; at: string })[];
}

const requests = state(() => new Map<number, FiledRequest>());

export function fileRequest({ row, approvers, details, ...rest }: Filing) {
  const id = row.id ?? nextId();
  if (requests().has(id)) throw new Error(`Two requests have the id ${id}.`);
  const request: FiledRequest = {
    ...rest,
    row: {
      status: Status.IN_PROGRESS,
      submitDate: new Date().toISOString(),
      effectiveDate: minDate(),
      accountExpirationDate: minDate(),
      read: false,
      flagged: false,
      ...row,
      id,
    },
    approvers: approvers.map((name) => knownPerson(name).userId),
    details: { route: approvers, ...details },
    history: [],
  };
  requests().set(id, request);
  return request;
}

/** Returns the record of a user for requests. */
export function requestUser(name: string): RequestUser {
  const { domain, userId, displayName, email } = knownPerson(name);
  return { domain, userId, displayName, email };
}

/** Returns all requests, including decided ones, in the order in which they were filed. */
export function allRequests() {
  return [...requests().values()];
}

export function findRequest(id: string | number | undefined) {
  return requests().get(Number(id));
}

export function isPending({ row }: FiledRequest) {
  return row.status === Status.IN_PROGRESS;
}

/**
 * Returns whether the request was approved for a later date. Workflow administrators can still stop
 * it.
 */
function isScheduled({ row }: FiledRequest) {
  return row.status === Status.APPROVED_FUTURE_EXECUTION;
}

/**
 * Returns the requests that the user must decide on, newest first. In the "Admin" mode, also returns
 * those that were approved for a later date.
 */
export function inboxOf(userId: string, isAdminMode = false) {
  let time = Date.now();
  return (
    allRequests()
      .filter((request) => isPending(request) || (isAdminMode && isScheduled(request)))
      .filter(({ approvers }) => approvers.includes(userId))
      // A request with an invalid date keeps its place after the request that was filed before it.
      .map(({ row }) => ({ row, time: (time = Date.parse(row.submitDate ?? '') || time) }))
      .sort((one, other) => other.time - one.time)
      .map(({ row }) => row)
  );
}

/** Returns the error response to a user's decision, or undefined if the decision is allowed. */
export function refusalOf(
  id: number,
  by: string,
  { decision, adminMode }: Decision,
): Refusal | undefined {
  const request = findRequest(id);
  const canStop = adminMode && decision !== 'approve';
  if (!request || !(isPending(request) || (canStop && isScheduled(request)))) {
    return { responseCode: -1, message: 'A decision was already made for this request.' };
  }
  const isAllowed =
    request.approvers.includes(by) ||
    knownPerson(by).isWorkflowAdmin ||
    (decision === 'cancel' && by === request.row.submittingUser.userId);
  return isAllowed ? request.refusal : { status: 403 };
}

/**
 * Carries out a decision. Returns false if it's refused. Only "approve", "deny" and "cancel" end a
 * request.
 */
export function decide(id: number, by: string, decision: Decision) {
  const request = findRequest(id);
  if (!request || refusalOf(id, by, decision)) return false;
  const { row, history, onApproved } = request;
  history.push({ ...decision, by, at: new Date().toISOString() });
  switch (decision.decision) {
    case 'approve':
      // The approver can select another date. Null means that the change takes effect immediately.
      row.effectiveDate =
        decision.effectiveDate === null ? minDate() : decision.effectiveDate || row.effectiveDate;
      row.status = Status.APPROVED_FUTURE_EXECUTION;
      changeOn(row.effectiveDate, () => {
        // An administrator may have stopped the request.
        if (!isScheduled(request)) return;
        row.status = Status.APPROVED;
        onApproved?.(decision);
        // A grantor must hand over the approved privilege manually.
        if (row.type === RequestType.ADD && row.itemType === RoutableItemType.privilege) {
          addWorkItem(request, { grantors: ['olga.park'], options: { isNormal: true } });
        }
      });
      break;
    case 'deny':
      row.status = Status.DENIED;
      break;
    case 'cancel':
      row.status =
        by === row.submittingUser.userId
          ? Status.CANCELLED_BY_REQUESTER
          : Status.CANCELLED_BY_ADMIN;
  }
  return true;
}

/**
 * Returns whether the text occurs in one of the words, or in the name, ID or email address of one
 * of the users.
 */
export function isFound(
  text = '',
  words: (string | number | undefined)[],
  users: (RequestUser | undefined)[],
) {
  const people = users.flatMap((user) =>
    user ? [user.displayName, `${user.domain}/${user.userId}`, user.email] : [],
  );
  return [...words, ...people].join('\n').toLowerCase().includes(text.trim().toLowerCase());
}
