import { isReply } from '../core/http/outcome';
import { AppMessages } from '../core/constants/app-messages';
import type { RowResults } from '../shared/requests/deciding/row-results';

/**
 * From the access-governance server, for one decision on so many assignments. Where it gives fewer results than that,
 * the first one counts for all. Undefined for a reply that says nothing.
 */
export function bulkDecisionResults(reply: unknown, count: number): RowResults | undefined {
  if (!Array.isArray(reply) || !reply.length) return undefined;
  const refusals = reply.map(refusalTextOf);
  return {
    refusals: Array.from({ length: count }, (_, at) => refusals[reply.length < count ? 0 : at]),
    isQueued: true,
  };
}

/** Only null says that there was no error. */
function refusalTextOf(result: unknown) {
  const { errorMessage } = (isReply(result) ? result : {}) as { errorMessage?: string | null };
  return errorMessage === null ? null : errorMessage || AppMessages.SOMETHING_WENT_WRONG;
}
