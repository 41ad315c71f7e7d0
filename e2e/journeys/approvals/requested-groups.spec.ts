/*
 * Checks the lists of owners, members and nested groups that a group request would add or remove.
 * The request is stored before the page opens, and each list is then found by its accessible name,
 * so that steps in one don't touch another. Searching, opening a group, loading more entries by
 * scrolling and a failed load are covered.
 */
import type { Page } from '@playwright/test';
import { expect, test } from '../../fixture';

const list = (page: Page, name: string) => page.getByRole('group', { name });

function withGroupRequest(id: number, type: number, name: string) {
  const submittingUser = { domain: 'HARBOR', userId: 'otto.quinn' };
  const request = { id, type, name, itemType: 6, read: true, submittingUser };
  return { stored: { approverDetail: { request, isAdminMode: false } } };
}

test('an approver sees the owners, members and nested groups of a requested group', async ({
  page,
  sentRequests,
  signIn,
  answerDialog,
}) => {
  await signIn('nora.park', withGroupRequest(1003, 30, 'Crew'));
  await page.goto('/approver/requests/1003');
  await expect(list(page, 'Owners to be added').getByText('Primary owner')).toHaveCount(1);

  const members = list(page, 'Members to be added');
  await members.getByRole('button', { name: 'Search' }).click();
  await expect(members.getByRole('searchbox')).toBeFocused();
  // Types without naming a field, so the keys go to whatever has the focus, which is why the focus
  // is checked first. Lower-case input must find "Zoë Müller".
  await page.keyboard.type('zoë');
  await expect(members.locator('.open')).toHaveText(['Zoë Müller']);
  await members.getByRole('button', { name: 'Cancel' }).click();
  await expect(members.getByRole('button', { name: 'Hugo Ivy' })).toBeVisible();

  const groups = list(page, 'Groups to be added');
  await groups.getByRole('button', { name: /Night Shift Crew/ }).click();
  await answerDialog('Info cannot be viewed');
  await groups.getByRole('button', { name: /Sales Interns/ }).click();
  await expect(page.getByRole('dialog', { name: 'Sales Interns' })).toBeAttached();
  await expect(page.locator('app-group-detail')).toContainText('Those who learn the trade');
  await page.keyboard.press('Escape');

  // Scrolling to the end loads the next page, which moves the end further down. The whole block is
  // therefore repeated until the entry appears, with a short timeout so that the next scroll comes
  // soon.
  await expect(async () => {
    await groups.scrollIntoViewIfNeeded();
    await groups.locator('.list-area').evaluate((area) => area.scrollTo(0, area.scrollHeight));
    await expect(groups.getByText('Finance Core')).toBeVisible({ timeout: 500 });
  }).toPass();
  const pages = await sentRequests('/1003/groupmemberships');
  // Despite the repeated scrolling, each page may be requested just once and in order.
  expect(pages.map(({ query }) => query.pageNumber)).toEqual(['1', '2', '3']);
});

test(
  "a list that fails to load isn't shown as empty",
  { tag: '@once' },
  async ({ forceResponse, page, signIn, answerDialog }) => {
    await signIn('nora.park', withGroupRequest(1015, 59, 'Pier Safety'));
    await forceResponse({ path: '/1015/groupowners', status: 403 });
    await page.goto('/approver/requests/1015');
    await answerDialog('You do not have permission to perform this action.');
    const owners = list(page, 'Owners to be removed');
    // After a failure the number of owners is unknown, so the text for an empty list would mislead
    // the approver.
    await expect(owners).not.toContainText('no users found');
    await owners.getByRole('button', { name: 'Try again' }).click();
    await expect(owners.locator('.open')).toHaveText(['Tina Vale']);
  },
);
