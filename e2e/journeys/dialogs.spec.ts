/*
 * Opens a decision dialog on one request, lets a pushed message lead to another, and checks that
 * the dialog is gone and nothing was decided.
 */
import { expect, test } from '../fixture';

const message = {
  userId: 'nora.park',
  message: {
    notification: { title: 'New request', body: 'Open it?' },
    data: { notificationType: 'request', data: '{"id":1003}' },
  },
};

test('a message that leads to another request leaves no decision about the first on it', async ({
  page,
  request,
  sent,
  signIn,
}) => {
  await signIn('nora.park');
  await page.goto('/approver/requests');
  await page
    .locator('app-approver-list-item', { hasText: 'VPN Access' })
    .locator('button.open')
    .click();
  await page.locator('app-approver-detail').getByRole('button', { name: 'Deny' }).click();
  const decision = page.locator('app-approver-action-modal');
  await expect(decision).toBeVisible();

  await request.post('/__standin/push', { data: message });
  await page.getByRole('button', { name: 'Yes' }).click();
  await expect(page).toHaveURL(/\/approver\/requests\/1003/);
  await expect(decision).toHaveCount(0);
  await expect(
    page.locator('app-approver-detail').getByRole('button', { name: 'Deny' }),
  ).toBeVisible();
  // Closing the dialog must not count as a decision on either request.
  expect(await sent('/requestdecision')).toHaveLength(0);
});
