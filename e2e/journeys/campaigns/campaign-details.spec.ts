/*
 * Looks at existing campaigns: whether one can be edited, how its dashboard leads to the details
 * and to an assignment and back again, and how long the search in a list is kept. Each test signs
 * in by itself, because the first one needs a stored status for it.
 */
import type { Page } from '@playwright/test';
import { expect, test } from '../../fixture';
import { button } from '../../pages/controls';

const record = (page: Page) => page.locator('app-assignment-detail .record');

test(
  'whether a campaign can be edited depends on its own status',
  { tag: '@once' },
  async ({ page, signIn }) => {
    // The stored status is the same for both campaigns. As 301 has no edit button and 302 has one,
    // the button can't depend on this value.
    await signIn('owen.park', { stored: { selectedCampaignStatus: 0 } });
    await page.goto('/ag/campaign/detail/301/dashboard');
    await expect(page.getByText('Access Audit - Payroll Admin')).toBeVisible();
    await expect(button(page, 'Edit Campaign')).toHaveCount(0);
    await page.goto('/ag/campaign/detail/302/dashboard');
    await button(page, 'Edit Campaign').click();
    await expect(page).toHaveURL('/ag/campaign/create?id=302');
  },
);

test(
  "the campaign dashboard opens the campaign's details and its assignments",
  { tag: '@once' },
  async ({ page, signIn, sentRequests }) => {
    await signIn('paul.quinn');
    await page.goto('/ag/campaign/detail/307/dashboard');
    const dashboard = page.locator('app-campaign-detail-dashboard');
    await dashboard.getByRole('button', { name: 'View Campaign Details' }).click();
    const detail = page.locator('app-campaign-detail');
    await expect(detail).toContainText('Advanced Decision Types');
    await page.getByRole('button', { name: 'Back' }).click();
    await dashboard.getByRole('button', { name: 'Access Audit - Ledger Export' }).click();
    // The assignment has to be on the screen before the requests are checked. An empty list of
    // requests would prove nothing earlier.
    await expect(record(page)).toContainText('Ledger Export');
    // The assignment may belong to another reviewer who hasn't read it yet.
    expect(await sentRequests('FlagHistory')).toEqual([]);
    await page.getByRole('button', { name: 'Back' }).click();
    await expect(page).toHaveURL('/ag/campaign/detail/307/dashboard');
  },
);

test(
  'the search for a campaign stays after a look at it, but not for the next status',
  { tag: '@once' },
  async ({ page, signIn }) => {
    await signIn('owen.park');
    await page.goto('/ag/campaign/dashboard');
    await page.getByRole('button', { name: /^Scheduled/ }).click();
    const list = page.locator('app-campaign-list');
    const names = list.getByRole('heading', { level: 2 });
    // Two names before the search and one after it show that the search really filters.
    await expect(names).toHaveCount(2);
    await list.getByRole('searchbox').fill('spring');
    await expect(names).toHaveText(['Spring Audit']);
    await button(list, 'Spring Audit').click();
    // Both pages have a "Back" button, so the test waits until the list has been left.
    await expect(page).toHaveURL(/detail/);
    await page.getByRole('button', { name: 'Back' }).click();
    await expect(names).toHaveText(['Spring Audit']);
    await expect(list.getByRole('searchbox')).toHaveValue('spring');
    await page.getByRole('button', { name: 'Back' }).click();
    await page.getByRole('button', { name: /^Closed/ }).click();
    // The heading shows that the new list is there. Without this wait, the next line might look at
    // the search field of the old one.
    await expect(list.getByRole('heading', { level: 1 })).toHaveText('Closed Campaigns');
    await expect(list.getByRole('searchbox')).toHaveValue('');
  },
);
