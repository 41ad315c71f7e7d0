/*
 * Exercises the v2 assignments list, from a single decision with an attached file to bulk
 * decisions, refusals, and leaving a page while something is pending. The same row element appears
 * in the list and on the bulk-decision page, so the row helper takes the surrounding page as a
 * parameter. One confirmation form serves every decision. Counts carry through each test: a
 * decision that succeeds lowers the number of rows, a refused one doesn't.
 */
import type { Page } from '@playwright/test';
import { expect, test } from '../../fixture';

const rows = (page: Page, of = 'app-ag-list') => page.locator(`${of} ion-list app-ag-list-item`);
const confirmation = (page: Page) => page.locator('app-confirm-action-modal');

/** Chooses an action for a row by keyboard. */
async function choose(page: Page, text: string, action: string) {
  const row = page.locator('app-row-actions', { hasText: text });
  await row.getByRole('button', { name: /^Actions for/ }).press('Enter');
  // Looks inside the action sheet, because the page can have buttons with the same name.
  await page.locator('ion-action-sheet').getByRole('button', { name: action, exact: true }).click();
}

test('an assignment is decided with a comment and a file, then several at once', async ({
  page,
  sentRequests,
  signIn,
  answerDialog,
}) => {
  await signIn('olga.park');
  await page.goto('/ag/v2/assignments');
  await expect(page.getByRole('status', { name: '11 requests' })).toBeVisible();

  await choose(page, 'Gate Control', 'Revoke');
  // A locator is resolved at each use, so this one also finds the new form that the bulk decision
  // opens later.
  const form = confirmation(page);
  await form.getByRole('textbox', { name: 'Comments' }).fill('Left the gates');
  // The file chooser opens during the click, so waiting for it has to begin earlier.
  const chooser = page.waitForEvent('filechooser');
  await form.getByRole('button', { name: 'Attach a file' }).click();
  const letter = { name: 'letter.txt', mimeType: 'text/plain', buffer: Buffer.from('Bye') };
  await (await chooser).setFiles(letter);
  await form.getByRole('button', { name: 'Revoke', exact: true }).click();
  await answerDialog('Your request was successfully executed.');
  await expect(page.getByRole('status', { name: '10 requests' })).toBeVisible();
  // The file travels inside the JSON as a data URL. "Bye" becomes Qnll in base64, so the expected
  // value is data:text/plain;base64,Qnll.
  expect(await sentRequests('/604/requestdecision')).toMatchObject([
    {
      query: { cc: 'true' },
      body: {
        ...{ decision: 'revoke', comment: 'Left the gates', isAuditorAssignment: true },
        evidences: [
          { fileName: 'letter.txt', base64Data: `data:text/plain;base64,${btoa('Bye')}` },
        ],
      },
    },
  ]);

  await page.getByRole('button', { name: 'Edit', exact: true }).click();
  await page.getByRole('button', { name: 'Autumn Review', exact: true }).click();
  const many = page.locator('app-ag-edit');
  await many.getByRole('button', { name: 'Access Review- Berth Planner' }).click();
  // The campaign shows 7 rows, but the ticked review disables the audits. "Select All" therefore
  // ends with the three reviews 606, 607 and 608.
  await expect(rows(page, 'app-ag-edit')).toHaveCount(7);
  await expect(many.getByRole('button', { name: 'Access Audit- Wind Alerts' })).toBeDisabled();
  await many.getByRole('button', { name: 'Select All' }).click();
  await many.getByRole('button', { name: 'Accept' }).click();
  await form.getByRole('button', { name: 'Accept', exact: true }).click();
  await answerDialog('Your request decisions were queued.');
  expect(await sentRequests('/multi-requestdecision')).toMatchObject([
    { body: { requestIds: [606, 607, 608], decision: 'accept', isAuditorAssignment: false } },
  ]);

  // The server still lists the assignments that it has queued.
  await expect(rows(page)).toHaveCount(7);
  // 10 assignments minus the 3 queued ones. The status must agree with the rows and not with what
  // the server still returns.
  await expect(page.getByRole('status', { name: '7 requests' })).toBeVisible();
});

