/*
 * Checks that dialogs, the browser's history and the keyboard focus stay consistent, and that
 * dialogs, action sheets and toasts are placed correctly. Every test starts with nora.park signed
 * in. openDecision() brings up the decision dialog from a row, and failOn() puts an error message
 * on top of it, so it needs that dialog to be open. The history tests start with openEntry(),
 * which makes the main menu the entry before the page. The layout tests compare the boxes that
 * boxOf() measures.
 */
import type { Locator, Page } from '@playwright/test';
import { expect, test } from '../../fixture';

/**
 * An element that isn't visible has no box, so callers must first wait until it is shown.
 */
const boxOf = async (locator: Locator) => (await locator.boundingBox())!;

async function openDecision(page: Page, action: string) {
  await page.goto('/approver/requests');
  await page.getByRole('button', { name: /^Actions for.*VPN Access/ }).press('Enter');
  await page.locator('ion-action-sheet').getByRole('button', { name: action, exact: true }).click();
  const form = page.locator('app-approver-action-modal');
  await expect(form.getByRole('textbox', { name: 'Comments' })).toBeVisible();
  // The form is handed over only when the sheet has gone, so that later keys and clicks can't
  // reach the sheet.
  await expect(page.locator('ion-action-sheet')).toHaveCount(0);
  return form;
}

/**
 * The name must match the file that failOn() attaches.
 */
const UNREADABLE = 'Couldn\'t read "gone.txt". Attach it again.';

/** Shows an error message on top of the decision dialog, which stays open. */
async function failOn(form: Locator, action: string) {
  await form.getByRole('textbox', { name: 'Comments' }).fill('See the file');
  await form
    .locator('input[type=file]')
    .setInputFiles({ name: 'gone.txt', mimeType: 'text/plain', buffer: Buffer.from('x') });
  // Makes each reading of a file report an error at once. This must happen before the button is
  // pressed, and it lasts until the document is loaded again.
  await form.evaluate(() => {
    FileReader.prototype.readAsDataURL = function () {
      this.dispatchEvent(new ProgressEvent('error'));
    };
  });
  await form.getByRole('button', { name: action, exact: true }).click();
  await expect(form.page().getByText(UNREADABLE)).toBeVisible();
}

// A test that needs stored data signs in again with it, as the one about "Back" does.
test.beforeEach(({ signIn }) => signIn('nora.park'));

test('the page title gets the focus when a page opens and when the user goes back', async ({
  page,
}) => {
  const title = page.getByRole('heading', { level: 1 });
  await page.goto('/mainmenu');
  await page.getByRole('button', { name: 'Notifications' }).click();
  // An array demands exactly one heading, so this also waits until the previous page has gone.
  await expect(title).toHaveText(['Notifications']);
  await expect(title).toBeFocused();
  await page.getByRole('button', { name: 'Back' }).click();
  await expect(page).toHaveTitle('Main menu');
  // During the change both pages can have a heading, and the focus check fails if its locator
  // matches two elements.
  await expect(title).toHaveCount(1);
  await expect(title).toBeFocused();
});

test('"Back" never leaves the application, and still works after a reload', async ({
  page,
  signIn,
}) => {
  const targetLcmUser = { domain: 'HARBOR', userId: 'tina.vale', connectors: [4] };
  await signIn('nora.park', { stored: { targetLcmUser } });
  // The user comes from another page of the same host.
  await page.goto('/__standin/requests');
  // The entry before this one is now outside the application, so a button that merely went back in
  // the history could leave it.
  await page.goto('/lcm/move-ou/adminaction');
  await page.getByRole('button', { name: 'No', exact: true }).click();
  await expect(page).toHaveURL('/lcm/move-ou');
  await page.reload();
  // The Back button exists before the page, but only the page knows where it leads.
  const title = page.getByRole('heading', { level: 1 });
  await expect(title).toBeFocused();
  await page.getByRole('button', { name: 'Back' }).click();
  // Both pages have the same title, and exist together for a moment.
  await expect(page.locator('app-admin-action h1')).toBeFocused();
  await page.getByRole('button', { name: 'Back' }).click();
  // This test never visited the user selection, so the button can't have found it in the browser's
  // history.
  await expect(page).toHaveURL('/lcm/move-ou/userselection');
});

