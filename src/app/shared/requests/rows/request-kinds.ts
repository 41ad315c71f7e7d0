import type { ApproverRequest, RequestUser } from '../../../core/api/approver/request-record';
import { RequestType, RoutableItemType } from '../../../core/constants/request-types';
import { isolateDirection, nameAndAccount, nameOf } from '../../people/person-name';

export interface ActionLook {
  icon: string;
  color: 'danger' | 'success' | 'medium' | 'warning';
}

const add: ActionLook = { icon: 'add-circle', color: 'success' };
const remove: ActionLook = { icon: 'close-circle', color: 'danger' };
const disable: ActionLook = { icon: 'remove-circle', color: 'medium' };
const change: ActionLook = { icon: 'refresh-circle', color: 'warning' };

/** What each type does, and its picture among those of the main menu. */
const kinds: Partial<Record<number, [ActionLook, string]>> = {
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

export function actionLook(type: number) {
  return kinds[type]?.[0] ?? change;
}

/** A file under assets/images/svg/main-menu/. */
export function requestTypeImage(type: number) {
  return kinds[type]?.[1] ?? 'approve-request.svg';
}

/** What stands before the name of the thing that is asked for; empty for things without a name. */
export function itemHeader({ itemType, targetGroup }: ApproverRequest) {
  if (itemType === RoutableItemType.privilege) return 'Privilege:';
  if (itemType === RoutableItemType.role) return 'Role:';
  return itemType === RoutableItemType.group && targetGroup ? 'Group:' : '';
}

export function nameOfUser(user: RequestUser | undefined) {
  return user ? nameOf(user) : '';
}

/** For whom it is: people of one name differ by their accounts. */
export function holderOfItem({ targetUser }: Pick<ApproverRequest, 'targetUser'>) {
  return targetUser ? nameAndAccount(targetUser) : '';
}

/** Whom or what the request is for. */
export function targetName(request: ApproverRequest) {
  const { targetGroup } = request;
  return targetGroup ? `${isolateDirection(targetGroup.groupName)} (Group)` : holderOfItem(request);
}

/** Tells a request from others of its type. */
export function requestTitle(request: ApproverRequest) {
  return [request.typeFriendlyName, request.name || targetName(request)].filter(Boolean).join(': ');
}
