/*
 * Uses the inbox as an approver does: decides requests from their rows, scrolls, filters,
 * searches, and comes back from other pages. Before each test, the same user signs in and opens
 * the inbox, so the tests rely on that user's requests and their order. `decide` opens the form
 * for one row, the test submits it, and `answerDialog` deals with the result. Tests that need a
 * failing server register the failure between two loads, so that it hits the intended one.
 */
import type { Page } from '@playwright/test';
import { inboxOf } from '../../../stand-in/data/requests.ts';
import { expect, test } from '../../fixture';

/**
 * Limited to the inbox, because the bulk-decision page shows its rows with the same element.
 */
const rows = (page: Page) => page.locator('app-approver-list ion-list app-approver-list-item');
const row = (page: Page, text: string) => rows(page).filter({ hasText: text });
const dialog = (page: Page) => page.locator('app-page-feedback-alert-modal');

/** Scrolls until the row exists, because only rows near the visible area are rendered. */
async function scrollTo(page: Page, text: string) {
  // Scrolls by one visible height at a time, because a larger step could jump past rows before
  // they are rendered. The error at the end of an attempt makes `toPass` try again. Without a
  // first row to wait for, the scrolling would start on an empty list.
  const scroller = page.locator('app-list-page .inner-scroll');
  await rows(page).getByRole('button').first().waitFor();
  await expect(async () => {
    if (await row(page, text).count()) return;
    await scroller.evaluate((element) => element.scrollBy(0, element.clientHeight));
    throw new Error(`No row says "${text}" yet.`);
  }).toPass({ intervals: [100] });
}

/** Opens the decision dialog of a row by keyboard. */
async function decide(page: Page, text: string, action: string) {
  // Returns a locator without waiting for the form. The caller's first action on it does the
  // waiting.
  const item = page.locator('app-row-actions').filter({ hasText: text });
  await item.getByRole('button', { name: /^Actions for/ }).press('Enter');
  await page.getByRole('button', { name: action, exact: true }).last().click();
  return page.locator('app-approver-action-modal');
}

test.beforeEach(async ({ page, signIn }) => {
  await signIn('nora.park');
  await page.goto('/approver/requests');
});

test('a request is approved in its row', async ({ page, answerDialog }) => {
  const count = inboxOf('nora.park').length;
  const form = await decide(page, 'VPN Access', 'Approve');
  await form.getByRole('button', { name: 'Approve' }).click();
  await answerDialog('Your request was successfully executed.');
  await expect(page.getByRole('status', { name: `${count - 1} requests` })).toBeVisible();
  await expect(row(page, 'VPN Access')).toHaveCount(0);
});

test('a denied request includes a comment and a file', async ({ page, sentRequests }) => {
  const form = await decide(page, 'Crane Operator', 'Deny');
  // This first press has no comment and must be rejected. The error text then becomes the name of
  // the field, which is how the next line finds it.
  await form.getByRole('button', { name: 'Deny' }).click();
  const comment = form.getByRole('textbox', { name: 'Comments are required.' });
  await expect(comment).toHaveAttribute('aria-invalid', 'true');

  await form.getByRole('textbox', { name: 'Comments' }).fill('No licence yet');
  // The wait has to begin before the click, or the event could pass unnoticed. Awaiting it here
  // would block the test, since the click comes afterwards.
  const chooser = page.waitForEvent('filechooser');
  await form.getByRole('button', { name: 'Attach a file' }).click();
  const evidence = { name: 'list.txt', mimeType: 'text/plain', buffer: Buffer.from('Tina: no') };
  await (await chooser).setFiles(evidence);
  await form.getByRole('button', { name: 'Deny' }).click();
  // The `s` flag lets the dots match line breaks between the parts of the message.
  await expect(dialog(page)).toHaveText(
    /^Denied.*Add Role: Crane Operator.*Your request was successfully executed\./s,
  );

  const [decision] = await sentRequests('/1002/requestdecision');
  // The file travels inside the JSON body as a data URL, with its type in front of the encoded
  // content.
  expect(decision.body).toMatchObject({
    decision: 'deny',
    comment: 'No licence yet',
    evidences: [{ fileName: 'list.txt', base64Data: `data:text/plain;base64,${btoa('Tina: no')}` }],
  });
});