test('the decision dialog keeps its values after a double click and a click outside', async ({
  page,
}) => {
  const form = await openDecision(page, 'Deny');
  // The comment is still empty, so the dialog must refuse both clicks, stay open and move the
  // focus to the field.
  await form.getByRole('button', { name: 'Deny' }).dblclick({ delay: 120 });
  const comments = form.getByRole('textbox', { name: 'Comments' });
  await expect(comments).toBeFocused();
  await expect(form.getByText('Comments are required.')).toBeVisible();

  await page.keyboard.type('No licence yet');
  // This point lies outside the dialog, which must ignore the click.
  await page.mouse.click(2, 400);
  // The same name occurs twice, so the list must not treat the name as the identity of a file.
  for (const name of ['a.txt', 'b.txt', 'a.txt']) {
    await form
      .locator('input[type=file]')
      .setInputFiles({ name, mimeType: 'text/plain', buffer: Buffer.from(name) });
  }
  await form.getByRole('button', { name: 'Remove b.txt' }).press('Enter');
  await expect(form.locator('.file')).toHaveText(['a.txt', 'a.txt']);
  // The pressed button disappears together with its file. The focus moves to the file that takes
  // its place, here the second a.txt, instead of getting lost.
  await expect(form.getByRole('button', { name: 'Remove a.txt' }).last()).toBeFocused();
  await expect(comments).toHaveValue('No licence yet');

  await page.keyboard.press('Escape');
  await expect(form).toHaveCount(0);
});

/** Opens a page from the main menu, so that going back leads to the menu. */
async function openEntry(page: Page, name: string) {
  await page.goto('/mainmenu');
  await page.getByRole('main').getByRole('button', { name }).click();
  // Waits for the new address, so that callers can rely on it and on the menu's entry before it.
  await expect(page).not.toHaveURL('/mainmenu');
}

test("the browser's Back button closes the open dialogs one by one, then leaves the page", async ({
  page,
}) => {
  await openEntry(page, 'Pending Requests');
  // Dialogs that were closed in other ways leave no entries in the browser's history.
  const filter = page.locator('app-approver-filter-modal');
  await page.getByRole('button', { name: 'Filter' }).click();
  await filter.getByRole('button', { name: 'Cancel' }).click();
  await expect(filter).toHaveCount(0);
  const actions = page.getByRole('button', { name: /^Actions for.*VPN Access/ });
  const sheet = page.locator('ion-action-sheet');
  await actions.press('Enter');
  await expect(sheet.getByRole('button', { name: 'Deny', exact: true })).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(sheet).toHaveCount(0);

  await actions.press('Enter');
  await sheet.getByRole('button', { name: 'Deny', exact: true }).click();
  const form = page.locator('app-approver-action-modal');
  // Three layers now lie above the menu: the message, the dialog and the inbox. Each step back may
  // remove only the topmost one, and the typed comment must survive the first step.
  await failOn(form, 'Deny');
  await page.goBack();
  await expect(page.getByText(UNREADABLE)).toHaveCount(0);
  await expect(form.getByRole('textbox', { name: 'Comments' })).toHaveValue('See the file');
  await page.goBack();
  await expect(form).toHaveCount(0);
  await expect(page).toHaveURL('/approver/requests');

  await page.getByRole('button', { name: 'Filter' }).click();
  await expect(filter).toBeVisible();
  // The reload removes the dialog, but an entry for it could remain in the history. A single step
  // back must still reach the menu.
  await page.reload();
  await expect(actions).toBeVisible();
  await page.goBack();
  await expect(page).toHaveURL('/mainmenu');
  await page.goForward();
  await expect(page).toHaveURL('/approver/requests');
});

for (const [layer, entry, opener] of [
  ['a panel', 'My Apps', 'Tags'],
  ['an option list', 'Create Group', /^Group Type:/],
] as const) {
  test(`the browser's Back button closes ${layer} and stays on the page`, async ({ page }) => {
    await openEntry(page, entry);
    // This reads the address at once, without waiting, and is correct only because openEntry() has
    // waited for the page.
    const address = page.url();
    await page.getByRole('button', { name: opener }).click();
    const frame = page.locator('app-dialog-frame');
    await expect(frame).toBeVisible();
    await page.goBack();
    await expect(frame).toHaveCount(0);
    await expect(page).toHaveURL(address);
    // Going back once more must leave the page, which shows that the closed layer used up no other
    // entry.
    await page.goBack();
    await expect(page).toHaveURL('/mainmenu');
  });
}

