/*
 * Completes, refuses and cancels items of the work queue, and compares what the user sees with the
 * request bodies that were sent. Each test begins on the list, signed in by the shared setup, and
 * opens an item either through its row menu or on its own page. Both ways end in the same
 * confirmation form and then a result dialog. Delayed or held responses create the moments in
 * which a user acts before the page is ready or leaves before it has finished.
 */
import type { Page } from '@playwright/test';
import { expect, holdRequest, test } from '../../fixture';

const row = (page: Page, text: string) =>
  page.locator('app-grantor-list app-row-actions', { hasText: text });
const item = (page: Page) => page.locator('app-grantor-detail');
/**
 * The `s` flag lets `.*` cross line breaks between the dialog's title and its text.
 */
const SUCCESS = /^Done.*Your request was successfully executed\./s;

/**
 * Presses the form's button and waits until the form has closed. With the default empty text, the
 * first check only waits for the form to appear. It doesn't suit an attempt that the form itself
 * refuses, since the form then stays open.
 */
async function confirm(page: Page, action: string, expectedText = '') {
  const form = page.locator('app-confirm-action-modal');
  await expect(form).toContainText(expectedText);
  await form.getByRole('button', { name: action, exact: true }).click();
  await expect(form).toHaveCount(0);
}

test.beforeEach(async ({ page, signIn }) => {
  await signIn('olga.park');
  await page.goto('/grantor/list');
});

test('an item that needs no input is completed in two steps, even on a slow server', async ({
  page,
  forceResponse,
  sentRequests,
  answerDialog,
}) => {
  // Holds the item's options back for 1.5 seconds. The steps below don't wait for them explicitly.
  await forceResponse({ path: '/grantor-request/options', delayMs: 1500 });
  await row(page, 'Gate Key')
    .getByRole('button', { name: /^Actions for/ })
    .press('Enter');
  // `last()` picks the final match in the document, as another button may also be named exactly
  // Done.
  await page.getByRole('button', { name: 'Done', exact: true }).last().click();
  await confirm(page, 'Done');
  await answerDialog(SUCCESS);
  // The other row comes first on purpose: on a list that is still empty, the check for a missing
  // row would pass at once.
  await expect(row(page, 'Locker')).toBeVisible();
  await expect(row(page, 'Gate Key')).toHaveCount(0);

  const [{ body }] = await sentRequests('/grantor-request/requestdecision');
  expect(body).toMatchObject({ requestId: 605, PrivilegeId: 916, decision: 'done' });
  // Going back doesn't return to a completed item.
  await page.goBack();
  await expect(page).toHaveURL(/grantor\/list\?refresh=false$/);
  await expect(row(page, 'Locker')).toBeVisible();
});

test('an account can be completed only with its password', async ({
  page,
  sentRequests,
  answerDialog,
}) => {
  await row(page, 'Ledger Login').locator('button.open').click();
  const password = item(page).getByRole('textbox', { name: 'Password' });
  await expect(item(page).getByRole('textbox', { name: 'User Id' })).toHaveValue('hivy01');
  await item(page).getByRole('button', { name: 'Done' }).click();
  await confirm(page, 'Done');
  // The form was confirmed without a password, so the refusal comes afterwards as a dialog.
  await answerDialog('Please add password.');
  await expect(password).toBeFocused();
  // Types into whatever has the focus, which works only because the refusal moved it to the
  // password field.
  await page.keyboard.type('Anchor 9');
  await item(page).getByRole('button', { name: 'Done' }).click();
  await confirm(page, 'Done', 'User ID: hivy01, with the password that you typed');
  await answerDialog(SUCCESS);
  // The other item of the same request is still listed.
  await expect(row(page, 'Locker')).toBeVisible();
  await expect(row(page, 'Ledger Login')).toHaveCount(0);
  const decisions = await sentRequests('/grantor-request/requestdecision');
  // The list must have exactly one entry, so the refused first attempt sent no decision.
  expect(decisions.map(({ body }) => body)).toMatchObject([
    { requestId: 601, PrivilegeId: 912, VirtualUserId: 'hivy01', VirtualPassword: 'Anchor 9' },
  ]);
});

