import { GroupEventType, type ManagedGroup } from '../../core/api/groups/group-record';
import type { GroupRequestData } from '../../core/api/groups/gss-changes';
import type { DialogService } from '../../core/feedback/dialog.service';
import { isNeverDate } from '../../core/formats/dates';
import { localDay } from '../dates/local-day';

export const CHANGE_REFUSED =
  'An error occurred when trying to process the operation. Please try again.';

export const changeTitles: Partial<Record<GroupEventType, string>> = {
  [GroupEventType.RENAME_GROUP]: 'Rename group',
  [GroupEventType.DELETE_GROUP]: 'Delete group',
  [GroupEventType.ADD_GROUP_OWNER]: 'Add group owner(s)',
  [GroupEventType.REMOVE_GROUP_OWNER]: 'Remove group owner(s)',
  [GroupEventType.CHANGE_GROUP_EXPIRATION]: 'Select New Expiration Date',
};

export const loadConfirmation = () =>
  import('./confirm-gss-request.modal').then((m) => m.ConfirmGssRequestModal);

/** Lets the person complete a change. Undefined when they think better of it. */
export function confirmChange(
  dialogs: DialogService,
  type: GroupEventType,
  requestData: GroupRequestData,
  selectedGroups: ManagedGroup[] = [],
) {
  const inputs = { type, requestData, selectedGroups };
  return dialogs.ask<GroupRequestData>(changeTitles[type] ?? '', loadConfirmation, inputs, {
    cssClass: ['fit', 'keeps-input'],
  });
}

/** From tomorrow on, by the person's own days. */
export function isValidExpiration(date: string | undefined, allowsNever: boolean, now: Date) {
  return !date || isNeverDate(date) ? allowsNever : localDay(date) > localDay(now.toISOString());
}

/** At the same time of day. */
export function daysAhead(days: number, from = new Date()) {
  const date = new Date(from);
  date.setDate(date.getDate() + days);
  return date;
}