test(
  'the page is available to screen readers again after two dialogs close at once',
  { tag: '@once' },
  async ({ page }) => {
    const form = await openDecision(page, 'Deny');
    await failOn(form, 'Deny');
    // All the modals are told to close without waiting in between, because closing them one after
    // another would be a different case.
    await page
      .locator('ion-modal')
      .evaluateAll((all: (HTMLElement & { dismiss(): Promise<boolean> })[]) =>
        Promise.all(all.map((each) => each.dismiss())),
      );
    // A search by role skips content that is hidden from screen readers, so the heading is found
    // only if the page is no longer marked as hidden.
    await expect(page.getByRole('heading', { name: 'Pending Requests' })).toBeAttached();
  },
);

test("a dialog's title and buttons don't overlap on a phone with the largest text size", async ({
  page,
}) => {
  await page.setViewportSize({ width: 390, height: 800 });
  // The setting must be stored before the page's scripts run. The class checked below shows that
  // it took effect before anything is measured.
  await page.addInitScript(() => localStorage.setItem('textSize', '150'));
  const form = await openDecision(page, 'Approve');
  await expect(page.locator('body')).toHaveClass(/enlarged-150/);
  // Relies on the order of the elements in the title bar: the cancel button, the title, the action
  // button.
  const [cancel, title, approve] = await Promise.all(
    (await form.locator('.title-bar > *').all()).map(boxOf),
  );
  expect(cancel.x + cancel.width).toBeLessThan(approve.x);
  expect(approve.x + approve.width).toBeLessThanOrEqual(390);
  // The title must be below the buttons, with one pixel of tolerance for rounding. If a button
  // starts at 10 and is 40 high, the title may start at 49.
  expect(title.y).toBeGreaterThanOrEqual(approve.y + approve.height - 1);
});

test('on a wide screen, an action sheet opens next to its button', async ({ page }) => {
  await page.setViewportSize({ width: 1280, height: 800 });
  await page.goto('/approver/requests');
  await expect(page.getByText('VPN Access').first()).toBeVisible();
  for (const name of ['Sort', 'Export']) {
    const button = page.getByRole('button', { name, exact: true });
    const at = await boxOf(button);
    await button.click();
    const sheet = page.locator('.action-sheet-container');
    // Waits until the whole sheet is in view, because its box is measured next.
    await expect(sheet).toBeInViewport({ ratio: 1 });
    const { x, y, width, height } = await boxOf(sheet);
    // Covers a sheet below or above the button, since the difference for the wrong side is
    // negative. With a button at 100 that is 40 high, and a sheet at 144 that is 200 high, the
    // values are 4 and -244, so the gap is 4.
    expect(Math.max(y - at.y - at.height, at.y - y - height)).toBeCloseTo(4, 0);
    // The sheet must span the full width of the button, with one pixel of tolerance on each side.
    expect(x <= at.x + 1 && at.x + at.width <= x + width + 1).toBe(true);
    await sheet.getByRole('button', { name: 'Cancel' }).click();
    await expect(sheet).toHaveCount(0);
    await expect(button).toBeFocused();
  }
});

test("toasts are stacked above one another and above the page's footer", async ({
  page,
  request,
}) => {
  await page.goto('/approver/requests');
  const toast = (text: string) =>
    page.locator('ion-toast', { hasText: text }).locator('.toast-wrapper');
  for (const title of ['First report', 'Second report']) {
    const data = {
      notificationType: 'report',
      data: JSON.stringify({ id: 4102, fileName: 'a.csv' }),
    };
    await request.post('/__standin/push', {
      data: { userId: 'nora.park', message: { notification: { title, body: '' }, data } },
    });
    // Notifications that arrive at the same time have no fixed order.
    await expect(toast(title)).toBeVisible();
  }
  // Measures from the lower edge of one box to the upper edge of the other. The result is negative
  // if they overlap.
  const gap = async (upper: Locator, lower: Locator) => {
    const { y, height } = await boxOf(upper);
    return (await boxOf(lower)).y - y - height;
  };
  // The later toast is above the earlier one. A precision of -1 allows a difference of less than
  // 5, so a gap between 3 and 13 passes. Polling waits for the toasts to reach their places.
  await expect.poll(() => gap(toast('Second report'), toast('First report'))).toBeCloseTo(8, -1);
  await expect
    .poll(() => gap(toast('First report'), page.locator('ion-footer')))
    .toBeCloseTo(10, -1);
});
