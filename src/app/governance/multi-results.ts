import { isReply } from '../core/http/outcome';
import { AppMessages } from '../core/constants/app-messages';
import type { RowResults } from '../shared/requests/deciding/row-results';

/**
 * Reads the access-governance server's response to one decision on `count` assignments. If there
 * are fewer results than assignments, the first result applies to all of them. Returns undefined if
 * the response has no results.
 */
export function bulkDecisionResults(reply: unknown, count: number): RowResults | undefined {
  if (!Array.isArray(reply) || !reply.length) return undefined;
  const refusals = reply.map(refusalTextOf);
  return {
    refusals: Array.from({ length: count }, (_, at) => refusals[reply.length < count ? 0 : at]),
    isQueued: true,
  };
}

/**
 * Returns the error message for one assignment, or null if the decision was accepted. Only an
 * `errorMessage` of null means that it was accepted.
 */
function refusalTextOf(result: unknown) {
  const { errorMessage } = (isReply(result) ? result : {}) as { errorMessage?: string | null };
  return errorMessage === null ? null : errorMessage || AppMessages.SOMETHING_WENT_WRONG;
}
