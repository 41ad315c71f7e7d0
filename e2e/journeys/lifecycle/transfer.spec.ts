import type { Locator, Page } from '@playwright/test';
import { expect, test } from '../../fixture';

/**
 * If the previous page has a button of the same name, pass the next page's element, because the previous page exists
 * a moment longer.
 */
const button = (place: Page | Locator, name: string | RegExp) =>
  place.getByRole('button', { name, exact: true });
const radio = (page: Page, name: string) => page.getByRole('radio', { name });
const targetOf = (userId: string, more: object = {}) => ({
  stored: { targetLcmUser: { domain: 'HARBOR', userId, connectors: [4], ...more } },
});
const storedIn = (page: Page, key: string) =>
  page.evaluate((key) => JSON.parse(sessionStorage.getItem(key) ?? 'null') as unknown, key);

/** Waits for the step before pressing its button, because the next step has its button in the same place. */
async function press(page: Page, step: string, name: string) {
  await expect(page).toHaveURL(new RegExp(`/${step}$`));
  await button(page, name).click();
}

test.use({ timezoneId: 'Europe/Oslo' });

test('a user is transferred to a role, starting from the summary page', async ({
  page,
  signIn,
  sentRequests,
  answerDialog,
}) => {
  await signIn('nora.park', targetOf('tina.vale', { isAdmin: true }));
  await page.goto('/lcm/transfer/summary-action');
  await press(page, 'user-role-list', 'Next');
  await answerDialog('Please, select a role to continue');
  await expect(async () => {
    await page.getByRole('radio').last().scrollIntoViewIfNeeded();
    await expect(radio(page, 'Warehouse Lead')).toBeVisible({ timeout: 500 });
  }).toPass();
  await radio(page, 'Warehouse Lead').click();
  await button(page, 'Next').click();

  await button(page, /^Role Info/).click();
  await button(page, 'Show assigned Privileges').click();
  await expect(page.getByText('Warehouse Lead Desk')).toBeVisible();
  await page.locator('ion-modal').getByRole('button', { name: 'Back' }).click();
  await button(page, 'Export').click();
  const download = page.waitForEvent('download');
  await button(page, 'Download PDF').click();
  expect((await download).suggestedFilename()).toBe('transfer_user_summary.pdf');

  await button(page, 'Submit Request').click();
  await answerDialog('Submit request to transfer user?');
  await answerDialog('Success');
  expect(
    (await sentRequests('/transfer/domain/HARBOR/user/tina.vale')).map(({ body }) => body),
  ).toEqual([{ roleId: 2023, justification: '', enableDate: null, endDate: null, isAdmin: true }]);
  expect(await storedIn(page, 'transferUserSelectedRole')).toBeNull();
});
