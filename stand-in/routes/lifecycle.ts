/*
 * Puts two routes for user rights in front of the account and move routes and exports them as one
 * list. Both rights addresses share a handler that finds the target by domain and ID.
 */
import type { UserOperations } from '../../src/app/core/api/users/lcm.service.ts';
import type { PersonId } from '../../src/app/core/people/user.service.ts';
import { findPerson, knownPerson } from '../data/people.ts';
import { route, type Route } from '../router.ts';
import accounts from './lifecycle-accounts.ts';
import moves from './lifecycle-moves.ts';

/**
 * Routes that return what the signed-in user can change for another user. Older servers use the
 * second address.
 */
const rights = ['lcm-operation-constraints', 'operation'].map((name) =>
  route('POST', `/vond/api/users/${name}`, ({ body, userId }) => {
    const named = body as PersonId;
    const target = findPerson(`${named.domain}/${named.userId}`);
    // This user exists but is reported as missing, which lets a client meet the 404.
    if (!target || target.userId === 'walt.zane') return new Response(null, { status: 404 });
    // A limited target's profile can be updated directly but not by request, and their direct
    // reports in neither way.
    const isLimited = target.userId === 'xena.abbot';
    return {
      response: {
        canUse: { RULEKEEP_WORKFLOW_ADMIN: knownPerson(userId).isWorkflowAdmin },
        canRequestUpdateProfile: !isLimited,
        canUpdateProfile: true,
        canRequestUpdateDirectReports: !isLimited,
        canUpdateDirectReports: !isLimited,
      },
    } satisfies UserOperations;
  }),
);

/** Routes for lifecycle management. */
export default [...rights, ...accounts, ...moves] satisfies Route[];
