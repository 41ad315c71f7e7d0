/*
 * Checks how list filters become a server search: which changes count as a filter, how dates are
 * widened to whole days, and when two searches are equal. The cases share one default filter,
 * which stays unchanged because `with` returns a copy.
 */
import { expect, it } from 'vitest';
import { toIsoString } from '../../core/formats/dates';
import { GroupFiltersDto, isSameSearch, toGroupsSearch } from './group-filters';

const filter = new GroupFiltersDto();

// Null counts although undefined is the default, because JSON keeps null but drops undefined.
// Search text and sorting are copied into the comparison object, so they never differ.
it.each([
  [{}, false],
  [{ searchString: 'dock', sortBy: 'Name' }, false],
  [{ groupType: null }, true],
  [{ neverExpires: true }, true],
  [{ toCreation: '2023-08-23' }, true],
])('%j counts as an active filter: %s', (changes, isFiltered) =>
  expect(filter.with(changes).isFiltered).toBe(isFiltered),
);

it('sends whole local days, and no expiration dates for groups that never expire', () => {
  const { body } = toGroupsSearch(
    filter.with({
      fromCreation: new Date(2023, 7, 23, 0, 10).toISOString(),
      toCreation: new Date(2023, 7, 23, 23, 50).toISOString(),
      neverExpires: true,
      fromExpiration: '2024-01-01',
    }),
  );
  // The JSON round trip leaves what can be sent, so the undefined `groupType` is gone. 00:10 and
  // 23:50 have become 00:00 and 23:59.
  expect(JSON.parse(JSON.stringify(body))).toEqual({
    searchString: '',
    neverExpires: true,
    fromCreation: toIsoString(new Date(2023, 7, 23)),
    toCreation: toIsoString(new Date(2023, 7, 23, 23, 59)),
    fromExpiration: null,
    toExpiration: null,
    pageNumber: 1,
    itemsPerPage: 50,
    sortBy: 'creationDateTime',
    sortByAsc: false,
  });
});

it.each([
  [{ sortBy: 'CreationDateTime' }, true],
  [{ sortBy: 'Name' }, false],
  [{ searchString: 'dock' }, false],
  [{ groupType: 3 }, false],
])('a list that was loaded with %j can be reused for the default search: %s', (changes, stands) =>
  expect(isSameSearch(toGroupsSearch(filter.with(changes)), toGroupsSearch(filter))).toBe(stands),
);
