import { GroupEventType, titleOf, type ManagedGroup } from '../../core/api/groups/group-record';
import type { GroupRequestData } from '../../core/api/groups/gss-changes';
import type { DialogService } from '../../core/feedback/dialog.service';
import type { UtilityService } from '../../core/feedback/utility.service';
import { isNeverDate } from '../../core/formats/dates';
import { firstFew } from '../../core/formats/first-few';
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

export const groupNames = (groups: readonly ManagedGroup[]) => firstFew(groups.map(titleOf));

/**
 * Name under which `DraftStore` keeps what was entered for changes of these groups, until one is carried out. Call `startNewDraft`
 * with it when the user selects the groups.
 */
export const groupChangesKey = (groups: readonly ManagedGroup[]) =>
  `group changes ${groups.map(({ id }) => id).join()}`;

/**
 * Lets the person complete a change. Undefined when they think better of it. It asks whether the change goes by request,
 * unless that `isAnswered`.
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

/** The last question before groups are gone for good. "No" to the workflow may have been meant for the deletion. */
export async function confirmsDeletion(utility: UtilityService, groups: readonly ManagedGroup[]) {
  const what = groups.length === 1 ? 'This group' : `These ${groups.length} groups`;
  const answer = await utility.ask({
    type: 'warning',
    header: groupNames(groups),
    message: `${what} will be deleted now, without a request. This action can't be undone.`,
    buttons: [{ text: 'Cancel', role: 'cancel' }, { text: 'Delete' }],
  });
  return answer === 'Delete';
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
