/*
 * Checks the path of a schedule from the server's summary, through the user's changes, to the
 * dates and text of a decision. Most cases are table rows that call pure functions with a fixed
 * `now`, so they don't depend on the clock. One test renders the schedule component with a
 * simulated response, and the last one covers the displayed expiration dates.
 */
import { expect, it, onTestFinished } from 'vitest';
import { toIsoString } from '../../core/formats/dates';
import { RequestType } from '../../core/constants/request-types';
import { openView } from '../../shared/people/people.fixture';
import { RequestScheduleComponent } from './request-schedule.component';
import { requestTypeDataOf } from './request-type-data';
import {
  decisionDates,
  validateSchedule,
  scheduleFromSummary,
  scheduleText,
  withDate,
  type Schedule,
} from './schedule';

/**
 * June 10, 2030, at noon local time, because months count from 0. The helpers use the same month,
 * so day 9 is past and day 11 is in the future.
 */
const now = new Date(2030, 5, 10, 12);
const on = (day: number, hour = 8) => toIsoString(new Date(2030, 5, day, hour));
/**
 * The same moment as `on`, but written in UTC, so that the tests also cover the conversion of
 * server dates.
 */
const inUtc = (day: number, hour = 8) => new Date(on(day, hour)).toISOString();
const present = on(10, 12);

const atOnce: Schedule = { selectedDisableOption: 'now' };
const later = (day: number, hour?: number): Schedule => ({
  selectedDisableOption: 'dateTime',
  enableDisableDateTime: on(day, hour),
});
const deleteAtOnce: Schedule = { selectedDeleteOption: 'now' };
const deleteLater = (day: number): Schedule => ({
  selectedDeleteOption: 'dateTime',
  deleteDateTime: on(day),
});

// Each row has the code and date of the first action, then those of the second. A missing first
// date is read as 1970, which has passed, so it selects "now". Code 2 is a known first action, so
// the second step on day 12 is ignored. Code 9 isn't, so the second step counts if its code is 15.
it.each([
  ['tomorrow', '7', inUtc(11), '', null, later(11)],
  ['later today', '1', inUtc(10, 23), '', null, later(10, 23)],
  ['earlier today', '1', inUtc(10, 8), '', null, atOnce],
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
  ['invalid dates', '7', 'soon', '3', 'later', {}],
])('converts the requested schedule: %s', (_, first, firstDate, second, secondDate, schedule) => {
  const summary = {
    typeRequestAction1: first,
    effectiveDateRequestAction1: firstDate,
    typeRequestAction2: second,
    effectiveDateRequestAction2: secondDate,
  };
  expect(scheduleFromSummary(summary, now)).toEqual(schedule);
});

it('finds the requested schedule in a response that contains null entries and empty rows', async () => {
  localStorage.setItem('baseUrl', 'https://main');
  // Registered before the view opens, so that the storage is cleared even if the test fails.
  onTestFinished(() => localStorage.clear());
  const request = { id: 7, type: RequestType.DISABLE_ACCOUNT };
  const { respond, fixture, settle } = openView(RequestScheduleComponent, {
    request,
    isAdminMode: false,
  });
  await settle();
  // The component compares dates with the real clock instead of `now`. The year 2999 keeps this
  // one in the future; a past date would select "now" and not be displayed.
  await respond('/requested-action-detail', [
    null,
    {},
    { typeRequestAction1: '7', effectiveDateRequestAction1: '2999-01-02T08:00:00Z' },
  ]);
  expect((fixture.nativeElement as HTMLElement).innerText).toContain('2999');
});

// Each row is changed to day 15. A deletion on day 12 moves to 15 and remembers 12. One that was
// moved from 17 to 30 returns to 17, because 17 isn't before 15. `toEqual` ignores the
// `ownDeleteDateTime: undefined` that this leaves behind.
it.each<[string, Schedule, Schedule]>([
  ['selects that date', atOnce, later(15)],
  [
    'postpones an earlier deletion',
    deleteLater(12),
    { ...later(15), ...deleteLater(15), ownDeleteDateTime: on(12) },
  ],
  ['keeps a later deletion', deleteLater(20), { ...later(15), ...deleteLater(20) }],
  [
    'restores the original date of a postponed deletion',
    withDate(deleteLater(17), on(30)),
    { ...later(15), ...deleteLater(17) },
  ],
  [
    'also restores that date while "Delete Now" is selected',
    { ...withDate(deleteLater(17), on(30)), selectedDeleteOption: 'now' },
    { ...later(15), ...deleteLater(17), selectedDeleteOption: 'now' },
  ],
])('scheduling the action for a date %s', (_, before, after) => {
  expect(withDate(before, on(15))).toEqual(after);
});

