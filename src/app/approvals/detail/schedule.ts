import type { ActionSummary } from '../../core/api/approver/request-details';
import { isNeverDate, toIsoString } from '../../core/formats/dates';
import { AppMessages } from '../../core/vocabulary/app-messages';
import { RequestType } from '../../core/vocabulary/request-types';
import type { DecisionDates } from '../../shared/requests/deciding/decision.service';

export type ScheduleOption = 'now' | 'dateTime';

/** When an action on somebody's accounts takes effect, and a deletion after it. What nobody has said is unset. */
export interface Schedule {
  readonly selectedDisableOption?: ScheduleOption;
  readonly enableDisableDateTime?: string;
  readonly selectedDeleteOption?: ScheduleOption;
  readonly deleteDateTime?: string;
}

const labels: Partial<Record<number, string>> = {
  [RequestType.ENABLE_ACCOUNT]: 'Enable Now',
  [RequestType.DISABLE_ACCOUNT]: 'Disable Now',
  [RequestType.DELETE_ACCOUNT]: 'Disable Now',
  [RequestType.UPDATE_USER_PROFILE]: 'Update Now',
  [RequestType.UPDATE_DIRECT_REPORTS]: 'Update Now',
  [RequestType.MOVE_OU]: 'Update Now',
  [RequestType.REHIRE]: 'Update Now',
  [RequestType.WORKFLOW_PARTICIPATION]: 'Update Now',
  [RequestType.CHANGE_ACCT_EXPIRATION]: 'Update Now',
};

/** The words for "at once". Undefined for the types of request that have no schedule. */
export function scheduleLabel(type: number) {
  return labels[type];
}

/** The server's codes for the steps of an action. */
const FIRST_STEPS = ['1', '2', '4', '7', '22', '24'];
const SECOND_STEP = '15';
const DELETION = '3';

/** What was asked for. */
export function scheduleOf(summary: ActionSummary | undefined, now: Date): Schedule {
  const { typeRequestAction1: first = '', typeRequestAction2: second } = summary ?? {};
  const secondDate = summary?.effectiveDateRequestAction2;
  const action = FIRST_STEPS.includes(first)
    ? actionOn(summary?.effectiveDateRequestAction1, now)
    : second === SECOND_STEP
      ? actionOn(secondDate, now)
      : {};
  return second === DELETION ? { ...action, ...deletionOn(secondDate) } : action;
}

/** A date later today counts as now. */
function actionOn(text: string | null | undefined, now: Date): Schedule {
  const date = new Date(text || 0);
  if (Number.isNaN(date.getTime())) return {};
  return new Date(date).setHours(0, 0, 0, 0) >= now.getTime()
    ? { selectedDisableOption: 'dateTime', enableDisableDateTime: toIsoString(date) }
    : withOption({}, 'now', now);
}

function deletionOn(text: string | null | undefined): Schedule {
  if (!text || isNeverDate(text)) return { selectedDeleteOption: 'now' };
  const date = new Date(text);
  if (Number.isNaN(date.getTime())) return {};
  return { selectedDeleteOption: 'dateTime', deleteDateTime: toIsoString(date) };
}

/** Either option starts from the present moment. One that is in force already keeps its date. */
export function withOption(schedule: Schedule, option: ScheduleOption, now: Date): Schedule {
  if (schedule.selectedDisableOption === option) return schedule;
  return { ...schedule, selectedDisableOption: option, enableDisableDateTime: toIsoString(now) };
}

/** In force unless "now" is. Then a deletion that has been decided on moves with it. */
export function withDate(schedule: Schedule, date: string): Schedule {
  const { selectedDisableOption = 'dateTime', selectedDeleteOption } = schedule;
  const moves = selectedDisableOption === 'dateTime' && selectedDeleteOption;
  const deletion = moves ? { deleteDateTime: date } : {};
  return { ...schedule, ...deletion, selectedDisableOption, enableDisableDateTime: date };
}

export function withDeleteOption(schedule: Schedule, option: ScheduleOption, now: Date): Schedule {
  const isNew = option === 'dateTime' && schedule.selectedDeleteOption !== option;
  const date = isNew ? { deleteDateTime: toIsoString(now) } : {};
  return { ...schedule, ...date, selectedDeleteOption: option };
}

export function withDeleteDate(schedule: Schedule, date: string): Schedule {
  return { selectedDeleteOption: 'dateTime', ...schedule, deleteDateTime: date };
}

/** The dates that a decision carries, or why there can be none. For an option that is unset none is made up. */
export function validateScheduledRequest(
  schedule: Schedule,
  type: number,
  now: Date,
): DecisionDates | string {
  const { selectedDisableOption: option, enableDisableDateTime: date = '' } = schedule;
  const { selectedDeleteOption: deleteOption, deleteDateTime: deleteDate = '' } = schedule;
  const notPast = (text: string) => Math.max(Date.parse(text), now.getTime());

  if (type !== RequestType.DELETE_ACCOUNT) {
    if (!option) return { effectiveDate: '' };
    return { effectiveDate: option === 'now' ? null : toIsoString(new Date(notPast(date))) };
  }
  if (deleteOption === 'now' && option !== 'now') {
    return AppMessages.CAN_NOT_DELETE_BEFORE_DISABLE_ERROR;
  }
  if (deleteOption === 'dateTime' && option === 'dateTime' && notPast(deleteDate) < notPast(date)) {
    return AppMessages.FIRST_DISABLE_THEN_DELETE_ERROR;
  }
  const present = toIsoString(now);
  return {
    effectiveDate: option ? (option === 'now' ? present : date) : '',
    secondaryDate: deleteOption && (deleteOption === 'now' ? present : deleteDate),
  };
}