test('a request can be decided by keyboard alone, and the next row gets the focus', async ({
  page,
}) => {
  // Presses Tab until the button has the focus, then Enter. Waiting for the button first matters,
  // because Tab presses before it exists could move the focus past its place. An attempt gives the
  // focus 50 ms to arrive, and the next one follows without a pause.
  const tabTo = async (name: string) => {
    const button = page.getByRole('button', { name, exact: true }).last();
    await button.waitFor();
    await expect(async () => {
      await page.keyboard.press('Tab');
      await expect(button).toBeFocused({ timeout: 50 });
    }).toPass({ intervals: [0] });
    // A button that has just appeared ignores a second Enter.
    await expect(button).not.toHaveCSS('pointer-events', 'none');
    await page.keyboard.press('Enter');
  };
  const actions = 'Actions for Add Privilege: VPN Access';
  const form = page.locator('app-approver-action-modal');
  await tabTo(actions);
  await tabTo('Approve');
  await form.waitFor();
  // Closing the form has to return the focus to the button that started it. The Enter below relies
  // on this, as it has no Tab before it.
  await page.keyboard.press('Escape');
  await expect(page.getByRole('button', { name: actions })).toBeFocused();

  await page.keyboard.press('Enter');
  await tabTo('Approve');
  // The menu entry and the form's button have the same name. Waiting for the form makes sure that
  // `last()` finds the button in the form.
  await form.waitFor();
  await tabTo('Approve');
  await expect(dialog(page)).toContainText('successfully');
  await tabTo('OK');
  // The decided row is gone, so the focus has to land on the row after it instead of being lost.
  await expect(page.getByRole('button', { name: 'Actions for Add Role' })).toBeFocused();
});

for (const [name, reason] of [
  ['Diver', 'This request is locked by another approver.'],
  ['Rigger', 'You do not have permission to perform this action.'],
]) {
  test(`a refused decision on "${name}" shows the reason, and the request stays`, async ({
    page,
    answerDialog,
  }) => {
    await scrollTo(page, name);
    const form = await decide(page, name, 'Approve');
    await form.getByRole('button', { name: 'Approve' }).click();
    await answerDialog(reason);
    await expect(row(page, name)).toBeVisible();
  });
}

test('swiping a row offers "Flag"', async ({ page }) => {
  const item = row(page, 'Crane Operator');
  // Also scrolls the row into view. `boundingBox` doesn't do that, and the mouse needs coordinates
  // within the window.
  await item.hover();
  const { x, y, width } = (await item.boundingBox())!;
  await page.mouse.move(x + width - 20, y + 30);
  await page.mouse.down();
  // Drags from 20 pixels before the right edge to 40 pixels after the left edge. The 20
  // intermediate moves make it a drag instead of a jump.
  await page.mouse.move(x + 40, y + 30, { steps: 20 });
  await page.mouse.up();
  await page.getByRole('button', { name: 'Flag', exact: true }).click();
  await expect(item.getByRole('img', { name: 'Flagged' })).toBeVisible();
});

test(
  'on a laptop with a touchscreen, a tap on any part of a row opens the request',
  { tag: '@once' },
  async ({ page }) => {
    const actions = page.getByRole('button', { name: /^Actions for.*VPN Access/ });
    // Brings the row into view. The pointer then leaves it, so that the row is not hovered when
    // the touch arrives.
    await page.locator('app-row-actions').filter({ has: actions }).hover();
    await page.mouse.move(0, 0);
    const { x, y } = (await actions.boundingBox())!;
    // With Playwright's own taps, the browser would act like a phone without a mouse.
    const devTools = await page.context().newCDPSession(page);
    // The touch lands on the place of the "Actions for" button, and yet it has to open the request
    // instead of the menu.
    const touchPoints = [{ x: x + 20, y: y + 10 }];
    await devTools.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints });
    await devTools.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
    await expect(page).toHaveURL(/requests\/\d+$/);
  },
);

test('every request can be reached by scrolling, also after some were decided', async ({
  page,
  answerDialog,
}) => {
  // Triples the time limit, because the test scrolls through the whole list after two decisions.
  test.slow();
  for (const name of ['VPN Access', 'Crane Operator']) {
    const form = await decide(page, name, 'Approve');
    await form.getByRole('button', { name: 'Approve' }).click();
    await answerDialog('successfully executed');
  }
  await scrollTo(page, 'Weather Desk');
  const last = page.getByRole('listitem').filter({ hasText: 'Weather Desk' });
  // A decision that takes effect during the scrolling moves a row to a page that has already
  // loaded. The list loads that page again at the end.
  await expect(async () => {
    await last.scrollIntoViewIfNeeded();
    // The attribute gives the position in the complete list, not among the rendered rows. It
    // therefore shows that no row was skipped or counted twice after the two approvals.
    await expect(last).toHaveAttribute('aria-posinset', '43', { timeout: 500 });
  }).toPass();
});