test(
  'a typed password is required again after a reload, even if one was proposed',
  { tag: '@once' },
  async ({ page, forceResponse, sentRequests, answerDialog }) => {
    // The options say that no password is required, yet the test expects one to be demanded after
    // the reload.
    const options = { isNormal: false, isVirtual: true, isAsset: false, passwordIsRequired: false };
    await forceResponse({ path: '/grantor-request/options', body: options, times: 0 });
    const account = { userID: 'hivy01', password: 'Proposed-1' };
    await forceResponse({ path: '/normal-or-virtual-data', body: account, times: 0 });
    // Locators search only when they are used, so they can be created before the item is open.
    const [userId, password] = ['User Id', 'Password'].map((name) =>
      item(page).getByRole('textbox', { name }),
    );
    await row(page, 'Ledger Login').locator('button.open').click();
    await expect(password).toHaveValue('Proposed-1');
    await userId.fill('hugo.ivy');
    await password.fill('Anchor 9');
    await page.reload();
    // The reload keeps the edited user ID but not the password: the field holds neither the typed
    // nor the proposed one.
    await expect(userId).toHaveValue('hugo.ivy');
    await expect(password).toHaveValue('');
    await item(page).getByRole('button', { name: 'Done' }).click();
    await confirm(page, 'Done');
    await answerDialog('Please add password.');
    await password.fill('Anchor 10');
    await item(page).getByRole('button', { name: 'Done' }).click();
    await confirm(page, 'Done');
    await answerDialog(SUCCESS);
    expect(await sentRequests('/requestdecision')).toMatchObject([
      { body: { VirtualUserId: 'hugo.ivy', VirtualPassword: 'Anchor 10' } },
    ]);
  },
);

test(
  'an item leaves the queue if the user goes back while it is being completed',
  { tag: '@once' },
  async ({ page, forceResponse, answerDialog }) => {
    await row(page, 'Gate Key').locator('button.open').click();
    await item(page).getByRole('button', { name: 'Done' }).click();
    // Three seconds leave time to go back and find the item still listed before the answer arrives
    // and removes it.
    await forceResponse({ path: '/requestdecision', delayMs: 3000 });
    await confirm(page, 'Done');
    await page.goBack();
    await expect(row(page, 'Gate Key')).toBeVisible();
    // The user is no longer on the item's page, so the dialog has to name the item.
    await answerDialog(/^Done.*Gate Key/);
    await expect(row(page, 'Gate Key')).toHaveCount(0);
    await expect(row(page, 'Locker')).toBeVisible();
  },
);

/**
 * Confirms an item before the page has loaded its requirements. The loading overlay still blocks
 * the page's own buttons.
 */
async function confirmAtOnce(page: Page, text: string) {
  // `press` focuses the button and sends the key without using the pointer.
  await row(page, text)
    .getByRole('button', { name: /^Actions for/ })
    .press('Enter');
  await page.getByRole('button', { name: 'Done', exact: true }).last().click();
  await page.getByRole('textbox', { name: 'Comments' }).fill('From the cellar');
  await confirm(page, 'Done');
}

test(
  'an item confirmed before the user goes back is completed, or the reason is shown',
  { tag: '@once' },
  async ({ page, forceResponse, sentRequests, answerDialog }) => {
    // The first item needs no input and completes after the user has left. The second lacks its
    // password, which becomes known only when the options arrive, so the dialog must name the item
    // and give the reason.
    for (const [text, outcome] of [
      ['Gate Key', /^Done.*Gate Key/],
      [
        'Ledger Login',
        /Grant- Ledger Login, For: .+\s*Your decision wasn't sent. Please add password./,
      ],
    ] as const) {
      // Four seconds keep the options pending while the item is confirmed and the user goes back.
      await forceResponse({ path: '/grantor-request/options', delayMs: 4000 });
      await confirmAtOnce(page, text);
      await page.goBack();
      await expect(row(page, 'Locker')).toBeVisible();
      await answerDialog(outcome);
    }
    await expect(row(page, 'Gate Key')).toHaveCount(0);
    await expect(row(page, 'Ledger Login')).toBeVisible();
    const decisions = await sentRequests('/requestdecision');
    // Only the decision for 605 was sent. The item without a password stays in the queue and
    // causes no request.
    expect(decisions).toMatchObject([{ body: { requestId: 605, comment: 'From the cellar' } }]);
  },
);

