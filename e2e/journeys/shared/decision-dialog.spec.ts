/*
 * Checks what becomes of an open decision dialog when something interrupts it. In the first test,
 * a pushed notification leads to another request, and the dialog must close without sending
 * anything. In the second, the server refuses the first attempt, and the dialog must offer the
 * same input again. That test runs one helper on two dialogs, for a request and for an assignment.
 */
import type { Locator } from '@playwright/test';
import { expect, test } from '../../fixture';
import { GENERAL_ERROR } from '../../pages/controls';

/**
 * The inner data is JSON text, not an object. Its id 1003 must appear in the address after the
 * user answers "Yes", and the user id must be that of the signed-in user.
 */
const message = {
  userId: 'nora.park',
  message: {
    notification: { title: 'New request', body: 'Open it?' },
    data: { notificationType: 'request', data: '{"id":1003}' },
  },
};

test('opening another request from a notification closes the decision dialog', async ({
  page,
  request,
  sentRequests,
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
  await expect(decision).toContainText('Add Privilege: VPN Access');

  await request.post('/__standin/push', { data: message });
  await page.getByRole('button', { name: 'Yes' }).click();
  await expect(page).toHaveURL(/\/approver\/requests\/1003/);
  await expect(decision).toHaveCount(0);
  await expect(
    page.locator('app-approver-detail').getByRole('button', { name: 'Deny' }),
  ).toBeVisible();
  // Closing the dialog this way must not count as a decision.
  expect(await sentRequests('/requestdecision')).toHaveLength(0);
});

const letter = { name: 'letter.txt', mimeType: 'text/plain', buffer: Buffer.from('Hello') };

test('after a failed decision, the dialog still has the comment and the file', async ({
  page,
  forceResponse,
  sentRequests,
  signIn,
  answerDialog,
}) => {
  await signIn('olga.park');
  // The caller must force a failure before calling this. The first attempt uses it up, so the
  // second one succeeds, with the values that the dialog kept and no new input.
  const tryTwice = async (form: Locator, open: () => Promise<unknown>, action: string) => {
    await open();
    await expect(form).toContainText('For: Hugo Ivy');
    await form.getByRole('textbox', { name: 'Comments' }).fill('As agreed');
    await form.locator('input[type=file]').setInputFiles(letter);
    await form.getByRole('button', { name: action, exact: true }).click();
    await answerDialog(GENERAL_ERROR);
    await open();
    await expect(form.getByRole('textbox', { name: 'Comments' })).toHaveValue('As agreed');
    // An array demands exactly these elements, so a file that was restored twice would fail here.
    await expect(form.locator('.file')).toHaveText(['letter.txt']);
    await form.getByRole('button', { name: action, exact: true }).click();
    await answerDialog('Your request was successfully executed.');
  };

  await page.goto('/approver/requests');
  await forceResponse({ path: '/requestdecision', status: 500 });
  const request = page.getByRole('button', { name: /^Actions for.*VPN Access/ });
  // The locators are evaluated anew on each call, so the same function opens the dialog before and
  // after the failure.
  const openRequest = async () => {
    await request.press('Enter');
    const sheet = page.locator('ion-action-sheet');
    await sheet.getByRole('button', { name: 'Deny', exact: true }).click();
  };
  await tryTwice(page.locator('app-approver-action-modal'), openRequest, 'Deny');

  await page.goto('/ag/v3/assignments');
  await page
    .getByRole('button', { name: /^Access Audit - Ledger Admin/ })
    .first()
    .click();
  await forceResponse({ path: '/Decision', status: 500 });
  const revoke = page
    .locator('app-assignment-detail ion-footer')
    .getByRole('button', { name: 'Revoke' });
  await tryTwice(page.locator('app-assignment-decision-modal'), () => revoke.click(), 'Revoke');
  // The decision was sent twice, but the file may be uploaded only once, or the assignment would
  // receive it twice.
  expect(await sentRequests('/Evidence')).toHaveLength(1);
});
