/*
 * Checks what becomes of a user's unfinished work when the session ends on the server while the
 * page is still open. The tests begin a group or open a request, make the server expire the
 * tokens, and then act on the page, because the application learns of the expiry from a request of
 * its own. After that they sign in again as the same or as another user and compare what is
 * restored, hidden or gone. The last tests don't expire anything by hand. They delay a 401 and the
 * token renewal, so that a logout overlaps with a decision that is still being sent.
 */
import type { APIRequestContext, Page } from '@playwright/test';
import { expect, test } from '../../fixture';
import { button } from '../../pages/controls';

const groupName = (page: Page) => page.getByLabel('Group Name:');
const decision = (page: Page) => page.locator('app-approver-action-modal');
const reauthentication = (page: Page) =>
  page.locator('ion-modal', { hasText: 'Please Re-authenticate' });

async function expire(request: APIRequestContext) {
  // Both tokens have to end. With a working refresh token the application could renew its access
  // without asking the user, and no re-authentication would appear.
  for (const what of ['access', 'refresh'])
    await request.post('/__standin/expire', { data: { what } });
}

async function typeSignIn(page: Page, userId: string) {
  const name = page.getByRole('textbox', { name: 'Username or email' });
  await name.fill(`${userId}@harborline.test`);
  await button(page, 'Next').click();
  await page.getByRole('textbox', { name: 'Password' }).fill('Harbor!2023');
  await button(page, 'Sign In').click();
}

async function beginGroup(page: Page) {
  await page.goto('/gss/create');
  await groupName(page).fill('Tug Crew');
  await page.getByLabel('Justification:').fill('A new tug');
  await page.getByRole('button', { name: /^Group Type:/ }).click();
  await page.locator('app-pick-list-modal').getByText('Global Security Group').click();
  // The closing list may still cover the form, so callers get the page back only when it is gone.
  await expect(page.locator('app-pick-list-modal')).toHaveCount(0);
}

async function openRequest(page: Page) {
  await page.goto('/approver/requests');
  await page.locator('app-approver-list-item', { hasText: 'VPN Access' }).locator('.open').click();
}

async function approve(page: Page) {
  await page.locator('app-approver-detail').getByRole('button', { name: 'Approve' }).click();
  await decision(page).getByRole('textbox', { name: 'Comments' }).fill('As discussed');
  // The details page has an "Approve" button too, so the last match is taken to reach the one in
  // the dialog.
  await button(page, 'Approve').last().click();
}

test("a notification doesn't end an expired session while the user is typing", async ({
  page,
  request,
  sentRequests,
  signIn,
}) => {
  await signIn('nora.park');
  await beginGroup(page);
  await expire(request);
  const message = {
    notification: { title: 'New requests', body: 'You have 3 new requests' },
    data: { notificationType: 'request', data: '3' },
  };
  await request.post('/__standin/push', { data: { userId: 'nora.park', message } });
  await button(page, 'No').click();
  // A 400 for the latest token request proves that the application has tried to renew the session
  // and failed. Without this wait, the check of the field could pass before the expiry had any
  // effect.
  await expect
    .poll(async () => (await sentRequests('/api/token', 'POST')).at(-1)?.status)
    .toBe(400);
  await expect(groupName(page)).toHaveValue('Tug Crew');
});

test('after signing in again, the same user finds an unfinished group as it was', async ({
  page,
  request,
  signIn,
}) => {
  await signIn('nora.park');
  await beginGroup(page);
  await expire(request);
  await button(page, 'Next').click();
  await expect(reauthentication(page)).toContainText("Your last action wasn't completed.");
  // The unfinished group must not be readable while nobody has signed in again.
  await expect(page.getByText('Tug Crew')).toBeHidden();
  await button(page, 'OK').click();
  await typeSignIn(page, 'nora.park');
  await expect(groupName(page)).toHaveValue('Tug Crew');
  await expect(page.getByLabel('Justification:')).toHaveValue('A new tug');
  await button(page, 'Next').click();
  await expect(button(page, 'Primary owner Nora Park')).toBeVisible();

  // Many users reload the page first.
  await expire(request);
  await page.reload();
  await button(page, 'OK').click();
  // The message is already dismissed and nobody has signed in yet, so the group can't come back
  // from the page's memory alone.
  await page.reload();
  await typeSignIn(page, 'nora.park');
  await expect(button(page, 'Primary owner Nora Park')).toBeVisible();
});

