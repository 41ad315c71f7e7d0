/*
 * Checks how the dates of a batch file are displayed and which warnings and error messages its
 * rows lead to. The helper `row` uses the date as the user ID by default, so that rows with
 * different dates are different users.
 */
import { expect, it } from 'vitest';
import { expirationText, fileReport, failedExpirationsText } from './batch-report';

const row = (expirationIsoDateTime: string, userId = expirationIsoDateTime) => ({
  domain: 'HARBOR',
  userId,
  expirationIsoDateTime,
});

// February 30 matches the date pattern but would roll over to March 2, so it is displayed as
// written, like the other formats.
it.each([
  ['2027-01-05', 'Jan 5, 2027'],
  ['2027-01-05T17:30:00', 'Jan 5, 2027, 05:30 PM'],
  ['05/01/2027', '05/01/2027'],
  ['46752', '46752'],
  ['2027-02-30', '2027-02-30'],
  ['', 'Never'],
])('shows "%s" as %s', (written, shown) => {
  expect(expirationText(row(written))).toBe(shown);
});

it('lists the lines with problems, by type of problem', () => {
  const now = new Date('2027-01-05T12:00');
  const dates = ['2027-01-05', '05/01/2027', '', '"2027-01-05"', '2027-01-05T09:00', '2026-01-31'];
  const users = dates.map((date) => row(date));
  const lines = [2, 3, 5, 6, 7, 8];
  expect(
    fileReport(
      { users: [...users, row('', dates[0])], lines: [...lines, 9], rejectedLines: [4] },
      now,
    ),
  ).toEqual([
    expect.stringMatching(/skipped.*: 4$/),
    expect.stringMatching(/^1 line contains quotation marks.*: 6$/),
    expect.stringMatching(/^1 line has a date that may be misread.*: 3$/),
    '2 lines have a date in the past: 7, 8',
    '1 line repeats a user from an earlier line: 9',
  ]);
});

it('lists the accounts whose expiration was not changed', () => {
  const users = [row('2027-01-05', 'a'), row('2027-01-05', 'b')];
  expect(failedExpirationsText(users.map((each) => ({ ...each, resultCode: 0 })))).toBeUndefined();
  expect(failedExpirationsText([users[0], { ...users[1], resultCode: -11 }])).toMatch(
    /^1 of 2 .*\n\n.*: HARBOR\/b$/,
  );
});
