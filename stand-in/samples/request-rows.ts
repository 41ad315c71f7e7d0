/*
 * Supplies what sample requests have in common: the fields that depend on type and item, and dates
 * relative to today. Callers spread the result of `row` and add ID, status and users themselves.
 */
import {
  RequestKind,
  RequestType,
  RoutableItemType,
} from '../../src/app/core/constants/request-types.ts';
import type { Filing } from '../data/requests.ts';

const { role, group } = RoutableItemType;

/**
 * Types without an entry, such as `ADD`, get their kind from the item type in `row`.
 */
const kinds: Partial<Record<number, RequestKind>> = {
  [RequestType.ADD_GROUP]: RequestKind.CreateGroup,
  [RequestType.DISABLE_ACCOUNT]: RequestKind.DisableAccount,
  [RequestType.DELETE_ACCOUNT]: RequestKind.DeleteAccount,
  [RequestType.MOVE_OU]: RequestKind.MoveOU,
  [RequestType.UPDATE_USER_PROFILE]: RequestKind.UpdateProfile,
  [RequestType.UPDATE_DIRECT_REPORTS]: RequestKind.DirectReports,
  [RequestType.WORKFLOW_PARTICIPATION]: RequestKind.WorkflowParticipation,
  [RequestType.CHANGE_ACCT_EXPIRATION]: RequestKind.ChangeAccountExpiration,
  [RequestType.REHIRE]: RequestKind.Rehire,
  [RequestType.RENAME_GROUP]: RequestKind.RenameGroup,
  [RequestType.ADD_GROUP_MEMBER]: RequestKind.AddGroupMember,
  [RequestType.REMOVE_GROUP_OWNER]: RequestKind.RemoveGroupOwner,
};

export interface Sample extends Omit<Filing, 'row' | 'approvers'> {
  /**
   * Whoever files a sample has to add the submitting user and the approvers.
   */
  row: Omit<Filing['row'], 'submittingUser'>;
}

export function row(type: RequestType, itemType: number, typeFriendlyName: string, name?: string) {
  const vondRequestType =
    kinds[type] ?? (itemType === role ? RequestKind.Role : RequestKind.Privilege);
  const targetGroup = itemType === group && name ? { groupName: name } : undefined;
  return { type, itemType, vondRequestType, typeFriendlyName, name, targetGroup };
}

/** Returns eight o'clock in the morning on a day that is `days` days from today. */
export function morningIn(days: number) {
  const date = new Date();
  // `setDate` carries over into other months, so 30 April plus 3 days gives 3 May. The hour set
  // below is local time, while the result is in UTC.
  date.setDate(date.getDate() + days);
  date.setHours(8, 0, 0, 0);
  return date.toISOString();
}

/** Returns the requested expiration of two accounts: the 20th of next month, and never. */
export function expirations() {
  const now = new Date();
  // In December the month is 12, which `Date` turns into January of the next year.
  const expirationDate = new Date(now.getFullYear(), now.getMonth() + 1, 20, 12).toISOString();
  return [
    { connectorId: 4, expires: true, expirationDate },
    { connectorId: 1, expires: false },
  ];
}
