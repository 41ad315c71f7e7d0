import { describe, expect, it } from 'vitest';
import { UserActionRequest } from '../../core/api/users/account-actions';
import { toIsoString } from '../../core/formats/dates';
import { urlAfterOptions, directActionUrl, lifecycleEntry } from '../flow-addresses';
import { latestScheduleDate, dateAfterTimeSpan, timeSpanUntil } from './action-dates';
import { actionError } from './action-options';
import { lifecycleRights } from './rights';

const now = new Date(2027, 0, 31, 10, 15, 20, 400);
const on = (day: number, hour = 10, minute = 15) =>
  toIsoString(new Date(2027, 0, day, hour, minute, 20));

describe('days, hours and minutes from now', () => {
  it.each([
    [[0, 0, 90], on(31, 11, 45), [0, 1, 30]],
    [[1, 25, 0], on(33, 11), [2, 1, 0]],
    [[1.9, -3, NaN], on(32), [1, 0, 0]],
  ])('%j result in the date %s and are displayed as %j', ([days, hours, minutes], date, read) => {
    const moment = dateAfterTimeSpan({ days, hours, minutes }, now);
    expect([moment.date, Object.values(moment.span)]).toEqual([date, read]);
  });

  it('are limited to the last date of the calendar', () => {
    const { date } = dateAfterTimeSpan({ days: 1e12, hours: 0, minutes: 0 }, now);
    expect(date).toBe(toIsoString(latestScheduleDate(now)));
    expect(date).toMatch(/^2032-01-31T00:00:00/);
  });

  it('are displayed as one minute for the current time', () => {
    expect(timeSpanUntil(toIsoString(now), now)).toEqual({ days: 0, hours: 0, minutes: 1 });
  });
});

describe('the error message for the options of an action', () => {
  const future = 'You can only select a future date and time.';
  it.each<[string, Partial<UserActionRequest>, string | RegExp]>([
    [
      'disable',
      { reasonId: undefined, justification: '' },
      'Please select disable reason and action',
    ],
    ['enable', { reasonId: undefined, justification: ' \n' }, 'Please enter justification'],
    ['delete', { isAdmin: true, justification: '' }, /^$/],
    ['delete', { mainSchDateTime: on(32) }, 'you have to select disable account now'],
    ['delete', { secSchDateTime: on(30) }, future],
    ['delete', { mainSchDateTime: on(33), secSchDateTime: on(32) }, 'before the delete date'],
    ['delete', { mainSchDateTime: on(32), secSchDateTime: on(32) }, /^$/],
    // When the clocks are set back, an hour repeats. The later date then has the earlier time of
    // day.
    [
      'delete',
      { mainSchDateTime: '2027-10-31T02:40:00+02:00', secSchDateTime: '2027-10-31T02:10:00+01:00' },
      /^$/,
    ],
    ['move-ou', { mainSchDateTime: on(31, 10, 14) }, future],
    ['rehire', { mainSchDateTime: on(33), secSchDateTime: on(33) }, 'start date cannot be'],
    ['rehire', { mainSchDateTime: on(33), secSchDateTime: on(34) }, /^$/],
    ['rehire', { secSchDateTime: on(30) }, future],
    ['delete', { mainSchDateTime: on(30), secSchDateTime: on(32) }, future],
  ])('%s with %j', (subModule, changes, problem) => {
    const chosen = { ...new UserActionRequest(), reasonId: 0, justification: 'Why', ...changes };
    expect(actionError(subModule, chosen, now)).toMatch(problem);
  });
});

describe('the permissions and pages of an action', () => {
  it.each([
    ['disable', {}, false, { request: true, direct: false }],
    ['disable', {}, true, { request: true, direct: true }],
    ['update-profile', { canUpdateProfile: true }, true, { request: false, direct: true }],
    ['update-profile', { canUpdateProfile: true }, false, { request: false, direct: false }],
    ['direct-reports', { canUpdateProfile: true }, true, { request: false, direct: false }],
    [
      'direct-reports',
      { canRequestUpdateDirectReports: true },
      true,
      { request: true, direct: false },
    ],
  ])('%s with %j, as administrator: %s', (subModule, response, isAdmin, rights) => {
    expect(lifecycleRights(subModule, { response }, isAdmin)).toEqual(rights);
  });

  it.each([
    ['enable', 'enable/connectors', 'enable/connectors'],
    ['delete', 'delete/user-action', 'delete/connectors'],
    ['rehire', 'rehire/user-action', 'rehire/password-action'],
    ['account-expiration', 'account-expiration/connectors', 'account-expiration/connectors'],
    ['remove-access', 'remove-access', 'remove-access'],
  ])(
    '%s continues with %s if it is immediate, and with %s after its options',
    (subModule, direct, next) => {
      const entry = lifecycleEntry(subModule)!;
      expect([directActionUrl(entry), urlAfterOptions(entry)]).toEqual([
        `/lcm/${direct}`,
        `/lcm/${next}`,
      ]);
    },
  );
});
