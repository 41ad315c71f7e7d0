import type { UserOperations } from '../../core/api/users/lcm.service';

/**
 * Returns whether the signed-in user can request an action for another user, and whether they can
 * carry it out immediately.
 */
export function lifecycleRights(
  subModule: string,
  { response }: UserOperations,
  isWorkflowAdmin: boolean,
) {
  const [request, direct] =
    subModule === 'update-profile'
      ? [response?.canRequestUpdateProfile, response?.canUpdateProfile]
      : subModule === 'direct-reports'
        ? [response?.canRequestUpdateDirectReports, response?.canUpdateDirectReports]
        : [true, true];
  return { request: !!request, direct: !!direct && isWorkflowAdmin };
}