test('after an expired session, another user finds nothing of it on the page or in the browser', async ({
  page,
  request,
  signIn,
}) => {
  await signIn('nora.park');
  await beginGroup(page);
  await expire(request);
  await button(page, 'Next').click();
  await button(page, 'OK').click();
  await typeSignIn(page, 'anna.reed');
  await expect(page).toHaveURL('/mainmenu');
  await expect(page.locator('app-create-properties')).toHaveCount(0);
  await page.goBack();
  await page.goto('/gss/create');
  await expect(groupName(page)).toBeEmpty();
  // Both storages are turned into one text, so a leftover is found under whatever key it was kept.
  const kept = await page.evaluate(() => JSON.stringify([localStorage, sessionStorage]));
  expect(kept).not.toMatch(/Tug Crew|lapsedSession/);
});

test('after signing in again, the comment and the dialog in another tab are restored', async ({
  context,
  page,
  request,
  signIn,
}) => {
  await signIn('nora.park');
  await openRequest(page);
  // A page of the same context shares cookies and local storage with the first one, as a second
  // tab does.
  const other = await context.newPage();
  await openRequest(other);
  await other.locator('app-approver-detail').getByRole('button', { name: 'Deny' }).click();
  await decision(other).getByRole('textbox', { name: 'Comments' }).fill('No licence yet');

  await expire(request);
  await approve(page);
  // Only the first tab has sent something since the expiry, yet the other one must also ask for a
  // new sign-in and hide its dialog.
  await expect(reauthentication(other)).toBeVisible();
  await expect(decision(other)).toHaveCount(0);
  await button(page, 'OK').click();
  await typeSignIn(page, 'nora.park');
  // In this tab the comment is back once the dialog is opened again. In the other tab the dialog
  // itself must return, without a sign-in there.
  await page.locator('app-approver-detail').getByRole('button', { name: 'Approve' }).click();
  await expect(decision(page).getByRole('textbox')).toHaveValue('As discussed');

  await expect(decision(other).getByRole('textbox')).toHaveValue('No licence yet');
  await button(other, 'Deny').last().click();
  await expect(other.getByText('Your request was successfully executed.')).toBeVisible();
});

for (const [where, isRenewed] of [
  ['', false],
  ['while the token is being renewed', true],
  ['in another tab', false],
] as const)
  test(
    `"Logout" right after "Approve" doesn't undo the decision, ${where || 'in the same tab'}`,
    { tag: '@once' },
    async ({ context, forceResponse, page, sentRequests, signIn }) => {
      await signIn('nora.park');
      const other = where === 'in another tab' ? await context.newPage() : page;
      if (other !== page) await other.goto('/mainmenu');
      await openRequest(page);
      // The 401 comes after 700 ms and the renewal takes another 1500 ms, so the decision can't be
      // repeated before about 2200 ms. A logout at once falls into the first period, and one after
      // the token request has started falls into the second.
      await forceResponse({ path: '/requestdecision', status: 401, delayMs: 700 });
      await forceResponse({ path: '/api/token', delayMs: 1500 });
      // Listening starts before the decision, so the token request can't be missed.
      const renewal = page.waitForRequest('**/api/token');
      await approve(page);
      await expect(decision(page)).toHaveCount(0);
      if (isRenewed) await renewal;
      await button(other, 'Logout').click();
      await expect(other.getByText('You have successfully logged out')).toBeVisible();
      await expect(page.getByText('VPN Access').first()).toBeHidden();
      await expect.poll(async () => (await sentRequests('/logout')).length).toBe(1);
      // The decision is refused once and then accepted once. The exact list also rules out a third
      // attempt, and polling allows the repetition to finish late.
      await expect
        .poll(async () => (await sentRequests('/1001/requestdecision')).map(({ status }) => status))
        .toEqual([401, 200]);
      if (other !== page) await expect(page).toHaveURL(/login/);
    },
  );