test('a list that fails to load can be retried', async ({ page, forceResponse, answerDialog }) => {
  // The first load has to be finished. Otherwise, the forced failure could hit that one instead of
  // the load after the reload.
  await row(page, 'VPN Access').waitFor();
  await forceResponse({ path: '/api/approver/requests', status: 500 });
  await page.reload();
  await answerDialog('Something went wrong.');
  await page.getByRole('button', { name: 'Try again' }).click();
  await expect(row(page, 'VPN Access')).toBeVisible();
});

test('a list that fails to load after a look at a request can be loaded again', async ({
  page,
  forceResponse,
  sentRequests,
  answerDialog,
}) => {
  await row(page, 'VPN Access').getByRole('button').click();
  await expect(page).toHaveURL(/1001$/);
  // Registered while the request is open, so that it hits the load that going back causes.
  await forceResponse({ path: '/api/approver/requests', status: 500 });
  await page.goBack();
  await answerDialog('Something went wrong.');
  // Scrolling to the button hides the bars. The button then moves, and a click could miss it.
  await page.getByRole('button', { name: 'Try again' }).press('Enter');
  await expect(page.getByRole('button', { name: 'Try again' })).toHaveCount(0);
  const pages = (await sentRequests<{ pageNumber: number }>('/api/approver/requests')).map(
    ({ body }) => body.pageNumber,
  );
  // The first load, the failed one and the retry each ask for page 1. Further pages may follow, so
  // the rest is ignored.
  expect(pages.slice(0, 3)).toEqual([1, 1, 1]);
});

test(
  'a list has a margin next to the side menu in a narrow window',
  { tag: '@once' },
  async ({ page }) => {
    await page.setViewportSize({ width: 1024, height: 800 });
    const content = (await page.locator('app-approver-list ion-content').boundingBox())!;
    const list = (await rows(page).first().locator('xpath=ancestor::ion-list').boundingBox())!;
    // Of the 1024 pixels, the content gets less than 750, which shows that the side menu is
    // displayed next to it.
    expect(content.width).toBeLessThan(750);
    expect(list.x - content.x).toBe(24);
  },
);

test('filters and a search find a request', async ({ page }) => {
  await page.getByRole('button', { name: 'Filter' }).click();
  await page.getByRole('radio', { name: 'Remove Role' }).click();
  await page.getByRole('button', { name: 'Done' }).click();
  await expect(rows(page)).toHaveCount(7);
  await page.getByRole('searchbox').fill('chart');
  // The array has one entry, so exactly one row may be left. The search applies on top of the
  // filter.
  await expect(rows(page)).toHaveText([/Chart Keeper/]);
  await page.getByRole('searchbox').fill('nothing like it');
  await expect(page.getByText('with the applied filters')).toBeVisible();
  await page.getByRole('button', { name: 'Filter' }).click();
  await expect(page.getByRole('radio', { name: 'Remove Role' })).toBeChecked();
  await page.getByRole('button', { name: 'Cancel' }).click();
  await page.getByRole('button', { name: 'Clear search' }).click();
  // Seven rows again: clearing the search and cancelling the dialog both leave the filter in
  // place.
  await expect(rows(page)).toHaveCount(7);
});

test('Tab reaches the footer before the rows', async ({ page }) => {
  await row(page, 'VPN Access').waitFor();
  // The footer's buttons and the rows have to exist before the first Tab, or the focus would skip
  // those that appear later.
  await page.getByRole('button', { name: 'Admin' }).waitFor();
  await page.getByRole('button', { name: 'Sort' }).focus();
  for (const name of ['Admin', 'Edit', 'Export', 'Add Privilege']) {
    await page.keyboard.press('Tab');
    await expect(page.locator(':focus')).toHaveText(name);
  }
});

