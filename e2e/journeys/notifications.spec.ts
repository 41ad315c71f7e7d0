/*
 * Checks the way of a notice from its arrival to the message, the count and the tray. Notices are
 * pushed through the test server, follow from a decision made in the page, or are already in the
 * tray. The push helper wraps text and data for one user, and the tests then act on the message as
 * it appears or on its entry in the tray.
 */
import { expect, test } from '../fixture';

const report = { id: 4102, fileName: 'Berth access.csv' };
/**
 * The payload is nested: the data passed in holds a notificationType and a further data field that
 * is itself a JSON string, so callers have to serialize it.
 */
const push = (userId: string, title: string, body: string, data: object) => ({
  data: { userId, message: { notification: { title, body }, data } },
});

test('a decision that was carried out is told, counted and kept', async ({ page, signIn }) => {
  await signIn('nora.park');
  await page.goto('/approver/requests');
  const item = page.locator('app-row-actions').filter({ hasText: 'VPN Access' });
  await item.getByRole('button', { name: /^Actions for/ }).press('Enter');
  await page.getByRole('button', { name: 'Approve', exact: true }).last().click();
  await page.locator('app-approver-action-modal').getByRole('button', { name: 'Approve' }).click();
  await page.getByRole('button', { name: 'OK' }).click();
  const done = 'Your decision on "Add Privilege VPN Access" was carried out.';
  await expect(page.locator('ion-toast')).toContainText(done);
  await page.getByRole('button', { name: 'Home' }).click();
  await expect(page.getByRole('button', { name: 'Pending Requests 44' }).last()).toBeVisible();
  await page.getByRole('button', { name: 'Notifications' }).click();
  await expect(page.locator('app-notification-tray app-row-actions').first()).toContainText(done);
});

test('a finished report comes from its message and from the tray', async ({
  page,
  request,
  signIn,
}) => {
  await signIn('anna.reed');
  await page.goto('/mainmenu');
  await request.post(
    '/__standin/push',
    push('anna.reed', 'Your report is ready', '', {
      notificationType: 'report',
      data: JSON.stringify(report),
    }),
  );
  await expect(page.getByText('Your report is ready')).toBeVisible();
  // Each wait for a download or popup is started before the click that causes it, since an event
  // that has already fired isn't reported.
  const pushed = page.waitForEvent('download');
  await page.getByRole('button', { name: 'Download' }).click();
  expect((await pushed).suggestedFilename()).toBe('Berth access.csv');

  await page.getByRole('button', { name: 'Notifications' }).click();
  const newest = page.locator('app-notification-tray app-row-actions').first();
  await expect(newest).toContainText('Your accounts are unlocked.');
  const kept = page.waitForEvent('download');
  // The second entry downloads its file again, while the first opens in a new window, which
  // arrives as a popup event.
  await page.getByRole('button', { name: 'Click to download' }).nth(1).click();
  expect((await kept).suggestedFilename()).toBe('Berth access.csv');
  const shown = page.waitForEvent('popup');
  await page.getByRole('button', { name: 'Click to download' }).first().click();
  await shown;

  await newest.getByRole('button', { name: 'Actions' }).focus();
  await page.keyboard.press('Enter');
  await page.getByRole('button', { name: 'Delete' }).last().click();
  // A locator is resolved anew each time, so after the deletion newest stands for the entry that
  // has moved to the top.
  await expect(newest).toContainText('Group owners.pdf');
});

test('a message of a new request opens it', async ({ page, request, signIn }) => {
  await signIn('nora.park');
  await page.goto('/mainmenu');
  const data = { notificationType: 'request', data: '{"id":1001}' };
  await request.post('/__standin/push', push('nora.park', 'New request', 'Open it?', data));
  await page.getByRole('button', { name: 'Yes' }).click();
  await expect(page).toHaveURL(/\/approver\/requests\/1001/);
});

test('notices that could not be read are not called none', async ({ page, request, signIn }) => {
  await signIn('pia.ross');
  await page.goto('/mainmenu');
  await expect(page.getByRole('button', { name: 'Notifications' })).toBeVisible();
  await request.post('/__standin/next', {
    data: { method: 'PUT', path: '', query: '', status: 500, times: 0 },
  });
  await page.getByRole('button', { name: 'Notifications' }).click();
  await expect(page.getByText('Something went wrong. Please try again later.')).toBeVisible();
  // The forced failure has to be cleared before the next attempt, which then shows that an empty
  // tray is reported only after a successful read.
  await request.post('/__standin/reset');
  await page.getByRole('button', { name: 'Try again' }).click();
  await expect(page.getByText('You are up-to-date with notifications.')).toBeVisible();
});
