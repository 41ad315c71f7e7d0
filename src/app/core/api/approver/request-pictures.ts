import { RequestKind, RequestType } from '../../constants/request-types';
import type { FulfilmentRequest } from './request-record';

type Row = Pick<FulfilmentRequest, 'vondRequestType' | 'actionType' | 'isRemove'>;

const changes: RequestKind[] = [
  RequestKind.UpdateProfile,
  RequestKind.DirectReports,
  RequestKind.MoveOU,
];
const deletions = [String(RequestType.DELETE_ACCOUNT), String(RequestType.DELETE_GROUP)];

/** Returns the icon for a row of the work queue or of the legacy access reviews. */
export function getActionTypeIcon({ vondRequestType, actionType = '', isRemove }: Row) {
  if ([...changes, RequestKind.ChangeAccountExpiration].includes(vondRequestType)) {
    return 'refresh-circle';
  }
  if (deletions.includes(actionType)) return 'close-circle';
  const isLess = actionType === String(RequestType.DISABLE_ACCOUNT) || isRemove;
  return isLess ? 'remove-circle' : 'add-circle';
}

/**
 * Returns the color of the icon. All changed expiration dates have the same icon, but its color
 * depends on the action type.
 */
export function getActionTypeIconColor({ vondRequestType, actionType = '', isRemove }: Row) {
  if (changes.includes(vondRequestType)) return 'warning';
  if (deletions.includes(actionType)) return 'danger';
  return actionType === String(RequestType.DISABLE_ACCOUNT) || isRemove ? 'medium' : 'success';
}

const images: Partial<Record<string, string>> = {
  [RequestType.ADD]: 'request-access.svg',
  [RequestType.ENABLE_ACCOUNT]: 'enable.svg',
  [RequestType.DISABLE_ACCOUNT]: 'disable.svg',
  [RequestType.DELETE_ACCOUNT]: 'delete.svg',
  [RequestType.UPDATE_USER_PROFILE]: 'update-profile.svg',
  [RequestType.UPDATE_DIRECT_REPORTS]: 'direct-reports.svg',
  [RequestType.MOVE_OU]: 'move-ou.svg',
  [RequestType.WORKFLOW_PARTICIPATION]: 'workflow-participation.svg',
  [RequestType.CHANGE_ACCT_EXPIRATION]: 'cae.svg',
  [RequestType.ADD_GROUP]: 'request-new-group.svg',
};

export function approverTypeToImg(type: number | string) {
  return `assets/images/svg/main-menu/${images[type] ?? 'approve-request.svg'}`;
}
