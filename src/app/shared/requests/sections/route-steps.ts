import type { WorkflowItem } from '../../../core/api/approver/request-details';
import type { RouteStep } from '../exports/request-tables';

/** Every other code is a decision against the request. */
export const ApproverAction = { APPROVED: '0', WAITING: '2', NOT_REACHED: '-1' } as const;

/**
 * The approvers in their order, each with the domain apart from the user id. Without any, servers may send null.
 * Somebody whose place isn't known comes last; an entry without a place and a name is left out.
 */
export function routeSteps(items: readonly (WorkflowItem | null)[] | null): RouteStep[] {
  return (items ?? [])
    .filter((item): item is WorkflowItem => !!(item?.routeOrder ?? item?.approverUserId))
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
