import type { ActionReply } from '../src/app/core/http/outcome.ts';
import type { JobType } from '../src/app/core/constants/job-types.ts';
import { RoutableItemType } from '../src/app/core/constants/request-types.ts';
import { findPerson } from './data/people.ts';
import type { Person } from './data/person.ts';
import { fileRequest, requestUser, type Details, type Filing } from './data/requests.ts';
import type { Call } from './router.ts';
import { ticket } from './tickets.ts';

interface Action {
  target: Person;
  /** Carried out without anybody's approval. */
  isDirect: boolean;
  jobType: JobType;
  /** What the request says of itself in the inbox. */
  row: Pick<Filing['row'], 'type' | 'vondRequestType' | 'typeFriendlyName'> &
    Partial<Filing['row']>;
  details?: Details;
  /** Makes the change. Nothing here waits for the date that was asked for. */
  effect: () => void;
}

/** An answer about the person whom an action is for, who may not exist. */
export function actOn(
  { domain, userId }: { domain?: string; userId?: string },
  answer: (target: Person) => unknown,
) {
  const target = findPerson(`${domain}/${userId}`);
  return target ? answer(target) : new Response(null, { status: 404 });
}

/** Answers a lifecycle action: it is carried out, or filed for Nora Park and Otto Quinn to approve. */
export function lifecycleAction(call: Pick<Call, 'userId' | 'query'>, action: Action): ActionReply {
  const { target, isDirect, jobType, row, details, effect } = action;
  const what = `${row.typeFriendlyName} for ${target.displayName}`;
  if (isDirect) return ticket(call, jobType, `${what} is done.`, () => void effect());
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
