import type { WorkflowItem } from '../../../core/api/approver/request-details';
import type { RouteStep } from '../exports/request-tables';

/**
 * Codes for the decision of an approver. All other codes stand for a decision against the request.
 */
export const ApproverAction = { APPROVED: '0', WAITING: '2', NOT_REACHED: '-1' } as const;

/**
 * Returns the approvers in order, with the domain separated from the user ID. Approvers without a
 * position come last. Entries that have neither a position nor a user ID are omitted. If there are
 * no approvers, the server may send null.
 */
export function routeSteps(items: readonly WorkflowItem[] | null): RouteStep[] {
  return (items ?? [])
    .filter(({ routeOrder, approverUserId }) => routeOrder ?? approverUserId)
    .map((item) => {
      const parts = (item.approverUserId ?? '').split('\\');
      const [approverDomain, approverUserId] = parts.length > 1 ? parts : ['', ...parts];
      return { ...item, approverDomain, approverUserId };
    })
    .sort((one, other) => placeOf(one) - placeOf(other));
}

function placeOf({ routeOrder }: RouteStep) {
  return routeOrder ?? Number.MAX_SAFE_INTEGER;
}
