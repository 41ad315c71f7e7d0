import { isObject } from '../core/http/outcome';
import { AppMessages } from '../core/constants/app-messages';
import type { RowResults } from '../shared/requests/deciding/row-results';

/**
 * Returns the result for each of the `count` assignments that a bulk decision was sent for. If the
 * server returns fewer results than assignments, the first result applies to all of them. Returns
 * undefined if the response has no results.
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
 * Returns the error message for one assignment, or null if the server accepted the decision. If
 * `errorMessage` is missing or empty, the decision counts as refused.
 */
function refusalTextOf(result: unknown) {
  const { errorMessage } = (isObject(result) ? result : {}) as { errorMessage?: string | null };
  return errorMessage === null ? null : errorMessage || AppMessages.SOMETHING_WENT_WRONG;
}
