/*
 * Checks the group page as a read-only dialog, and the loading in `GroupContents` that searches
 * and exports rely on. The last two tests open the page only for its test environment and call
 * `GroupContents` directly. Replies are given in the order in which the code sends its requests.
 */
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { beforeEach, expect, it } from 'vitest';
import { AuthService } from '../../../core/session/auth.service';
import { MenuId } from '../../../core/constants/menu-ids';
import { openView } from '../../people/people.fixture';
import { GroupContents } from './group-contents';
import { resetStorage } from '../../../core/testing/device.fixture';
import { GroupDetailPage } from './group-detail.page';

beforeEach(() => {
  // The two groups differ, so the heading "Inner" proves that the dialog reads the nested group.
  // The count of 40 is a leftover that entering the page must remove.
  resetStorage({
    baseUrl: 'https://main.test',
    selectedGroup: '{"id":"1","name":"Outer"}',
    selectedNestedGroup: '{"id":"2","name":"Inner"}',
    groupMembersCount: '40',
  });
});

it('is read-only over a request, and shows a question mark if a count could not be loaded', async () => {
  const { view, settle, respond, texts, tap, dismiss } = openView(GroupDetailPage, {
    fromPage: 'approver',
  });
  TestBed.inject(AuthService).menuAuthEntries.set([
    { mobileMenuItem: MenuId.GROUP_SELFSERVICE_REQUEST_DELETE_GROUP, userIsAuthorized: true },
  ]);
  // Sets the group; until then it is undefined and the three counts have no group to load for.
  view.ionViewWillEnter();
  await settle();
  await respond('/2/owners', null, 500);
  await respond('/2/membersguid', null, 404);
  // The fallback after the 404 supplies the 7 but doesn't store it, so `groupMembersCount` stays
  // removed.
  await respond('/2/members', { responseCode: 0, membersCount: 7 });
  await respond('/2/groupMembers', { responseCode: 0, groupMemberGUIDs: [] });

  expect(texts('h1, .chip, .tabs button')).toEqual(['Inner', '?', '7', 'Export', 'Close']);
  expect(sessionStorage.getItem('groupMembersCount')).toBeNull();
  await tap('Close');
  expect(dismiss).toHaveBeenCalled();
});

it.each([
  [
    'there are too many',
    { responseCode: 0, groupMembers: [{ objectGUID: 'a' }], membersCount: 501 },
  ],
  ['they fail to load', null],
])('offers everybody for adding, including present members, if %s', async (_, quickReply) => {
  const { respond } = openView(GroupDetailPage);
  const guids = firstValueFrom(TestBed.inject(GroupContents).guids('members', '2'));
  await respond('/2/membersguid', quickReply);
  // Only a failed quick call leads to the slower one. With 501 members, the limit of 500 is
  // exceeded and the list is empty without it.
  if (!quickReply) await respond('/2/members', null, 504);
  expect(await guids).toEqual([]);
});

it('loads all pages of nested groups for an export', async () => {
  const { respond } = openView(GroupDetailPage);
  const all = firstValueFrom(TestBed.inject(GroupContents).allNestedGroups('2'));
  // With `maxPageNumber` 3, `range(2, 2)` adds pages 2 and 3 to the first, one after the other,
  // which keeps the order.
  for (const name of ['a', 'b', 'c']) {
    await respond('/groupMembers', { responseCode: 0, groupMembers: [{ name }], maxPageNumber: 3 });
  }
  expect((await all).map(({ name }) => name)).toEqual(['a', 'b', 'c']);
});