// Null means immediately, and an empty string means that no option is selected. A date kept from
// an earlier choice is ignored once "now" is selected, and the past day 9 is raised to the
// present.
it.each([
  [atOnce, null],
  [{ ...later(11), ...atOnce }, null],
  [later(11), on(11)],
  [later(9), present],
  [{}, ''],
])('sends %j as %j', (schedule, effectiveDate) => {
  const dates = decisionDates(schedule, RequestType.DISABLE_ACCOUNT, now);
  expect(dates).toEqual({ effectiveDate });
});

const { ADD, DELETE_ACCOUNT, DISABLE_ACCOUNT, ENABLE_ACCOUNT, MOVE_OU } = RequestType;
// `ADD` has no verb, so its text starts with "Effective" and omits the time.
it.each<[Schedule, number, string]>([
  [atOnce, MOVE_OU, 'Update now'],
  [later(11), ENABLE_ACCOUNT, 'Enable on Jun 11, 2030, 08:00 AM'],
  [later(9), DISABLE_ACCOUNT, 'Disable now'],
  [later(11), ADD, 'Effective on Jun 11, 2030'],
  [{ ...atOnce, ...deleteAtOnce }, DELETE_ACCOUNT, 'Disable now, delete now'],
  [
    { ...atOnce, ...deleteLater(20) },
    DELETE_ACCOUNT,
    'Disable now, delete on Jun 20, 2030, 08:00 AM',
  ],
  [deleteLater(20), DELETE_ACCOUNT, 'delete on Jun 20, 2030, 08:00 AM'],
  [{}, MOVE_OU, ''],
])('describes %j for a request of type %i', (schedule, type, text) => {
  expect(scheduleText(schedule, type, now)).toBe(text);
});

/**
 * The matcher is cast so that it fits the string column of the table.
 */
const first = expect.stringContaining('select disable account now') as string;
const missing = 'Select a date for "Schedule".';
// The two schedules are merged before the check. For deletions, the past day 9 is sent unchanged,
// unlike for other types. Equal dates are in order, so day 11 for both passes. Rows without a
// fourth value expect no objection.
it.each<[Schedule, Schedule, object, string?]>([
  [atOnce, deleteAtOnce, { effectiveDate: present, secondaryDate: present }],
  [later(11), deleteLater(11), { effectiveDate: on(11), secondaryDate: on(11) }],
  [later(9), deleteLater(20), { effectiveDate: on(9), secondaryDate: on(20) }],
  [{}, {}, { effectiveDate: '' }],
  [later(11), deleteAtOnce, { effectiveDate: on(11), secondaryDate: present }, first],
  [{}, deleteAtOnce, { effectiveDate: '', secondaryDate: present }, first],
  [
    later(12),
    deleteLater(11),
    { effectiveDate: on(12), secondaryDate: on(11) },
    'The disable date needs to be before the delete date.',
  ],
  [{ selectedDisableOption: 'dateTime' }, {}, { effectiveDate: '' }, missing],
  [
    atOnce,
    { selectedDeleteOption: 'dateTime' },
    { effectiveDate: present, secondaryDate: '' },
    missing,
  ],
])('validates and sends a deletion with %j, then %j', (disabling, deletion, dates, objection) => {
  const schedule = { ...disabling, ...deletion };
  expect(decisionDates(schedule, RequestType.DELETE_ACCOUNT, now)).toEqual(dates);
  expect(validateSchedule(schedule, RequestType.DELETE_ACCOUNT, now)).toEqual(objection);
});

// For item types 0 and 2, day 20 minus 14 days gives day 6; type 4 keeps day 20.
it.each([
  ['a privilege', 0, 6],
  ['a role', 2, 6],
  ['an account', 4, 20],
])(
  'shows the expiration of %s on the correct day, and keeps entries without a date',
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
