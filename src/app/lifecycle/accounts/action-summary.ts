import type { UserActionRequest } from '../../core/api/users/account-actions';
import { toMediumMoment } from '../../core/formats/dates';
import { accountOf } from '../../shared/people/person-name';

const participles = { enable: 'enabled', disable: 'disabled', delete: 'deleted' };

/**
 * Returns a sentence that says what will happen to the selected accounts, when, and whether it needs
 * approval.
 */
export function actionSummary(
  action: keyof typeof participles,
  target: UserActionRequest,
  accountCount: number,
) {
  const { mainSchDateTime, secSchDateTime, isAdmin } = target;
  const changes =
    action === 'delete' && secSchDateTime
      ? `disabled ${dateText(mainSchDateTime)} and deleted ${dateText(secSchDateTime)}`
      : `${participles[action]} ${dateText(mainSchDateTime)}`;
  const accounts = `${accountCount} ${accountCount === 1 ? 'account' : 'accounts'}`;
  const sentence = `${accounts} of ${accountOf(target)} will be ${changes}`;
  return isAdmin ? `${sentence}, without approval.` : `Once approved, ${sentence}.`;
}

function dateText(date: string) {
  return date ? `on ${toMediumMoment(date)}` : 'right away';
}
