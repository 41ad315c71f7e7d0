/*
 * Checks the texts of the exported request list: its title, a spreadsheet row and a name cell of
 * the PDF. The title cases run a real filter against two categories. The row and the cell both use
 * one request that targets a group, not a user.
 */
import { expect, it } from 'vitest';
import { ApproverFilterMetadata } from '../../../core/api/approver/approver-filter';
import type { ApproverRequest } from '../../../core/api/approver/request-record';
import { listColumns, listTitle, sheetRow } from './request-list-export';

const categories = [
  { type: null, itemType: null, friendlyTypeName: 'All Request', count: 3 },
  { type: 0, itemType: 0, friendlyTypeName: 'Add Privilege', count: 1 },
];

// An empty filter matches the category whose types are both null. Type 9 matches no category, so
// the title ends after the fixed part.
it.each([
  [{}, 'Quillon Approve Requests - All Requests'],
  [
    { type: 0, itemType: 0, onlyFlagged: true },
    'Quillon Approve Requests - Add Privileges (Only flagged)',
  ],
  [{ type: 9, itemType: 0 }, 'Quillon Approve Requests'],
])('includes the active filters in the title', (changes, title) => {
  const filter = new ApproverFilterMetadata();
  filter.initialize(changes);
  expect(listTitle(filter, categories)).toBe(title);
});

/**
 * There is no `targetUser`, so the target columns have only `targetGroup` to draw on.
 */
const renameGroup: ApproverRequest = {
  id: 1013,
  type: 57,
  itemType: 6,
  typeFriendlyName: 'Rename Group',
  vondRequestType: 'renamegroup',
  name: 'Night Shift',
  description: 'For <b>all</b> who sail at night',
  status: 3,
  submitDate: '1970-01-01T00:00:00Z',
  submittingUser: { domain: 'HARBOR', userId: 'otto.quinn', displayName: 'Otto Quinn' },
  targetGroup: { groupName: 'Night Shift' },
  read: true,
  flagged: false,
};

it('shows the group if there is no target user', () => {
  expect(sheetRow(renameGroup)).toMatchObject({
    Description: 'For all who sail at night',
    Status: 'Delayed',
    'Submit Date': 'Never',
    'Requestor User': 'HARBOR/otto.quinn',
    'Target User/Group': 'Night Shift',
    'Target Full Name': undefined,
    'Target Email': undefined,
  });
});

it('shows the picture of users who have one', () => {
  const nameIn = (pictures: Record<string, string>) =>
    listColumns(pictures)
      .find(({ title }) => title === 'Requestor Full Name')
      ?.cell(renameGroup, 0);
  expect(nameIn({})).toBe('Otto Quinn');
  // The key is in lower case although the domain is "HARBOR", because pictures are looked up by
  // `personKey`, not by the account as displayed.
  expect(nameIn({ 'harbor/otto.quinn': 'data:' })).toMatchObject({
    columns: [{ image: 'harbor/otto.quinn' }, { text: 'Otto Quinn' }],
  });
});
