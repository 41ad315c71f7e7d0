/*
 * Drives the approver's list of requests in a browser: deciding by mouse and by keyboard,
 * refusals, swiping, scrolling, a failed load, filter and search. The hook before each test signs
 * in and opens the list, so a test body starts there. Most decisions go through decide, which
 * returns the locator of the decision form; the test then submits that form and reads the outcome
 * with expectToBeTold, which also closes the dialog. The expected counts depend on each test
 * starting from the same 45 requests: one decision leaves 44, two leave 43. A decision made in one
 * test must therefore not carry over into another.
 */
import type { Page } from '@playwright/test';
import { expect, test } from '../fixture';

const rows = (page: Page) => page.locator('app-approver-list ion-list app-approver-list-item');
const row = (page: Page, text: string) => rows(page).filter({ hasText: text });
const dialog = (page: Page) => page.locator('app-page-feedback-alert-modal');

/** Reads what the dialog says, and closes it. */
async function expectToBeTold(page: Page, text: string) {
  await expect(dialog(page)).toContainText(text);
  await dialog(page).getByRole('button', { name: 'OK' }).click();
  // Waiting for the dialog to be gone matters to callers that open another form straight
  // afterwards, as the scrolling test does in its loop.
  await expect(dialog(page)).toHaveCount(0);
}

/** Opens the dialog of a decision the way that the keyboard does. */
async function decide(page: Page, text: string, action: string) {
  const item = page.locator('app-row-actions').filter({ hasText: text });
  await item.getByRole('button', { name: /^Actions for/ }).press('Enter');
  // The menu entry is looked up on the whole page, not inside the row, and the last match wins if
  // several buttons have exactly this name.
  await page.getByRole('button', { name: action, exact: true }).last().click();
  return page.locator('app-approver-action-modal');
}

test.beforeEach(async ({ page, signIn }) => {
  await signIn('nora.park');
  await page.goto('/approver/requests');
});

test('a request is approved on its row', async ({ page }) => {
  const form = await decide(page, 'VPN Access', 'Approve');
  await form.getByRole('button', { name: 'Approve' }).click();
  // The confirmation has to be closed before the count and the missing row are checked.
  await expectToBeTold(page, 'Your request was successfully executed.');
  await expect(page.getByRole('status', { name: '44 requests' })).toBeVisible();
  await expect(row(page, 'VPN Access')).toHaveCount(0);
});

test('a denial says why, with a file as evidence', async ({ page, request }) => {
  const form = await decide(page, 'Crane Operator', 'Deny');
  // Submitting with an empty comment comes first, to show that the form refuses it and stays open
  // for the second attempt.
  await form.getByRole('button', { name: 'Deny' }).click();
  await expectToBeTold(page, 'Comments are required.');

  await form.getByRole('textbox', { name: 'Comments' }).fill('No licence yet');
  // The wait starts before the click and is awaited after it. Awaiting it here would block,
  // because only the click opens the chooser.
  const chooser = page.waitForEvent('filechooser');
  await form.getByRole('button', { name: 'Attach a file' }).click();
  const evidence = { name: 'list.txt', mimeType: 'text/plain', buffer: Buffer.from('Tina: no') };
  await (await chooser).setFiles(evidence);
  await form.getByRole('button', { name: 'Deny' }).click();
  await expect(dialog(page)).toContainText('Your request was successfully executed.');

  const log = (await (await request.get('/__standin/requests')).json()) as {
    path: string;
    body: unknown;
  }[];
  // The file must arrive as a data URL, with its media type in front of the base64 text. If no
  // decision for 1002 was sent, find gives undefined and the match fails.
  expect(log.find(({ path }) => path.endsWith('/1002/requestdecision'))?.body).toMatchObject({
    decision: 'deny',
    comment: 'No licence yet',
    evidences: [{ fileName: 'list.txt', base64Data: `data:text/plain;base64,${btoa('Tina: no')}` }],
  });
});

