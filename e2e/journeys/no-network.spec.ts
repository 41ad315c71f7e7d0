/*
 * Takes the network away from a loaded page and checks which messages appear and where the user
 * ends up. openWhole loads everything first, so that a failure comes from the step under test and
 * not from a request still under way.
 */
import type { Page } from '@playwright/test';
import { expect, test } from '../fixture';

/** Waits also for what the application fetches by itself, which would fail without a network. */
async function openWhole(page: Page, address: string) {
  // Both waits start before goto, because the answers may arrive while it is still running.
  const last = [/no-internet\.json$/, /badgecount\/refresh$/].map((url) =>
    page.waitForResponse(url),
  );
  await page.goto(address);
  // A response counts as received once its headers are there. Its body must have arrived as well
  // before the network goes.
  for (const response of await Promise.all(last)) await response.finished();
}

test('without a network people are told once, and go on when it is back', async ({
  page,
  signIn,
  context,
}) => {
  await signIn('nora.park');
  await openWhole(page, '/mainmenu');
  const entry = page.locator('app-main-menu').getByText('Change Password');
  await expect(entry).toBeVisible();
  const dialog = page.locator('app-page-feedback-alert-modal');
  const ok = dialog.getByRole('button', { name: 'OK' });

  await context.setOffline(true);
  // Asks the server whether proof is needed, beside what the page itself asks.
  await entry.click();
  await expect(dialog).toContainText('Please check your connection and try again.');
  // Several requests fail at once, but they share one dialog.
  await expect(dialog).toHaveCount(1);
  await ok.click();
  await expect(page).toHaveURL('/no-internet');

  const retry = page.getByRole('button', { name: 'Retry' });
  await retry.click();
  await expect(dialog).toContainText('The attempt to connect to the server failed.');
  await ok.click();
  await expect(page).toHaveURL('/no-internet');

  await context.setOffline(false);
  await retry.click();
  await expect(dialog).toContainText('Your connection is back again!');
  await ok.click();
  await expect(page).toHaveURL('/mainmenu');
});

test('a dialog that has yet to be loaded says why it does not open', async ({
  page,
  signIn,
  context,
}) => {
  await signIn('nora.park');
  await openWhole(page, '/approver/requests');
  await context.setOffline(true);
  // The code of the dialog is fetched on this first press, which can't succeed offline.
  await page.getByRole('button', { name: 'Filter' }).click();
  await expect(page.getByText('Please check your connection and try again.')).toBeVisible();
});
