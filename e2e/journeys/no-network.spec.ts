import { expect, test } from '../fixture';

test('without a network people are told once, and go on when it is back', async ({
  page,
  signIn,
  context,
}) => {
  await signIn('nora.park');
  const isPrepared = page.waitForResponse(/no-internet\.json$/);
  await page.goto('/mainmenu');
  const entry = page.locator('app-main-menu').getByText('Change Password');
  await expect(entry).toBeVisible();
  await (await isPrepared).finished();
  const dialog = page.locator('app-page-feedback-alert-modal');
  const ok = dialog.getByRole('button', { name: 'OK' });

  await context.setOffline(true);
  // Asks the server whether proof is needed, beside what the page itself asks.
  await entry.click();
  await expect(dialog).toContainText('Please check your connection and try again.');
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
  await page.keyboard.press('Enter');
  await expect(page).toHaveURL('/mainmenu');
});
