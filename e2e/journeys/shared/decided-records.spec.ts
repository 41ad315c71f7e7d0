/*
 * Decides requests and assignments, and checks that the browser's history doesn't lead back to a
 * decided record and that the counts follow. A decision starts either in the footer of the details
 * page or, through choose(), in the menu of a row. After that the order is fixed: confirm() fills
 * in and sends the form, then answerDialog deals with the success message.
 */
import type { Page } from '@playwright/test';
import { expect, test } from '../../fixture';

const SUCCESS = 'Your request was successfully executed.';

/** Chooses actions for a row by keyboard. */
async function choose(page: Page, text: string, ...actions: string[]) {
  const row = page.locator('app-row-actions', { hasText: text }).first();
  await row.getByRole('button', { name: /^Actions for/ }).press('Enter');
  // Presses the names one after another, so a nested menu is simply a longer list, such as "More",
  // "Remind". If the page under the menu has a button with the same name, last() takes the one
  // that comes later in the document.
  for (const name of actions) await page.getByRole('button', { name, exact: true }).last().click();
}

async function confirm(page: Page, action: string) {
  // The filter for a text field tells the decision form from other modals.
  const form = page.locator('ion-modal').filter({ has: page.getByRole('textbox') });
  await form.getByRole('textbox', { name: 'Comments' }).fill('As discussed');
  await form.getByRole('button', { name: action, exact: true }).click();
  // Waits until the form is gone, so that the caller's next step acts on what was beneath it.
  await expect(form).toHaveCount(0);
}

// The value of "left" is the number of records after one decision. The inbox starts with 45
// requests, so 44 remain.
for (const { address, record, action, left } of [
  { address: '/approver/requests', record: 'VPN Access', action: 'Approve', left: '44' },
  { address: '/ag/v2/assignments', record: 'Wind Alerts', action: 'Approve', left: '10' },
  { address: '/ag/v3/assignments', record: 'Access Audit', action: 'Approve', left: '28' },
]) {
  test(`going back doesn't lead to a decided record of ${address}`, async ({
    page,
    signIn,
    answerDialog,
  }) => {
    await signIn('olga.park');
    await page.goto(address);
    const row = page.locator('app-row-actions', { hasText: record }).first();
    await row.locator('button.open').click();
    // The details address ends with the record's id. Waiting for it ensures that the footer button
    // belongs to the details page.
    await expect(page).toHaveURL(/\d+$/);
    await page.locator('ion-footer').getByRole('button', { name: action }).click();
    await confirm(page, action);
    await answerDialog(SUCCESS);
    await expect(page).toHaveURL(address);
    // If the details page had kept its entry in the history, this step would open the decided
    // record again.
    await page.goBack();
    await expect(page).toHaveURL(address);
    await expect(page.getByRole('status', { name: left })).toBeVisible();
  });
}

test('a request leaves the inbox if it is decided in its row, or while the user goes back', async ({
  page,
  forceResponse,
  signIn,
  answerDialog,
}) => {
  await signIn('olga.park');
  await page.goto('/approver/requests');
  const row = (text: string) => page.locator('app-row-actions', { hasText: text });
  await row('VPN Access').locator('button.open').click();
  await page.locator('ion-footer').getByRole('button', { name: 'Approve' }).click();
  // Holds the response for three seconds, so that the user can go back while the decision is still
  // under way.
  await forceResponse({ path: '/requestdecision', delayMs: 3000 });
  await confirm(page, 'Approve');
  await page.goBack();
  // The row must stay until the server has confirmed the decision, and disappear only after the
  // success message.
  await expect(row('VPN Access')).toBeVisible();
  await answerDialog(SUCCESS);
  await expect(row('VPN Access')).toHaveCount(0);

  await row('Delete Account').locator('button.open').click();
  await expect(page).toHaveURL(/1102$/);
  await expect(row('Delete Account')).toBeHidden();
  await page.goBack();
  // While the details page closes, the inbox still shows its previous rows. They disappear when it
  // loads again.
  await expect(page.locator('app-approver-detail')).toBeHidden();
  await choose(page, 'Delete Account', 'Deny');
  await confirm(page, 'Deny');
  await answerDialog(SUCCESS);
  // The entry ahead in the history is the details page of request 1102, which has just been denied
  // in its row. The user must end up in the inbox instead.
  await page.goForward();
  await expect(page).toHaveURL('/approver/requests');
  // Two of the 45 requests are decided by now, one from its details and one in its row.
  await expect(page.getByRole('status', { name: '43 requests' })).toBeVisible();
});

test(
  'a reminded request stays in the inbox, and the menu shows the remaining number',
  { tag: '@once' },
  async ({ page, request, signIn, answerDialog }) => {
    // If no decision is queued, no notification arrives that would update the count.
    await request.post('/__standin/tickets', { data: { on: false } });
    await signIn('paul.quinn');
    await page.goto('/approver/requests');
    const count = page.getByRole('status', { name: 'requests' });
    const badge = page.locator('app-side-menu .count');
    // The rows offer administrator actions only after this button has appeared.
    await page.getByRole('button', { name: 'Admin' }).waitFor();
    await choose(page, 'VPN Access', 'More', 'Remind');
    await confirm(page, 'Remind');
    await answerDialog(SUCCESS);
    // A reminder isn't a decision, so the number stays at 45 until the approval below lowers it.
    await expect(count).toHaveText('45');
    await choose(page, 'VPN Access', 'Approve');
    await confirm(page, 'Approve');
    await answerDialog(SUCCESS);
    await expect(count).toHaveText('44');
    await expect(badge).toHaveText('44');
  },
);