test('the keyboard alone decides one request, and goes on with the next', async ({ page }) => {
  const tabTo = async (name: string) => {
    const button = page.getByRole('button', { name, exact: true }).last();
    await button.waitFor();
    // Each attempt presses Tab once more and allows 50 ms for the focus to arrive, so the number
    // of stops before the button doesn't matter. A button that Tab can't reach keeps this going
    // until the test times out.
    await expect(async () => {
      await page.keyboard.press('Tab');
      await expect(button).toBeFocused({ timeout: 50 });
    }).toPass({ intervals: [0] });
    await page.keyboard.press('Enter');
  };
  const actions = 'Actions for Add Privilege: VPN Access';
  const form = page.locator('app-approver-action-modal');
  await tabTo(actions);
  await tabTo('Approve');
  await form.waitFor();
  await page.keyboard.press('Escape');
  await expect(page.getByRole('button', { name: actions })).toBeFocused();

  // No tabbing is needed here: Escape has returned the focus to the row's button, so Enter opens
  // its menu again.
  await page.keyboard.press('Enter');
  await tabTo('Approve');
  await form.waitFor();
  await tabTo('Approve');
  await expect(dialog(page)).toContainText('successfully');
  await dialog(page).getByRole('button', { name: 'OK' }).press('Enter');
  // The decided row has left the list, so the focus must land on the button of another request
  // instead of being lost.
  await expect(page.getByRole('button', { name: 'Actions for Add Role' })).toBeFocused();
});

for (const [name, reason] of [
  ['Diver', 'This request is locked by another approver.'],
  ['Rigger', 'You do not have permission to perform this action.'],
]) {
  test(`a decision on "${name}" is refused with the reason, and the request stays`, async ({
    page,
  }) => {
    const form = await decide(page, name, 'Approve');
    await form.getByRole('button', { name: 'Approve' }).click();
    await expectToBeTold(page, reason);
    await expect(row(page, name)).toBeVisible();
  });
}

test('a swiped row is flagged', async ({ page }) => {
  const item = row(page, 'Crane Operator');
  // Hovering scrolls the row into view first. Measured earlier, the box could lie outside the
  // window and the mouse would miss the row.
  await item.hover();
  const { x, y, width } = (await item.boundingBox())!;
  await page.mouse.move(x + width - 20, y + 30);
  await page.mouse.down();
  // The drag runs leftwards in small moves. On a row 400 pixels wide at x = 0 it goes from 380 to
  // 40, which is 20 moves of 17 pixels.
  await page.mouse.move(x + 40, y + 30, { steps: 20 });
  await page.mouse.up();
  await page.getByRole('button', { name: 'Flag', exact: true }).click();
  await expect(item.getByRole('img', { name: 'Flagged' })).toBeVisible();
});

test('every request is reached by scrolling, also after some have left', async ({ page }) => {
  for (const name of ['VPN Access', 'Crane Operator']) {
    const form = await decide(page, name, 'Approve');
    await form.getByRole('button', { name: 'Approve' }).click();
    await expectToBeTold(page, 'successfully executed');
  }
  // Scrolling to the last row is repeated because the last row changes as more are added. The
  // short timeout lets the next scroll follow quickly.
  await expect(async () => {
    await rows(page).last().scrollIntoViewIfNeeded();
    await expect(row(page, 'Weather Desk')).toBeVisible({ timeout: 100 });
  }).toPass();
  await expect(rows(page)).toHaveCount(43);
});

test('a list that fails to load is tried again', async ({ page, request }) => {
  // The first load must be over before the failure is set up, or that load could use up the forced
  // response and the reload would succeed.
  await row(page, 'VPN Access').waitFor();
  const next = { path: '/api/approver/requests', status: 500 };
  await request.post('/__standin/next', { data: next });
  await page.reload();
  await expectToBeTold(page, 'Something went wrong.');
  await page.getByRole('button', { name: 'Try again' }).click();
  await expect(row(page, 'VPN Access')).toBeVisible();
});

test('a request is found by filter and search', async ({ page }) => {
  await page.getByRole('button', { name: 'Filter' }).click();
  await page.getByRole('radio', { name: 'Remove Role' }).click();
  await page.getByRole('button', { name: 'Done' }).click();
  await expect(rows(page)).toHaveCount(7);
  await page.getByRole('searchbox').fill('chart');
  // An array of one pattern also demands exactly one row, so the search has to narrow the seven
  // filtered rows down to this one.
  await expect(rows(page)).toHaveText([/Chart Keeper/]);
  await page.getByRole('searchbox').fill('nothing like it');
  await expect(page.getByText('with the applied filters')).toBeVisible();
});
