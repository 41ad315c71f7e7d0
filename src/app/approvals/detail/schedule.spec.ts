import { describe, expect, it, onTestFinished } from 'vitest';
import { toIsoString } from '../../core/formats/dates';
import { RequestType } from '../../core/vocabulary/request-types';
import { openView } from '../../shared/people/people.fixture';
import { RequestScheduleComponent } from './request-schedule.component';
import { requestTypeDataOf } from './request-type-data';
import {
  scheduleOf,
  validateScheduledRequest,
  withDate,
  withDeleteDate,
  withDeleteOption,
  withOption,
  type Schedule,
} from './schedule';

const now = new Date(2030, 5, 10, 12);
const on = (day: number, hour = 8) => toIsoString(new Date(2030, 5, day, hour));
const inUtc = (day: number, hour = 8) => new Date(on(day, hour)).toISOString();
const present = on(10, 12);

const atOnce: Schedule = { selectedDisableOption: 'now', enableDisableDateTime: present };
const later = (day: number, hour?: number): Schedule => ({
  selectedDisableOption: 'dateTime',
  enableDisableDateTime: on(day, hour),
});
const deleteAtOnce: Schedule = { selectedDeleteOption: 'now' };
const deleteLater = (day: number): Schedule => ({
  selectedDeleteOption: 'dateTime',
  deleteDateTime: on(day),
});

it.each([
  ['tomorrow', '7', inUtc(11), '', null, later(11)],
  ['later today', '1', inUtc(10, 23), '', null, atOnce],
  ['no date', '24', null, '', null, atOnce],
  ['the second step', '9', inUtc(11), '15', inUtc(12), later(12)],
  ['the first step before the second', '2', inUtc(11), '15', inUtc(12), later(11)],
  ['a deletion', '7', inUtc(11), '3', inUtc(20), { ...later(11), ...deleteLater(20) }],
  [
    'a deletion at once',
    '7',
    null,
    '3',
    '0001-01-01T00:00:00+00:00',
    { ...atOnce, ...deleteAtOnce },
  ],
  ['unknown steps', '9', inUtc(11), '', null, {}],
  ['dates that are none', '7', 'soon', '3', 'later', {}],
])('reads what was asked for: %s', (_, first, firstDate, second, secondDate, schedule) => {
  const summary = {
    typeRequestAction1: first,
    effectiveDateRequestAction1: firstDate,
    typeRequestAction2: second,
    effectiveDateRequestAction2: secondDate,
  };
  expect(scheduleOf(summary, now)).toEqual(schedule);
});

it('finds what was asked for behind gaps in the answer', async () => {
  localStorage.setItem('baseUrl', 'https://main');
  onTestFinished(() => localStorage.clear());
  const request = { id: 7, type: RequestType.DISABLE_ACCOUNT };
  const { answer, fixture, settle } = openView(RequestScheduleComponent, {
    request,
    isAdminMode: false,
  });
  await settle();
  await answer('/requested-action-detail', [
    null,
    {},
    { typeRequestAction1: '7', effectiveDateRequestAction1: '2999-01-02T08:00:00Z' },
  ]);
  expect((fixture.nativeElement as HTMLElement).innerText).toContain('2999');
});

describe('a choice', () => {
  const both = { ...later(11), ...deleteLater(20) };

  it('of a date moves the deletion with it, but only while the date is in force', () => {
    expect(withDate(both, on(15))).toEqual({ ...later(15), ...deleteLater(15) });
    expect(withDate({ ...both, ...atOnce }, on(15))).toMatchObject({
      selectedDisableOption: 'now',
      deleteDateTime: on(20),
    });
  });

  it('of a date puts it in force where nobody has said anything yet', () => {
    expect(withDate({}, on(15))).toEqual(later(15));
    expect(withDeleteDate({}, on(20))).toEqual(deleteLater(20));
    expect(withDeleteDate(deleteAtOnce, on(20))).toMatchObject(deleteAtOnce);
  });

  it('of an option starts from now, and of the one in force changes nothing', () => {
    expect(withOption({ ...both, ...atOnce }, 'dateTime', now)).toEqual({
      ...both,
      ...later(10, 12),
    });
    expect(withDeleteOption(deleteAtOnce, 'dateTime', now).deleteDateTime).toBe(present);
    expect(withOption(both, 'dateTime', now)).toEqual(both);
    expect(withDeleteOption(both, 'dateTime', now)).toEqual(both);
  });
});

it.each([
  [atOnce, null],
  [later(11), on(11)],
  [later(9), present],
  [{ enableDisableDateTime: on(11) }, ''],
])('sends %j as %j', (schedule, effectiveDate) => {
  expect(validateScheduledRequest(schedule, RequestType.DISABLE_ACCOUNT, now)).toEqual({
    effectiveDate,
  });
});

it.each([
  [atOnce, deleteAtOnce, { effectiveDate: present, secondaryDate: present }],
  [later(11), deleteLater(11), { effectiveDate: on(11), secondaryDate: on(11) }],
  [later(9), deleteLater(20), { effectiveDate: on(9), secondaryDate: on(20) }],
  [{}, {}, { effectiveDate: '' }],
  [later(11), deleteAtOnce, expect.stringContaining('select disable account now')],
  [{}, deleteAtOnce, expect.stringContaining('select disable account now')],
  [later(12), deleteLater(11), 'The disable date needs to be before the delete date.'],
])('checks a deletion: %j, then %j', (disabling, deletion, result) => {
  const schedule = { ...disabling, ...deletion };
  expect(validateScheduledRequest(schedule, RequestType.DELETE_ACCOUNT, now)).toEqual(result);
});

it.each([
  ['a privilege', 0, 6],
  ['a role', 2, 6],
  ['an account', 4, 20],
])(
  'shows the expiration of %s on its day, and leaves entries without a date',
  (_, itemType, day) => {
    const never = { connectorId: 1, expires: false, expirationDate: null };
    const connectorsIds = [{ connectorId: 4, expires: true, expirationDate: inUtc(20) }, never];
    const request = { type: RequestType.CHANGE_ACCT_EXPIRATION, itemType };
    expect(requestTypeDataOf(request, { connectorsIds }).connectorsIds).toEqual([
      { connectorId: 4, expires: true, expirationDate: inUtc(day) },
      never,
    ]);
  },
);
