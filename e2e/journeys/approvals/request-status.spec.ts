/*
 * Checks the request history: a list that can be searched and filtered, and the status page of one
 * request, reached from the list, from a notification or by its address. The two locators at the
 * top look up the page again at each use, so the same ones serve the list, the record and the way
 * back. Forced responses are set before the step that triggers the request, and the checks then
 * tell an error, an empty list and outdated rows apart.
 */
import type { Page } from '@playwright/test';
import { expect, test } from '../../fixture';
import { GENERAL_ERROR } from '../../pages/controls';

const rows = (page: Page) => page.getByRole('button', { name: /\(ID: \d+\)/ });
const title = (page: Page) => page.locator('ion-router-outlet').getByRole('heading', { level: 1 });

test('a user follows their own request, then the requests for a team member', async ({
  forceResponse,
  page,
  signIn,
}) => {
  await signIn('nora.park');
  // The delay lets the title of the loading page get the focus first.
  await forceResponse({ path: '/v1/requests/1201', delayMs: 1000 });
  await page.goto('/approver/request-status');
  await expect(title(page)).toHaveText('Request History By HARBOR/nora.park');
  await page.getByRole('searchbox').fill('ledger');
  await expect(rows(page)).toHaveText(['Customs Ledger (ID: 1201)']);
  await rows(page).click();

  const record = page.locator('app-request-status-detail');
  // Given an array, toHaveText compares the number of elements too, so exactly one route entry may
  // exist, and it keeps its order number 3 instead of being counted from 1.
  await expect(record.locator('.route .order')).toHaveText(['3.']);
  await expect(title(page)).toBeFocused();
  await expect(record.getByText('ACTION REQUIRED')).toHaveCount(0);
  await record.getByRole('button', { name: 'Workflow:' }).click();
  await expect(record.getByRole('img', { name: 'Not approved' })).toBeVisible();
  await page.getByRole('button', { name: 'Back' }).click();
  await expect(page).toHaveURL('/approver/request-status');
  await expect(record).toBeHidden();
  // The search has to survive the visit to the record, so the list still shows one row until the
  // search is cleared.
  await expect(rows(page)).toHaveText(['Customs Ledger (ID: 1201)']);
  await page.getByRole('button', { name: 'Clear search' }).click();

  await page.getByRole('button', { name: 'Filter' }).click();
  await page.getByRole('radio', { name: /Requests for/ }).click();
  await page.getByRole('button', { name: 'Select a user' }).click();
  await page.locator('ion-modal').getByText('Pia Ross').click();
  await page.getByRole('button', { name: 'Add', exact: true }).click();
  await expect(page.getByRole('radio', { name: 'Requests for HARBOR/pia.ross' })).toBeVisible();
  await page.getByRole('button', { name: 'Done' }).click();
  await expect(title(page)).toHaveText('Request History For HARBOR/pia.ross');
  await expect(rows(page)).toHaveText([/1211/, /1212/]);
  await rows(page).first().click();
  await expect(record).toBeVisible();
  await page.getByRole('button', { name: 'Back' }).click();
  await expect(record).toBeHidden();
  await expect(title(page)).toHaveText('Request History For HARBOR/pia.ross');
  // Returning from a record keeps the chosen team member, whereas entering through the main menu
  // starts again with the user's own requests.
  await page.getByRole('button', { name: 'Home' }).click();
  await page.locator('app-main-menu').getByText('Request History').click();
  await expect(title(page)).toHaveText('Request History By HARBOR/nora.park');
});

test(
  'after a reload, a request shows the decision made in the meantime',
  { tag: '@once' },
  async ({ page, forceResponse, signIn }) => {
    await signIn('nora.park');
    const listed = page.waitForResponse('**/request-history?*');
    await page.goto('/approver/request-status');
    const all = (await (await listed).json()) as { requestId: number }[];
    // Takes the row as the server sent it and later replaces just its status text, so a changed
    // status after the reload can come only from the new response.
    const row = all.find(({ requestId }) => requestId === 1201);
    await rows(page).filter({ hasText: '1201' }).click();
    const status = page.locator('app-request-status-detail .status');
    await expect(status).toContainText('In Process');
    await forceResponse({
      path: '/request-history',
      body: [{ ...row, statusDisplayText: 'Denied' }],
      times: 0,
    });
    await page.reload();
    await expect(status).toContainText('Denied');
  },
);

test(
  'if a filter fails to load, the previous rows disappear',
  { tag: '@once' },
  async ({ page, forceResponse, signIn }) => {
    await signIn('nora.park');
    await page.goto(
      '/grantor/request-status?statusType=reqHistory&userType=target&userId=pia.ross',
    );
    await expect(rows(page)).toHaveCount(2);
    await forceResponse({ path: '/in-process', status: 500 });
    await page.getByRole('button', { name: 'Filter' }).click();
    await page.getByRole('radio', { name: 'In-Process' }).click();
    await page.getByRole('button', { name: 'Done' }).click();
    await expect(page.getByRole('alert')).toContainText(GENERAL_ERROR);
    // Rows left over from the previous filter would look like the result of the new one. The text
    // for an empty list must not appear either, because a failure says nothing about the number of
    // requests.
    await expect(rows(page)).toHaveCount(0);
    await expect(page.getByText('There are no')).toHaveCount(0);
    await page.getByRole('button', { name: 'Try again' }).click();
    await expect(rows(page)).toHaveText([/1201/, /1202/, /1203/, /1204/]);

    await forceResponse({ path: '/v1/requests/1202', status: 500 });
    await rows(page).nth(1).click();
    await expect(page.getByRole('alert')).toContainText(GENERAL_ERROR);
    await page.getByRole('button', { name: 'Try again' }).click();
    await expect(page.getByText('Date Requested:')).toBeVisible();

    // The address names request 1201, but the one opened before was 1202. The page returns to the
    // list instead of showing a record.
    await page.goto('/approver/request-status/1201');
    await expect(page).toHaveURL('/approver/request-status');
  },
);

test(
  'a request opened from a notification shows only known details',
  { tag: '@once' },
  async ({ page, signIn }) => {
    // Only the ID is stored, so the name and the workflow have to be loaded. Labels for details
    // that remain unknown are left out, not shown without a value.
    await signIn('nora.park', { stored: { requestStatusDetail: { id: 1206 } } });
    await page.goto('/approver/request-status/1206');
    await expect(title(page)).toHaveText('Payroll');
    await expect(page.getByRole('button', { name: 'Workflow:' })).toBeVisible();
    await expect(page.getByText(/Status:|Start:/)).toHaveCount(0);
  },
);