test(
  "a refused assignment stays in the list, and a user who can't see the owner can still decide",
  { tag: '@once' },
  async ({ page, forceResponse, signIn, answerDialog }) => {
    await signIn('rita.shaw');
    await page.goto('/ag/v2/assignments');
    await choose(page, 'VPN Access', 'More');
    const sheet = page.locator('ion-action-sheet');
    // An array here fixes the number of buttons and their order as well as their texts.
    await expect(sheet.getByRole('button')).toHaveText(['Reassign', 'Allow Exception', 'Cancel']);
    await sheet.getByRole('button', { name: 'Cancel' }).click();

    // Three responses are tried for the same row. Status 500 gives an error dialog, while a
    // refusal in the body and status 403 must both still open the actions.
    await forceResponse({ path: '/role-privilege-data', status: 500 });
    await choose(page, 'Bank Login', 'More');
    await answerDialog('Something went wrong.');
    const refusal = { responseCode: -5, message: 'No.' };
    await forceResponse({ path: '/role-privilege-data', body: refusal });
    await choose(page, 'Bank Login', 'More');
    await sheet.getByRole('button', { name: 'Cancel' }).click();
    // The old sheet has to be gone, or the next steps could find its buttons instead of those of
    // the new one.
    await expect(sheet).toHaveCount(0);
    await forceResponse({ path: '/role-privilege-data', status: 403 });
    await choose(page, 'Bank Login', 'More');
    await sheet.getByRole('button', { name: 'Allow Exception' }).click();
    // The form spells the action with a small "e", unlike the sheet. An exact name is
    // case-sensitive, so the two texts aren't interchangeable.
    await confirmation(page).getByRole('button', { name: 'Allow exception', exact: true }).click();
    await answerDialog('Already decided.');
    await expect(rows(page).filter({ hasText: 'Bank Login' })).toBeVisible();
  },
);

test(
  'the bulk-decision page keeps its campaign and search after leaving and a reload',
  { tag: '@once' },
  async ({ page, signIn }) => {
    await signIn('olga.park');
    await page.goto('/ag/v2/assignments');
    // Typing has to wait for the rows, but nothing waits for the search result afterwards. "Edit"
    // must take over the text even so.
    await rows(page).first().waitFor();
    // An experienced user continues before the search has started.
    await page.getByRole('searchbox').fill('crew');
    await page.getByRole('button', { name: 'Edit', exact: true }).click();
    await page.getByRole('button', { name: 'Crew Review', exact: true }).click();
    const many = page.locator('app-ag-edit');
    await expect(many.getByRole('heading', { name: 'Crew Review', exact: true })).toBeVisible();
    await expect(many.getByText('"crew"')).toBeVisible();
    await rows(page, 'app-ag-edit').first().getByRole('button').click();
    const title = many.getByRole('heading', { level: 1 });

    await page.getByText('My Apps', { exact: true }).first().click();
    await expect(page).toHaveURL(/sso/);
    // Makes sure that the old page has gone, so the checks after going back can't pass on what was
    // still on the screen.
    await expect(title).toBeHidden();
    await page.goBack();
    await expect(rows(page, 'app-ag-edit')).toHaveCount(3);
    // The selection made before leaving is restored together with the 3 rows that match the
    // search.
    await expect(title).toHaveText('1 Selected');
    await page.reload();
    await expect(many.getByRole('heading', { name: 'Crew Review', exact: true })).toBeVisible();
    await expect(many.getByText('"crew"')).toBeVisible();
    await expect(rows(page, 'app-ag-edit')).toHaveCount(3);
    // The reload dropped everything held in memory, so the list must get its search text back from
    // somewhere that outlives it.
    await page.goBack();
    await expect(page.getByRole('status', { name: '3 requests' })).toBeVisible();
    await expect(page.getByRole('searchbox')).toHaveValue('crew');
  },
);

test(
  'assignments leave the list if the user goes back while their decisions are being sent',
  { tag: '@once' },
  async ({ page, forceResponse, signIn, answerDialog }) => {
    await signIn('olga.park');
    await page.goto('/ag/v2/assignments');
    await page.getByRole('button', { name: 'Access Audit- Wind Alerts,' }).click();
    await forceResponse({ path: '/605/requestdecision', delayMs: 3000 });
    await page.locator('app-ag-detail').getByRole('button', { name: 'Approve' }).click();
    await confirmation(page).getByRole('button', { name: 'Approve', exact: true }).click();
    // Going back while the form is still open wouldn't test a pending decision, so its closing is
    // awaited first.
    await expect(confirmation(page)).toHaveCount(0);
    await page.goBack();
    // The row stays until the server has answered. After the dialog the count goes from 11 to 10,
    // although the details page was left long before.
    await expect(rows(page)).toHaveCount(11);
    await answerDialog('Your request was successfully executed.');
    await expect(rows(page)).toHaveCount(10);

    await page.getByRole('button', { name: 'Edit', exact: true }).click();
    await page.getByRole('button', { name: 'Crew Review', exact: true }).click();
    const many = page.locator('app-ag-edit');
    await many.getByRole('button', { name: 'Select All' }).click();
    // Repeats the check for a bulk decision, this time with 3 assignments: 10 rows until the
    // reply, 7 after it.
    await forceResponse({ path: '/multi-requestdecision', delayMs: 3000 });
    await many.getByRole('button', { name: 'Accept' }).click();
    await confirmation(page).getByRole('button', { name: 'Accept', exact: true }).click();
    await expect(confirmation(page)).toHaveCount(0);
    await page.goBack();
    await expect(rows(page)).toHaveCount(10);
    await answerDialog('Your request decisions were queued.');
    await expect(rows(page)).toHaveCount(7);
  },
);
