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
} as const;

/**
 * What is known of a request beyond its row. A module adds what only it reads in its own file:
 * `declare module '../data/requests.ts' { interface Details { … } }`.
 */
export interface Details {
  /** User ids of those whom it passes, in order. Its approvers unless given. */
  route?: string[];
  /** What the first of them have said. It waits for the one after these. */
  verdicts?: { isApproved: boolean; comment?: string }[];
  conflicts?: SodConflict[];
  form?: RequestForm['Form'];
  provisioning?: ProvisioningSystemRow[];
  rolePrivileges?: RolePrivilege[];
  /** Of a request about accounts: when it takes effect, at once unless given. A broken one can't be read. */
  schedule?: { effectiveDate?: string; deleteDate?: string; isBroken?: boolean };
  /** What the full request has beyond its row. */
  changes?: RequestChanges;
  /** Of a move or a rehire. */
  ouInfo?: { currentOu: string; targetOu: string };
  canOverrideGroupName?: boolean;
  /** Of a request that concerns a group: what the group is to get or to lose. */
  group?: {
    name: string;
    expirationDate?: string;
    owners?: Person[];
    members?: Person[];
    memberships?: Group[];
    /** Of a new group, whose first owner is the primary one. */
    place?: { groupType: number; container: string };
  };
}

export type Decision = Pick<DecisionBody, 'decision'> & Partial<DecisionBody>;

/** An answer with a code, or a status of HTTP. */
type Refusal = { responseCode: number; message: string } | { status: number };

export interface Filing {
  /** Unless it says otherwise: with the next id, filed now, in progress and unread. */
  row: Omit<ApproverRequest, 'id' | 'read' | 'flagged'> & Partial<ApproverRequest>;
  /** User ids. It is in their inboxes until one of them has decided. */
  approvers: string[];
  details?: Details;
  /** Makes the change that was asked for. */
  onApproved?: (decision: Decision) => void;
  /** What every decision on it gets for an answer. */
  refusal?: Refusal;
  /** Some servers put a failure's code beside the ticket of a decision that they do carry out. */
  codeBesideTicket?: number;
}

export interface FiledRequest extends Filing {
  row: ApproverRequest;
  details: Details;
  /** Every decision that was taken, oldest first. */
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

/** Somebody as a request names them. */
export function requestUser(name: string): RequestUser {
  const { domain, userId, displayName, email } = knownPerson(name);
  return { domain, userId, displayName, email };
}

/** Decided ones too, in the order in which they were filed. */
export function allRequests() {
  return [...requests().values()];
}

export function findRequest(id: string | number | undefined) {
  return requests().get(Number(id));
}

export function isPending({ row }: FiledRequest) {
  return row.status === Status.IN_PROGRESS;
}

/** What waits for somebody's decision, the newest first. */
export function inboxOf(userId: string) {
  let time = Date.now();
  return (
    allRequests()
      .filter((request) => isPending(request) && request.approvers.includes(userId))
      // One whose date can't be read stays behind the one that was filed before it.
      .map(({ row }) => ({ row, time: (time = Date.parse(row.submitDate ?? '') || time) }))
      .sort((one, other) => other.time - one.time)
      .map(({ row }) => row)
  );
}

/** Why somebody's decision on a request isn't taken, if so. */
export function refusalOf(id: number, by: string, { decision }: Decision): Refusal | undefined {
  const request = findRequest(id);
  if (!request || !isPending(request)) {
    return { responseCode: -1, message: 'A decision was already made for this request.' };
  }
  const isAllowed =
    request.approvers.includes(by) ||
    knownPerson(by).isWorkflowAdmin ||
    (decision === 'cancel' && by === request.row.submittingUser.userId);
  return isAllowed ? request.refusal : { status: 403 };
}

/** False when it is refused. Decisions other than these three leave a request with its approvers. */
export function decide(id: number, by: string, decision: Decision) {
  const request = findRequest(id);
  if (!request || refusalOf(id, by, decision)) return false;
  const { row, history, onApproved } = request;
  history.push({ ...decision, by, at: new Date().toISOString() });
  switch (decision.decision) {
    case 'approve':
      row.status = Status.APPROVED;
      onApproved?.(decision);
      // Somebody has to hand the thing over.
      if (row.type === RequestType.ADD && row.itemType === RoutableItemType.privilege) {
        addWorkItem(request, { grantors: ['olga.park'], options: { isNormal: true } });
      }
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

/** Finds a text in what a request says of itself, or in the names and addresses of its people. */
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
