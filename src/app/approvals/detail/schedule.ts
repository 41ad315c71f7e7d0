import type { ActionSummary } from '../../core/api/approver/request-details';
import { isNeverDate, toIsoString, toMediumDate, toMediumMoment } from '../../core/formats/dates';
import { AppMessages } from '../../core/constants/app-messages';
import { RequestType } from '../../core/constants/request-types';
import type { DecisionDates } from '../../shared/requests/deciding/decision.service';

export type ScheduleOption = 'now' | 'dateTime';

/**
 * When an action on somebody's accounts takes effect, and a deletion after it. What nobody has said is unset. A date
 * stays what it is while "now" is chosen beside it.
 */
export interface Schedule {
  readonly selectedDisableOption?: ScheduleOption;
  readonly enableDisableDateTime?: string;
  readonly selectedDeleteOption?: ScheduleOption;
  readonly deleteDateTime?: string;
  /** Date of the deletion before a later disabling date moved it. */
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

/** The words for "at once". Undefined for the types of request that have no schedule. */
export function scheduleLabel(type: number) {
  return actionVerbs[type] && `${actionVerbs[type]} Now`;
}

/** The server's codes for the steps of an action. */
const FIRST_ACTION_CODES = ['1', '2', '4', '7', '22', '24'];
const SECOND_ACTION_CODE = '15';
const DELETION_CODE = '3';

/** What was asked for. */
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

/** What was asked for holds as long as it lies ahead. */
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

/** Schedules the action for a date. */
export function withDate(schedule: Schedule, date: string) {
  return withOption({ ...schedule, enableDisableDateTime: date }, 'dateTime');
}

/** A deletion that would come before the action moves to its date, and back once that is no longer necessary. */
export function withOption(schedule: Schedule, selectedDisableOption: ScheduleOption): Schedule {
  const changed = { ...schedule, selectedDisableOption };
  const { deleteDateTime, ownDeleteDateTime: originalDeleteDate = deleteDateTime } = changed;
  if (!originalDeleteDate) return changed;
  const date = selectedDisableOption === 'dateTime' ? changed.enableDisableDateTime : undefined;
  return date && Date.parse(originalDeleteDate) < Date.parse(date)
    ? { ...changed, deleteDateTime: date, ownDeleteDateTime: originalDeleteDate }
    : { ...changed, deleteDateTime: originalDeleteDate, ownDeleteDateTime: undefined };
}

/** Why a request can't be approved with these dates, if so. */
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
    return 'Choose a date beside "Schedule" first.';
  }
  const isInOrder =
    !isDeletion ||
    option !== 'dateTime' ||
    deleteOption !== 'dateTime' ||
    timeNotBeforeNow(deleteDate, now) >= timeNotBeforeNow(date, now);
  return isInOrder ? undefined : AppMessages.FIRST_DISABLE_THEN_DELETE_ERROR;
}

/** The dates that a decision carries. For what is unset none is made up. */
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

/** What an approval with these dates does, in one line. Empty where they say nothing. */
export function scheduleText(schedule: Schedule, type: number, now: Date) {
  const { effectiveDate, secondaryDate } = decisionDates(schedule, type, now);
  // Without a schedule, people choose a day.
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
