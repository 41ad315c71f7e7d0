/*
 * Files the requests of a single submitter in various states, from open to cancelled. `requests`
 * pairs each row with a status, and `enterSubmittedRequests` derives the ID, dates and verdicts
 * from position and status. Add new entries at the end, because an insertion shifts the IDs and
 * dates of all that follow.
 */
import {
  RequestKind,
  RequestType,
  RoutableItemType,
} from '../../src/app/core/constants/request-types.ts';
import { daysFromNow, NO_EXPIRATION } from '../data/dates.ts';
import { fileRequest, requestUser, Status } from '../data/requests.ts';
import { morningIn, row } from './request-rows.ts';

const { privilege, role } = RoutableItemType;
const { IN_PROGRESS, APPROVED, DENIED, CANCELLED_BY_REQUESTER } = Status;

const add = (name: string) => row(RequestType.ADD, privilege, 'Add Privilege', name);

/** Requests with IDs from 1201, and their status. */
const requests = () =>
  [
    [add('Customs Ledger'), IN_PROGRESS],
    [{ ...add('Harbor Tablet'), vondRequestType: RequestKind.Recipient }, IN_PROGRESS],
    [{ ...add('Weather Desk'), accountExpirationDate: NO_EXPIRATION }, IN_PROGRESS],
    [row(RequestType.ADD, role, 'Add Role', 'Emergency Lead'), IN_PROGRESS],
    [add('Berth Planner'), APPROVED],
    [add('Payroll'), DENIED],
    [row(RequestType.REMOVE, privilege, 'Remove Privilege', 'Fuel Depot'), APPROVED],
    [add('eManifest'), CANCELLED_BY_REQUESTER],
    [row(RequestType.ADD, role, 'Add Role', 'Budget Owner'), APPROVED],
    [add('Radar Feed'), APPROVED],
    [{ ...add('Cargo Manifest'), targetUser: requestUser('pia.ross') }, APPROVED],
    [{ ...add('Gate Control'), targetUser: requestUser('pia.ross') }, DENIED],
  ] as const;

const yes = { isApproved: true, comment: 'Needed for the job.' };
const no = { isApproved: false, comment: 'Ask again after the audit.' };

/** Adds the requests that Nora Park has submitted. They are in no inbox. */
export function enterSubmittedRequests() {
  for (const [index, [row, status]] of requests().entries()) {
    // Open and cancelled requests get no verdict, so the step in their route stays undecided.
    const verdicts = status === APPROVED ? [yes] : status === DENIED ? [no] : [];
    // `row` is spread last, so that an entry can replace the target user or the expiration. The
    // last entry, at index 11, gets ID 1212 and was submitted 3 + 44 = 47 days ago. The first
    // request ignores `verdicts`: its route has three steps, of which one is approved, one denied
    // and one still open.
    fileRequest({
      row: {
        id: 1201 + index,
        status,
        description: `<b>${row.name}</b>, as used at the harbor office`,
        justification: 'The harbor office has new duties.',
        submitDate: daysFromNow(-3 - index * 4),
        accountExpirationDate: morningIn(120 + index),
        submittingUser: requestUser('nora.park'),
        targetUser: requestUser('nora.park'),
        ...row,
      },
      approvers: [],
      details: index
        ? { route: ['rita.shaw'], verdicts }
        : { route: ['otto.quinn', 'owen.park', 'rita.shaw'], verdicts: [yes, no] },
    });
  }
}
