import type { ActionReply } from '../src/app/core/http/outcome.ts';
import type { JobType } from '../src/app/core/constants/job-types.ts';
import { RoutableItemType } from '../src/app/core/constants/request-types.ts';
import { findPerson } from './data/people.ts';
import type { Person } from './data/person.ts';
import {
  fileRequest,
  requestUser,
  type Decision,
  type Details,
  type Filing,
} from './data/requests.ts';
import { changeOn } from './planned-changes.ts';
import type { Call } from './router.ts';
import { ticket } from './tickets.ts';

interface Action {
  target: Person;
  /** Whether the action needs no approval. */
  isDirect: boolean;
  jobType: JobType;
  /** Fields of the request that the inbox shows. */
  row: Pick<Filing['row'], 'type' | 'vondRequestType' | 'typeFriendlyName'> &
    Partial<Filing['row']>;
  details?: Details;
  /** Makes the change. Called on the effective date. Without an approval, there is no decision. */
  effect: (decision?: Decision) => void;
}

/** Returns the response for the user that an action affects, or 404 if there is no such user. */
export function actOn(
  { domain, userId }: { domain?: string; userId?: string },
  answer: (target: Person) => unknown,
) {
  const target = findPerson(`${domain}/${userId}`);
  return target ? answer(target) : new Response(null, { status: 404 });
}

/** Carries out a lifecycle action, or files a request that Nora Park or Otto Quinn must approve. */
export function lifecycleAction(call: Pick<Call, 'userId' | 'query'>, action: Action): ActionReply {
  const { target, isDirect, jobType, row, details, effect } = action;
  const what = `${row.typeFriendlyName} for ${target.displayName}`;
  if (isDirect) {
    return ticket(call, jobType, `${what} was accepted.`, () =>
      changeOn(row.effectiveDate, effect),
    );
  }
  return ticket(call, jobType, `${what} waits for approval.`, () => {
    fileRequest({
      row: {
        itemType: RoutableItemType.userIdentity,
        submittingUser: requestUser(call.userId),
        targetUser: requestUser(target.userId),
        ...row,
      },
      approvers: ['nora.park', 'otto.quinn'],
      details,
      onApproved: effect,
    });
  });
}