test('the inbox keeps its filter, search and position after a request or decision, until the menu opens it again', async ({
  page,
  sentRequests,
  answerDialog,
}) => {
  test.slow();
  const total = inboxOf('nora.park').length;
  const scroller = page.locator('app-approver-list .inner-scroll');
  const place = () => scroller.evaluate((element) => element.scrollTop);
  const back = () => page.getByRole('button', { name: 'Back', exact: true }).last().click();
  // Uses `before`, which is declared further down. This works because the first call comes after
  // that declaration, and an earlier call would throw a ReferenceError. Besides the visible state,
  // it checks that the latest request to the server still carried the filter, the search and the
  // order.
  const isAsBefore = async (count: string) => {
    await expect(page).toHaveURL('/approver/requests');
    await expect(page.getByRole('status', { name: `${count} requests` })).toBeVisible();
    await expect(page.getByRole('searchbox')).toHaveValue('e');
    expect(await place()).toBe(before);
    const { body } = (await sentRequests('/approver/requests', 'POST')).at(-1)!;
    expect(body).toMatchObject({ type: 1, searchInput: 'e', sortAsc: true });
  };
  await page.getByRole('button', { name: 'Filter' }).click();
  await page.getByRole('radio', { name: 'Remove Privilege' }).click();
  await page.getByRole('button', { name: 'Done' }).click();
  await page.getByRole('button', { name: 'Sort' }).click();
  await page.getByRole('button', { name: 'Oldest' }).click();
  await page.getByRole('searchbox').fill('e');
  // One request each for the first load, the filter, the order and the search. Waiting for the
  // fourth keeps the following steps from acting on an earlier list.
  await expect.poll(async () => (await sentRequests('/approver/requests', 'POST')).length).toBe(4);
  await expect(rows(page).nth(4)).toBeVisible();
  const count = 23;
  await expect(page.getByRole('status', { name: `${count} requests` })).toBeVisible();
  await scroller.evaluate((element) => element.scrollTo(0, 200));
  const before = await place();
  // At position 0, the later comparisons would also pass if the inbox jumped back to the top.
  expect(before).toBeGreaterThan(0);

  const seen = rows(page).nth(4);
  await seen.locator('button.open').click();
  await expect(page).toHaveURL(/requests\/\d+$/);
  await back();
  await isAsBefore(String(count));
  await page.getByRole('button', { name: 'Edit', exact: true }).click();
  await expect(page.locator('app-approver-edit app-approver-list-item').first()).toContainText(
    'Remove Privilege',
  );
  await back();
  await isAsBefore(String(count));

  await seen.locator('button.open').click();
  await page.locator('app-approver-detail').getByRole('button', { name: 'Approve' }).click();
  await page.locator('app-approver-action-modal').getByRole('button', { name: 'Approve' }).click();
  await answerDialog('successfully executed');
  // The approval removes one request, so 22 of the 23 remain, with the position unchanged.
  await isAsBefore(String(count - 1));

  // Entering through the menu is a fresh start, unlike going back: the search is empty, the filter
  // is gone and the list is at its top.
  await page.getByRole('button', { name: 'Home' }).click();
  await page.locator('app-main-menu').getByText('Pending Requests').click();
  // The server may still count the approved request, because it does the work later.
  const counts = new RegExp(`^(${total}|${total - 1}) requests$`);
  await expect(page.getByRole('status', { name: counts })).toBeVisible();
  await expect(page.getByRole('searchbox')).toHaveValue('');
  expect(await place()).toBe(0);
});

test('the inbox stays filtered after the last request of the selected category was decided', async ({
  page,
  answerDialog,
}) => {
  await page.getByRole('button', { name: 'Filter' }).click();
  await page.getByRole('radio', { name: 'Move OU' }).click();
  await page.getByRole('button', { name: 'Done' }).click();
  // Without `exact`, "11 requests" or "21 requests" would match as well. The category must hold a
  // single request, so that approving it leaves the category empty.
  await expect(page.getByRole('status', { name: '1 requests', exact: true })).toBeVisible();
  const form = await decide(page, 'Move OU', 'Approve');
  await form.getByRole('button', { name: 'Approve' }).click();
  await answerDialog('successfully executed');
  // Otherwise, the next press would act on a request of another category.
  const empty = 'You do not have any pending requests with the applied filters.';
  await expect(page.getByText(empty)).toBeVisible();
  await expect(page.getByRole('button', { name: 'Filter' })).toHaveAttribute(
    'aria-pressed',
    'true',
  );
  await page.getByRole('button', { name: 'Edit', exact: true }).click();
  await expect(page.locator('app-approver-edit').getByText(empty)).toBeVisible();
});

test("a request's address opens only the request that was selected", async ({ page }) => {
  await row(page, 'VPN Access').click();
  await expect(page).toHaveURL('/approver/requests/1001');
  // This request is in the same inbox, so the application turns the address away because the
  // request wasn't selected, not because it doesn't exist.
  await page.goto('/approver/requests/1002');
  await expect(page).toHaveURL('/approver/requests');
});

test('signing out while a request is being opened leaves no record of it', async ({ page }) => {
  await page.setViewportSize({ width: 1280, height: 800 });
  await page.reload();
  // The handler neither answers nor forwards the request, so it stays pending and the request is
  // still being opened when the user signs out.
  await page.route('**/api/request-status/**', () => undefined);
  const marking = page.waitForRequest('**/api/request-status/**');
  await row(page, 'VPN Access').locator('button.open').click();
  await marking;
  await page.getByRole('button', { name: 'Logout' }).click();
  await expect(page.getByText('You have successfully logged out')).toBeVisible();
  // Checked after the message, when signing out is complete. Opening the request must not have
  // left its details behind for the next user of the tab.
  expect(await page.evaluate(() => sessionStorage.getItem('approverDetail'))).toBeNull();
});
