import { GroupEventType } from '../../core/api/groups/group-record';

export type Tab = 'groups' | 'owners' | 'members' | 'memberships';
/** Empty while a tab only shows. */
export type ActionType = 'add' | 'remove' | '';

export interface BulkAction {
  name: string;
  /** For an action that is done with the groups alone. */
  step?: 'rename' | 'changeExpiration' | 'delete';
  /** Where the others go on. */
  next?: [tab: Tab, actionType: ActionType];
}

/** By the last segment of the address. With "edit" the person picks the change on the page. */
export const bulkActions: Record<string, BulkAction> = {
  rename: { name: 'Rename', step: 'rename' },
  expiration: { name: 'Expiration', step: 'changeExpiration' },
  delete: { name: 'Delete', step: 'delete' },
  'add-owners': { name: 'Add Owners', next: ['owners', 'add'] },
  'remove-owners': { name: 'Remove Owners', next: ['owners', 'remove'] },
  'add-members': { name: 'Add Members', next: ['members', 'add'] },
  'remove-members': { name: 'Remove Members', next: ['members', 'remove'] },
  edit: { name: 'Edit', next: ['owners', ''] },
};

/** What a person or group becomes by being added. */
export const roleByTab: Partial<Record<Tab, string>> = {
  owners: 'owner',
  members: 'member',
  memberships: 'group',
};

export function groupEventType(tab: Tab, actionType: ActionType) {
  const isAdding = actionType === 'add';
  if (tab === 'owners') {
    return isAdding ? GroupEventType.ADD_GROUP_OWNER : GroupEventType.REMOVE_GROUP_OWNER;
  }
  if (tab === 'members') {
    return isAdding ? GroupEventType.ADD_GROUP_MEMBER : GroupEventType.REMOVE_GROUP_MEMBER;
  }
  return GroupEventType.NONE;
}
