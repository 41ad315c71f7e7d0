/*
 * Checks searching and sorting of status rows, the conversion of query parameters into a filter,
 * and the display of dates. The filter is checked through the words of its empty text.
 */
import { expect, it } from 'vitest';
import { emptyText, requestStatusFilter, rowDateText, statusFilterOf } from './status-filter';

const rows = [
  { requestId: 112, objectName: 'berth', statusDisplayText: 'Denied' },
  { requestId: 9, objectName: 'Pier 12', statusDisplayText: 'Denied', targetUser: 'ABC' },
  { requestId: 30, statusDisplayText: 'Approved', typeText: 'abc' },
];

// IDs sort as numbers, names sort with capitals first and missing ones before them, and equal
// statuses keep their order. "12" finds ID 112 and "Pier 12". "abc" ignores case but doesn't
// search `typeText`, and missing fields don't match "undefined".
it.each([
  ['', 'requestId', [9, 30, 112]],
  ['', 'objectName', [30, 9, 112]],
  ['', 'statusDisplayText', [30, 112, 9]],
  ['12', 'requestId', [9, 112]],
  ['abc', 'requestId', [9]],
  ['undefined', 'requestId', []],
] as const)('searches for "%s" and sorts by %s', (search, key, ids) => {
  expect(requestStatusFilter(rows, search, key).map(({ requestId }) => requestId)).toEqual(ids);
});

// "constructor" exists on every plain object, so a careless key lookup would accept it. An unknown
// type also discards the user "pia".
it.each([
  [{}, 'Request History submitted by HARBOR/nora'],
  [
    { statusType: 'constructor', userType: 'target', userId: 'pia' },
    'Request History submitted by HARBOR/nora',
  ],
  [
    { statusType: 'inProcess', userType: 'target', userId: 'pia' },
    'In-Process Requests for HARBOR/pia',
  ],
  [
    { statusType: 'accessHistory', userType: 'submitter' },
    'Access History submitted by HARBOR/nora',
  ],
])('converts the filter %j', (result, words) => {
  const filter = statusFilterOf(result, { domain: 'HARBOR', userId: 'nora' });
  expect(emptyText(filter)).toBe(`There are no ${words}.`);
});

// Only the year 1970 means "Never", not the same digits in the fraction of a second. A date
// without a time is read as local midnight, whereas `new Date('2030-06-10')` would use UTC.
it.each([
  [null, 'Never'],
  ['Never', 'Never'],
  ['1970-01-01T00:00:00', 'Never'],
  ['0001-01-01T00:00:00', new Date('0001-01-01T00:00:00').toLocaleString()],
  ['2030-06-10T08:00:00.1970', new Date(2030, 5, 10, 8).toLocaleString()],
  ['2030-06-10', new Date(2030, 5, 10).toLocaleString()],
])('shows the date %s', (date, text) => {
  expect(rowDateText(date)).toBe(text);
});
