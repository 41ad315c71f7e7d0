import { GroupEventType, titleOf, type ManagedGroup } from '../../core/api/groups/group-record';
import type { GroupRequestData } from '../../core/api/groups/gss-changes';
import type { DialogService } from '../../core/feedback/dialog.service';
import type { UtilityService } from '../../core/feedback/utility.service';
import { isNeverDate } from '../../core/formats/dates';
import { shortenList } from '../../core/formats/shorten-list';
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

export const groupNames = (groups: readonly ManagedGroup[]) => shortenList(groups.map(titleOf));

/**
 * Returns the key under which `DraftStore` stores the input for a change of these groups, until the
 * change is carried out. Call `startNewDraft` with this key when the user selects the groups.
 */
export const groupChangesKey = (groups: readonly ManagedGroup[]) =>
  `group changes ${groups.map(({ id }) => id).join()}`;

/**
 * Opens the dialog in which the user completes a change. Returns undefined if the user cancels. The
 * dialog also asks administrators whether to send the change as a request. Set `isAnswered` if they
 * have already been asked.
 */
export function confirmChange(
  dialogs: DialogService,
  type: GroupEventType,
  requestData: GroupRequestData,
  selectedGroups: ManagedGroup[],
  isAnswered = false,
) {
  const inputs = { type, requestData, selectedGroups, isAnswered };
  return dialogs.ask<GroupRequestData>(changeTitles[type] ?? '', loadConfirmation, inputs, {
    cssClass: 'fit',
    staysOpenOn: ['backdrop-click'],
  });
}

/**
 * Asks an administrator to confirm that groups are deleted immediately. So far, they have only
 * answered "No" to "Would you like to use workflow?", and may have meant that the groups shouldn't
 * be deleted.
 */
export async function confirmDeletion(utility: UtilityService, groups: readonly ManagedGroup[]) {
  const what = groups.length === 1 ? 'This group' : `These ${groups.length} groups`;
  const answer = await utility.ask({
    type: 'warning',
    header: groupNames(groups),
    message: `${what} will be deleted right away, without approval. You can't undo this.`,
    buttons: [{ text: 'Cancel', role: 'cancel' }, { text: 'Delete' }],
  });
  return answer === 'Delete';
}

/**
 * Returns whether a group may expire on this date. The date must be tomorrow or later in the user's
 * time zone. "Never" is only valid if `allowsNever` is set.
 */
export function isValidExpiration(date: string | undefined, allowsNever: boolean, now: Date) {
  return !date || isNeverDate(date) ? allowsNever : localDay(date) > localDay(now.toISOString());
}

export function daysAhead(days: number, from = new Date()) {
  const date = new Date(from);
  date.setDate(date.getDate() + days);
  return date;
}
