import type { ActionSummary } from '../../core/api/approver/request-details';
import { isNeverDate, toIsoString, toMediumDate, toMediumMoment } from '../../core/formats/dates';
import { AppMessages } from '../../core/constants/app-messages';
import { RequestType } from '../../core/constants/request-types';
import type { DecisionDates } from '../../shared/requests/deciding/decision.service';

export type ScheduleOption = 'now' | 'dateTime';

/**
 * Times of an account action, such as disabling the account, and of the deletion that may follow.
 * Fields are undefined if nobody has set them. If the user switches from a date to "now", the date
 * is kept, so that they can switch back.
 */
export interface Schedule {
  readonly selectedDisableOption?: ScheduleOption;
  readonly enableDisableDateTime?: string;
  readonly selectedDeleteOption?: ScheduleOption;
  readonly deleteDateTime?: string;
  /**
   * Deletion date before it was postponed. Set only if the account would otherwise be deleted
   * before it is disabled.
   */
  readonly ownDeleteDateTime?: string | undefined;
}

const actionVerbs: Partial<Record<number, string>> = {
  [RequestType.ENABLE_ACCOUNT]: 'Enable',
  [RequestType.DISABLE_ACCOUNT]: 'Disable',
  [RequestType.DELETE_ACCOUNT]: 'Disable',
  [RequestType.UPDATE_USER_PROFILE]: 'Update',
  [RequestType.UPDATE_DIRECT_REPORTS]: 'Update',
  [RequestType.MOVE_OU]: 'Update',
  [RequestType.REHIRE]: 'Update',
  [RequestType.WORKFLOW_PARTICIPATION]: 'Update',
  [RequestType.CHANGE_ACCT_EXPIRATION]: 'Update',
};

/**
 * Returns the label of the option to act immediately, such as "Disable Now". Returns undefined for
 * request types that have no schedule.
 */
export function scheduleLabel(type: number) {
  return actionVerbs[type] && `${actionVerbs[type]} Now`;
}

/**
 * Action codes in the server's summary of a request. The summary has up to two actions, each with a
 * code and a date. The first action may be a change such as disabling the account. The second is
 * either such a change or the deletion of the account.
 */
const FIRST_ACTION_CODES = ['1', '2', '4', '7', '22', '24'];
const SECOND_ACTION_CODE = '15';
const DELETION_CODE = '3';

/** Returns the requested schedule from the server's summary of a request. */
export function scheduleFromSummary(summary: ActionSummary | undefined, now: Date): Schedule {
  const { typeRequestAction1: first = '', typeRequestAction2: second } = summary ?? {};
  const secondDate = summary?.effectiveDateRequestAction2;
  const action = FIRST_ACTION_CODES.includes(first)
    ? scheduleForDate(summary?.effectiveDateRequestAction1, now)
    : second === SECOND_ACTION_CODE
      ? scheduleForDate(secondDate, now)
      : {};
  return second === DELETION_CODE ? { ...action, ...deletionSchedule(secondDate) } : action;
}

/**
 * Returns a schedule for the requested date. If that date has passed or is missing, selects "now".
 */
export function scheduleForDate(text: string | null | undefined, now: Date): Schedule {
  const date = new Date(text || 0);
  if (Number.isNaN(date.getTime())) return {};
  return date > now
    ? { selectedDisableOption: 'dateTime', enableDisableDateTime: toIsoString(date) }
    : { selectedDisableOption: 'now' };
}

function deletionSchedule(text: string | null | undefined): Schedule {
  if (!text || isNeverDate(text)) return { selectedDeleteOption: 'now' };
  const date = new Date(text);
  if (Number.isNaN(date.getTime())) return {};
  return { selectedDeleteOption: 'dateTime', deleteDateTime: toIsoString(date) };
}

export function withDate(schedule: Schedule, date: string) {
  return withOption({ ...schedule, enableDisableDateTime: date }, 'dateTime');
}

/**
 * Selects when the requested change takes effect, such as disabling the account. If the account
 * would be deleted before that date, the deletion is postponed to it. If a later selection makes
 * this unnecessary, the deletion returns to its original date.
 */
export function withOption(schedule: Schedule, selectedDisableOption: ScheduleOption): Schedule {
  const changed = { ...schedule, selectedDisableOption };
  const { deleteDateTime, ownDeleteDateTime: originalDeleteDate = deleteDateTime } = changed;
  if (!originalDeleteDate) return changed;
  const date = selectedDisableOption === 'dateTime' ? changed.enableDisableDateTime : undefined;
  return date && Date.parse(originalDeleteDate) < Date.parse(date)
    ? { ...changed, deleteDateTime: date, ownDeleteDateTime: originalDeleteDate }
    : { ...changed, deleteDateTime: originalDeleteDate, ownDeleteDateTime: undefined };
}

/** Returns an error message if a request can't be approved with these dates. */
export function validateSchedule(schedule: Schedule, type: number, now: Date) {
  const { selectedDisableOption: option, enableDisableDateTime: date } = schedule;
  const { selectedDeleteOption: deleteOption, deleteDateTime: deleteDate } = schedule;
  const isDeletion = type === RequestType.DELETE_ACCOUNT;
  if (isDeletion && deleteOption === 'now' && option !== 'now') {
    return AppMessages.CAN_NOT_DELETE_BEFORE_DISABLE_ERROR;
  }
  if (
    (option === 'dateTime' && !date) ||
    (isDeletion && deleteOption === 'dateTime' && !deleteDate)
  ) {
    return 'Select a date for "Schedule".';
  }
  const isInOrder =
    !isDeletion ||
    option !== 'dateTime' ||
    deleteOption !== 'dateTime' ||
    timeNotBeforeNow(deleteDate, now) >= timeNotBeforeNow(date, now);
  return isInOrder ? undefined : AppMessages.FIRST_DISABLE_THEN_DELETE_ERROR;
}

/**
 * Returns the dates to send with a decision. If no option is selected, the effective date is empty,
 * and the server keeps the requested one.
 */
export function decisionDates(schedule: Schedule, type: number, now: Date): DecisionDates {
  const { selectedDisableOption: option, enableDisableDateTime: date = '' } = schedule;
  const { selectedDeleteOption: deleteOption, deleteDateTime: deleteDate = '' } = schedule;
  const currentDate = toIsoString(now);
  if (type === RequestType.DELETE_ACCOUNT) {
    return {
      effectiveDate: option === 'now' ? currentDate : option ? date : '',
      secondaryDate: deleteOption === 'now' ? currentDate : deleteOption && deleteDate,
    };
  }
  if (option === 'now') return { effectiveDate: null };
  return {
    effectiveDate: option && date ? toIsoString(new Date(timeNotBeforeNow(date, now))) : '',
  };
}

/**
 * Describes in one line when an approved request takes effect. Returns an empty string if no dates
 * are set.
 */
export function scheduleText(schedule: Schedule, type: number, now: Date) {
  const { effectiveDate, secondaryDate } = decisionDates(schedule, type, now);
  // Request types without a schedule section have a date field without a time.
  const formatDate = actionVerbs[type] ? toMediumMoment : toMediumDate;
  const dateText = (date?: string | null) =>
    date && Date.parse(date) > now.getTime() ? `on ${formatDate(date)}` : 'now';
  return [
    effectiveDate === '' ? '' : `${actionVerbs[type] ?? 'Effective'} ${dateText(effectiveDate)}`,
    secondaryDate && `delete ${dateText(secondaryDate)}`,
  ]
    .filter(Boolean)
    .join(', ');
}

function timeNotBeforeNow(text = '', now: Date) {
  return Math.max(Date.parse(text), now.getTime());
}
