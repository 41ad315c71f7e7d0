import { expect, it } from 'vitest';
import { UserActionRequest } from '../../core/api/users/account-actions';
import { actionSummary } from './action-summary';

const isAdmin = true;
const mainSchDateTime = '2031-05-01T08:00';
const secSchDateTime = '2031-06-01T08:00';

it.each([
  ['disable', {}, 'Once approved, 2 accounts of X/tina will be disabled right away.'],
  [
    'disable',
    { mainSchDateTime },
    'Once approved, 2 accounts of X/tina will be disabled on May 1, 2031, 08:00 AM.',
  ],
  ['delete', { isAdmin }, '2 accounts of X/tina will be deleted right away, without approval.'],
  [
    'delete',
    { isAdmin, secSchDateTime },
    '2 accounts of X/tina will be disabled right away and deleted on Jun 1, 2031, 08:00 AM, without approval.',
  ],
] as const)('the summary of "%s" with the options %j', (action, options, summary) => {
  const target = { ...new UserActionRequest(), domain: 'X', userId: 'tina', ...options };
  expect(actionSummary(action, target, 2)).toBe(summary);
});
