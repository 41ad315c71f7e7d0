import type { HelpDeskReply } from '../../src/app/core/api/users/hd.service.ts';
import { JobType } from '../../src/app/core/vocabulary/job-types.ts';
import { ReturnCode } from '../../src/app/core/vocabulary/return-codes.ts';
import { accountsOf } from '../data/accounts.ts';
import { findPerson } from '../data/people.ts';
import { isProven } from '../mfa/sessions.ts';
import { route } from '../router.ts';
import { ticket } from '../tickets.ts';

interface TargetBody {
  userId: string;
  authSessionId: string;
}

/** Help-desk agents act for people who have proved who they are. */
function provenTarget(body: unknown) {
  const { userId, authSessionId } = body as TargetBody;
  const person = findPerson(userId);
  return person && isProven('help desk', person, authSessionId) ? person : undefined;
}

const lapsed = {
  returnCode: ReturnCode.ACCESS_REFUSED,
  message: 'The session has expired.',
} satisfies HelpDeskReply;

export default [
  route('POST', '/vond/api/helpdesk-action/unlock', (call) => {
    const person = provenTarget(call.body);
    if (!person) return lapsed;
    const text = `The accounts of ${person.displayName} are unlocked.`;
    return ticket(call, JobType.ASSISTED_UNLOCK_ACCOUNT, text, () => {
      for (const account of accountsOf(person.userId)) account.isLocked = account.isStuck;
      return { returnCode: ReturnCode.SUCCESS } satisfies HelpDeskReply;
    });
  }),
];
