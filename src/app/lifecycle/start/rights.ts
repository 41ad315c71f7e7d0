import type { UserOperations } from '../../core/api/users/lcm.service';

/** Whether an action on somebody may be asked for, and whether it may be carried out directly. */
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
