/*
 * Checks the category list built from one server response, and the export names looked up in it.
 */
import { expect, it } from 'vitest';
import { itemCategories, exportName } from './categories';

const requestTypeItems = [
  { requestTypeId: 'updateprofile', requestTypeName: 'updateprofile', count: 2 },
  { requestTypeId: 'grantoritems', requestTypeName: 'Grantor Item', count: 3 },
];
/**
 * The total of 4 differs from 2 + 3, so a summed count would fail.
 */
const categories = itemCategories({
  distinctRequests: [{ type: 1, requestTypeItems }],
  uniqueCount: 4,
});

it('starts with a category for all requests, which has its own count', () => {
  expect(categories.map(({ requestTypeName, count }) => [requestTypeName, count])).toEqual([
    ['All Request', 4],
    ['Update Profile', 2],
    ['Grantor Item', 3],
  ]);
});

// The empty ID matches the first category, while `gone` matches none and falls back to it.
it.each([
  ['', 'All Requests'],
  ['updateprofile', 'Update Profiles'],
  ['gone', 'All Requests'],
])('names the export of the category "%s"', (id, name) => {
  expect(exportName(categories, id)).toBe(`Quillon Approve Requests - ${name}`);
});
