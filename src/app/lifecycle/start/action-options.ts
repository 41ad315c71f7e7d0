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

/** Input fields of an action, in addition to the date and justification of a request. */
export interface ActionOptions {
  /** Text before "Now", such as "Rehire" in "Rehire Now". */
  scheduleLabel: string;
  /**
   * Purpose of the first date, such as "disabling". Only screen readers announce it. Set it only if
   * the labels of the first and second date could be confused.
   */
  purpose?: string;
  hasReason?: boolean;
  /** Whether the date can also be entered as days, hours and minutes from now. */
  allowsTimeSpan?: boolean;
  /**
   * Label of the option for no second date, such as "Never". Omit it if the action has no second
   * date at all.
   */
  secScheduleLabel?: string;
  /** Heading above the second date. */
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

/** Returns an error message for the first required field that is empty, or an empty string. */
export function missingInputError(
  subModule: string,
  { reasonId, justification, isAdmin }: UserActionRequest,
) {
  if (actionOptions(subModule).hasReason && reasonId === undefined) {
    return `Please select ${subModule} reason and action`;
  }
  return isAdmin || justification.trim() ? '' : 'Please enter justification';
}

/** Returns an error message for the first missing or invalid option, or an empty string. */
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
