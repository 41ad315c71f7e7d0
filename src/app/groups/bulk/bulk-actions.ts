import { GroupEventType } from '../../core/api/groups/group-record';

export type Tab = 'groups' | 'owners' | 'members' | 'memberships';
/** Type of change. Empty if the tab only displays its list. */
export type ActionType = 'add' | 'remove' | '';

export interface BulkAction {
  name: string;
  /**
   * Method of `BulkChanges` that completes the action. Omitted if the user must also select users
   * or nested groups.
   */
  step?: 'rename' | 'changeExpiration' | 'delete';
  /** Tab that opens after the user has selected the groups. */
  next?: [tab: Tab, actionType: ActionType];
}

/**
 * Actions by the last segment of their URL. With "edit", the user selects the type of change on the
 * page.
 */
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

/** Nouns for headings such as "Add owner" or "Remove member". */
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
