import type { UserOperations } from '../../core/api/users/lcm.service';

/**
 * Returns whether the signed-in user can request the action for the selected user, and whether the
 * signed-in user can also carry it out immediately. Throws an error if the action depends on
 * permissions that the server hasn't returned.
 */
export function lifecycleRights(
  subModule: string,
  { response }: UserOperations,
  isWorkflowAdmin: boolean,
) {
  const [request, direct] =
    subModule === 'update-profile'
      ? [response!.canRequestUpdateProfile, response!.canUpdateProfile]
      : subModule === 'direct-reports'
        ? [response!.canRequestUpdateDirectReports, response!.canUpdateDirectReports]
        : [true, true];
  return { request: !!request, direct: !!direct && isWorkflowAdmin };
}
