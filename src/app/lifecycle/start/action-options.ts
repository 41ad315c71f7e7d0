import type { UserActionRequest } from '../../core/api/users/account-actions';
import { AppMessages } from '../../core/constants/app-messages';
import { MessageConstants } from '../../core/constants/message-constants';
import { isBefore } from './action-dates';

export interface Reason {
  id: number;
  name: string;
  img: string;
}

const pictures = 'assets/images/svg/user-management';

export const deleteReasons: Reason[] = [
  { id: 0, name: 'Termination', img: `${pictures}/userterminate.svg` },
  { id: 1, name: 'Leave of Absense', img: `${pictures}/userleave.svg` },
  { id: 2, name: 'Layoff', img: `${pictures}/userlayoff.svg` },
];

/** What an action asks for, beyond its date and the justification of a request. */
export interface ActionOptions {
  /** Stands before "Now". */
  scheduleLabel: string;
  /** What the first date is for, where it would sound like the second. */
  purpose?: string;
  hasReason?: boolean;
  /** The date may be given in days, hours and minutes too. */
  allowsTimeSpan?: boolean;
  /** What it means to give no second date. Without this there is none to give. */
  secScheduleLabel?: string;
  /** The second date's heading. */
  secMainLabel?: string;
}

const update = { scheduleLabel: 'Update' };
const endDateOptions = { allowsTimeSpan: true, secScheduleLabel: 'Never' };

const options: Partial<Record<string, ActionOptions>> = {
  enable: { scheduleLabel: 'Enable' },
  disable: { scheduleLabel: 'Disable', hasReason: true },
  delete: {
    scheduleLabel: 'Disable',
    purpose: 'disabling',
    hasReason: true,
    secScheduleLabel: 'Delete Now',
  },
  'move-ou': { ...update, allowsTimeSpan: true },
  'update-profile': update,
  'account-expiration': update,
  'workflow-participation': update,
  rehire: { ...endDateOptions, scheduleLabel: 'Rehire', secMainLabel: 'Account Expiration' },
  transfer: {
    ...endDateOptions,
    scheduleLabel: 'Transfer',
    secMainLabel: 'Transfer User Termination',
  },
  'remove-access': { scheduleLabel: 'Remove Access' },
};

export function actionOptions(subModule: string): ActionOptions {
  return options[subModule] ?? { scheduleLabel: '' };
}

/** Asks for the first thing that the action can't go without; empty when all is there. */
export function missingInputError(
  subModule: string,
  { reasonId, justification, isAdmin }: UserActionRequest,
) {
  if (actionOptions(subModule).hasReason && reasonId === undefined) {
    return `Please select ${subModule} reason and action`;
  }
  return isAdmin || justification.trim() ? '' : 'Please enter justification';
}

/** The first thing that is wrong with what was chosen; empty when nothing is. */
export function actionError(subModule: string, chosen: UserActionRequest, now: Date) {
  const missingInput = missingInputError(subModule, chosen);
  if (missingInput) return missingInput;
  const { mainSchDateTime: main, secSchDateTime: second } = chosen;
  const isDelete = subModule === 'delete';
  if (isDelete && main && !second) {
    return 'If you want to delete account now then you have to select disable account now';
  }
  if (isBefore(main, now) || isBefore(second, now)) {
    return AppMessages.YOU_CAN_SELECT_ONLY_FUTURE_DATETIME;
  }
  if (isDelete && isBefore(second, main)) {
    return 'The disable date needs to be before the delete date';
  }
  return !isDelete && main && second && !isBefore(main, second)
    ? MessageConstants.DATE_TO_GREAT_THAN_FROM
    : '';
}
