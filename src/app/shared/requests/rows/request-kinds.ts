import type {
  ApproverRequest,
  FulfilmentRequest,
  RequestUser,
} from '../../../core/api/approver/request-record';
import { RequestKind, RequestType, RoutableItemType } from '../../../core/constants/request-types';
import { isolateDirection, nameAndAccount, nameOf } from '../../people/person-name';

export interface ActionIcon {
  icon: string;
  color: 'danger' | 'success' | 'medium' | 'warning';
}

const add: ActionIcon = { icon: 'add-circle', color: 'success' };
const remove: ActionIcon = { icon: 'close-circle', color: 'danger' };
const disable: ActionIcon = { icon: 'remove-circle', color: 'medium' };
const change: ActionIcon = { icon: 'refresh-circle', color: 'warning' };

/**
 * For each request type, the icon of its action, and the file name of its picture under
 * assets/images/svg/main-menu/.
 */
const kinds: Partial<Record<number, [ActionIcon, string]>> = {
  [RequestType.ADD]: [add, 'request-access.svg'],
  [RequestType.REMOVE]: [remove, 'request-access.svg'],
  [RequestType.ENABLE_ACCOUNT]: [add, 'enable.svg'],
  [RequestType.DISABLE_ACCOUNT]: [disable, 'disable.svg'],
  [RequestType.DELETE_ACCOUNT]: [remove, 'delete.svg'],
  [RequestType.UPDATE_USER_PROFILE]: [change, 'update-profile.svg'],
  [RequestType.UPDATE_DIRECT_REPORTS]: [change, 'direct-reports.svg'],
  [RequestType.MOVE_OU]: [change, 'move-ou.svg'],
  [RequestType.ADD_GROUP]: [add, 'request-new-group.svg'],
  [RequestType.DELETE_GROUP]: [remove, 'gss.svg'],
  [RequestType.RENAME_GROUP]: [change, 'rename-group.svg'],
  [RequestType.ADD_GROUP_OWNER]: [add, 'certify-group-owners.svg'],
  [RequestType.REMOVE_GROUP_OWNER]: [remove, 'certify-group-owners.svg'],
  [RequestType.ADD_GROUP_MEMBER]: [add, 'certify-group-members.svg'],
  [RequestType.REMOVE_GROUP_MEMBER]: [remove, 'certify-group-members.svg'],
};

export function actionIcon(type: number) {
  return kinds[type]?.[0] ?? change;
}

/** Returns the picture of a request type: a file name under assets/images/svg/main-menu/. */
export function requestTypeImage(type: number) {
  return kinds[type]?.[1] ?? 'approve-request.svg';
}

/**
 * Returns the label for the name of the requested item, such as "Role:". Empty if the item has no
 * name.
 */
export function itemHeader({ itemType, targetGroup }: ApproverRequest) {
  if (itemType === RoutableItemType.privilege) return 'Privilege:';
  if (itemType === RoutableItemType.role) return 'Role:';
  return itemType === RoutableItemType.group && targetGroup ? 'Group:' : '';
}

export function nameOfUser(user: RequestUser | undefined) {
  return user ? nameOf(user) : '';
}

/**
 * Returns the target user's name and account. The account distinguishes users with the same name.
 */
export function holderOfItem({ targetUser }: Pick<ApproverRequest, 'targetUser'>) {
  return targetUser ? nameAndAccount(targetUser) : '';
}

/** Returns the name of the user or group that the request is for. */
export function targetName(request: ApproverRequest) {
  const { targetGroup } = request;
  return targetGroup ? `${isolateDirection(targetGroup.groupName)} (Group)` : holderOfItem(request);
}

/** Returns a title that distinguishes the request from others of the same type. */
export function requestTitle(request: ApproverRequest) {
  return [request.typeFriendlyName, request.name || targetName(request)].filter(Boolean).join(': ');
}

/**
 * Returns whether the row is an assignment without a task ID. Users can't decide on such a row,
 * because the server would apply the decision to the request instead of the assignment.
 */
export function hasNoTask({ vondRequestType, agData }: FulfilmentRequest) {
  return vondRequestType === RequestKind.AgAssignment && !agData;
}