test(
  "the comment field doesn't move when the notes field appears below it",
  { tag: '@once' },
  async ({ page }) => {
    // Not awaited here, because the request starts only when the form opens. Awaiting it later
    // yields the held request, which is then let through.
    const options = holdRequest(page, /grantor-request\/options/);
    await row(page, 'Locker')
      .getByRole('button', { name: /^Actions for/ })
      .press('Enter');
    await page.getByRole('button', { name: 'Done', exact: true }).last().click();
    const comment = page.getByRole('textbox', { name: 'Comments' });
    // Playwright clicks an element only once it has stopped moving, so the position measured next
    // isn't taken during an animation.
    await comment.click();
    const place = await comment.boundingBox();
    await (await options).continue();
    await page.getByRole('textbox', { name: 'Notes' }).waitFor();
    // The box includes width and height, so a change in size fails as well.
    expect(await comment.boundingBox()).toEqual(place);
  },
);

test(
  'a comment for colleagues is never sent as the required notes',
  { tag: '@once' },
  async ({ page, forceResponse, sentRequests, answerDialog }) => {
    await forceResponse({ path: '/grantor-request/options', delayMs: 4000 });
    await confirmAtOnce(page, 'Locker');
    // The comment was typed before the need for notes was known. It must not fill that gap.
    await answerDialog('Please add notes.');
    await page.getByRole('textbox', { name: 'Notes' }).fill('Number 12, second floor');
    await confirm(page, 'Done');
    await answerDialog(SUCCESS);
    // Both texts arrive under their own keys, in a single decision.
    expect(await sentRequests('/requestdecision')).toMatchObject([
      { body: { comment: 'From the cellar', Notes: 'Number 12, second floor' } },
    ]);
  },
);

test(
  "an administrator flags and cancels a recipient's item, also after a reload",
  { tag: '@once' },
  async ({ page, forceResponse, sentRequests, signIn, answerDialog }) => {
    // Replaces the user from the shared setup, so the list has to be opened again.
    await signIn('paul.quinn');
    await page.goto('/grantor/list');
    const asset = { make: 'Deck 7', serialNumber: 'NW-7-20391', allowUpdateOfSerialNumber: true };
    await forceResponse({ path: '/asset-tracking-data', body: asset, times: 0 });
    await row(page, 'Radio').locator('button.open').click();
    await expect(item(page)).toContainText('NW-7-20391');
    // The decision on a recipient's item never includes values from such fields.
    await expect(item(page).getByRole('textbox')).toHaveCount(0);
    // Removes the settings from the detail kept in session storage. That storage survives a
    // reload, so the page starts again from a detail without them and must still offer the actions
    // below.
    await page.evaluate(() => {
      const detail = JSON.parse(sessionStorage['approverDetail'] as string) as {
        approverSettings?: object;
      };
      delete detail.approverSettings;
      sessionStorage.setItem('approverDetail', JSON.stringify(detail));
    });
    await page.reload();

    const choose = async (text: string) => {
      await item(page).getByRole('button', { name: 'More' }).click();
      await page.getByRole('button', { name: text, exact: true }).click();
      // Waits for the sheet to close, so that it can't cover the page when the next action is
      // chosen.
      await expect(page.locator('ion-action-sheet')).toHaveCount(0);
    };
    await choose('Flag');
    // Polls because no dialog announces that the flag request has gone out.
    await expect.poll(async () => (await sentRequests('/request-status/flag/603')).length).toBe(1);
    await choose('Cancel Request');
    const form = page.locator('app-confirm-action-modal');
    // Clicked directly, since `confirm` would wait for the form to close, while here it must stay
    // open and ask for a comment.
    await form.getByRole('button', { name: 'Cancel Request' }).click();
    await expect(form.getByText('Comments are required.')).toBeVisible();
    await form.getByRole('textbox', { name: 'Comments' }).fill('Lost at sea');
    await confirm(page, 'Cancel Request');
    await answerDialog(/^Canceled/);
    await expect(row(page, 'Tablet')).toBeVisible();
    await expect(row(page, 'Radio')).toHaveCount(0);
    const [mark] = await sentRequests('/request-status/flag/603');
    const [decision] = await sentRequests('/recipient-request/requestdecision');
    expect(mark.body).toMatchObject({ privilegeId: 914, vondRequestType: 'recipientitems' });
    // Unlike the decisions on the grantor path, this one must leave the key out.
    expect(decision.body).not.toHaveProperty('PrivilegeId');
  },
);
