/*
 * Checks how the work queue is entered, read, filtered and left, always signed in as the same
 * user. The tests reach it from the inbox or by its address and then act on single rows. Several
 * delay, hold or fail a response to show that the queue neither pulls back a user who has left nor
 * depends on a slow answer. Checks for something absent mostly follow a check that the page has
 * loaded, as they would pass on an empty page.
 */
import type { Page } from '@playwright/test';
import { expect, holdRequest, test } from '../../fixture';

const row = (page: Page, name: string) =>
  page.locator('app-grantor-list app-row-actions').filter({ hasText: name });

/**
 * Opens the row's menu by keyboard. `last()` takes the final exact match, in case another button
 * has the same name.
 */
async function choose(page: Page, item: string, action: string) {
  const button = row(page, item).getByRole('button', { name: /^Actions for/ });
  await button.press('Enter');
  await page.getByRole('button', { name: action, exact: true }).last().click();
}

test.beforeEach(({ signIn }) => signIn('olga.park'));

test('the inbox opens the queue, where one of two items of the same request is flagged and opened', async ({
  page,
}) => {
  await page.goto('/approver/requests');
  await page.getByRole('button', { name: 'Grantor' }).click();
  await expect(page.getByRole('status', { name: '46 items' })).toBeVisible();
  await choose(page, 'Ledger Login', 'Flag');
  // This locator covers the whole page, but passed to a row's `locator` it is searched for inside
  // that row. It can therefore show one item flagged and its neighbour from the same request not.
  const flags = page.getByRole('img', { name: 'Flagged' });
  await expect(row(page, 'Ledger Login').locator(flags)).toBeVisible();
  await expect(row(page, 'Locker').locator(flags)).toHaveCount(0);
  await row(page, 'Ledger Login').locator('button.open').click();
  await expect(page.locator('app-grantor-detail')).toContainText('Grant- Ledger Login');
});

test(
  'a user who leaves while an item is being opened stays on the new page',
  { tag: '@once' },
  async ({ page, forceResponse }) => {
    await page.goto('/approver/requests');
    await page.getByRole('button', { name: 'Grantor' }).click();
    await forceResponse({ path: '/read/601', delayMs: 1500 });
    // Set up before the click, so that the response can't slip by unseen.
    const marked = page.waitForResponse(/\/read\/601/);
    // Goes back before the item opens. Items open after a moment, even without a response to their
    // read mark.
    await row(page, 'Locker')
      .locator('button.open')
      .evaluate((open: HTMLElement) => {
        // Both calls run in one browser script. As separate test steps, they could leave enough
        // time for the item to open.
        open.click();
        history.back();
      });
    await marked;
    // Gives a late navigation, set off by the response, half a second to appear before the address
    // is checked.
    await page.waitForTimeout(500);
    await expect(page).toHaveURL(/approver\/requests$/);
  },
);

test(
  'an item opens before its read mark gets a response, and counts as read',
  { tag: '@once' },
  async ({ page, forceResponse }) => {
    await page.goto('/grantor/list');
    const unread = row(page, 'Locker').getByRole('img', { name: 'Unread' });
    await expect(unread).toBeVisible();
    await forceResponse({ path: '/read/601', delayMs: 3000 });
    await row(page, 'Locker').locator('button.open').click();
    await expect(page.locator('app-grantor-detail')).toBeVisible();
    // The server hasn't marked the item yet, so its next list would contain the item as unread.
    void holdRequest(page, /distinctgrantorrequests/);
    // The held list request is never continued in this test, so the row and its missing unread
    // mark have to come from what the app already knows.
    await page.goBack();
    await expect(row(page, 'Locker')).toBeVisible();
    await expect(unread).toHaveCount(0);
  },
);

test(
  'a queue that is left before its settings have loaded loads no items',
  { tag: '@once' },
  async ({ page, forceResponse, sentRequests }) => {
    await page.goto('/approver/requests');
    // The inbox has to be ready first, so that the delay and the wait below apply to the settings
    // request made by the queue.
    await expect(page.locator('app-approver-list button.open').first()).toBeVisible();
    await forceResponse({ path: '/configurations/approver', delayMs: 2000 });
    const asked = page.waitForRequest(/configurations\/approver/);
    await page.getByRole('button', { name: 'Grantor' }).click();
    await asked;
    await page.goBack();
    // The settings take 2 seconds, so they arrive while this wait is running. The remaining half
    // second would reveal an item request that follows them.
    await page.waitForTimeout(2500);
    expect(await sentRequests('/distinctgrantorrequests')).toEqual([]);
  },
);

test(
  'a queue whose settings fail to load can be retried',
  { tag: '@once' },
  async ({ page, forceResponse, answerDialog }) => {
    // Both failures have to be used up before Try again is pressed, or the retry would meet one of
    // them.
    await forceResponse({ path: '/configurations/approver', status: 500, times: 2 });
    await page.goto('/grantor/list');
    await answerDialog('Something went wrong.');
    await page.getByRole('button', { name: 'Try again' }).click();
    await expect(row(page, 'Locker')).toBeVisible();
    // The details page also loads the settings, and so knows who can reject.
    await row(page, 'Ledger Login').locator('button.open').click();
    const item = page.locator('app-grantor-detail');
    await expect(item.getByRole('button', { name: 'Reject' })).toBeVisible();
  },
);

test(
  'the filter opens the request history, and is unchanged after going back',
  { tag: '@once' },
  async ({ page }) => {
    await page.goto('/grantor/list');
    const filter = page.getByRole('button', { name: 'Filter' });
    await filter.click();
    await page.getByRole('radio', { name: 'Recipient Item' }).click();
    await page.getByRole('switch', { name: 'Request History' }).click();
    await page.getByRole('radio', { name: 'Access History' }).click();
    await page.getByRole('button', { name: 'Done' }).click();
    await expect(page).toHaveURL(/request-status\?statusType=accessHistory&userType=submitter/);
    await page.goBack();
    // The count is the full 46 again, so choosing Recipient Item on the way to the history has not
    // narrowed the queue.
    await expect(page.getByRole('status', { name: '46 items' })).toBeVisible();
  },
);

test(
  "a canceled decision dialog doesn't open again after a reload",
  { tag: '@once' },
  async ({ page, signIn }) => {
    await signIn('olga.park');
    await page.goto('/grantor/list');
    await choose(page, 'Pier Login', 'Reject');
    const form = page.locator('app-confirm-action-modal');
    await form.getByRole('button', { name: 'Cancel' }).click();
    await page.reload();
    // Proves that the reloaded page is ready. Only then does the missing form show that it stays
    // closed.
    await expect(page.getByRole('button', { name: 'Reject' })).toBeVisible();
    await expect(form).toHaveCount(0);
  },
);
