/*
 * Selects several requests on the bulk-decision page, decides them together, and checks what the
 * server received and what remains selected. A decision button opens a form, `confirm` fills and
 * submits it, and `answerDialog` deals with the message that follows, so these steps have to keep
 * this order. A forced response has to be registered before the press that sends the request. The
 * count in the heading shows the outcome: decided requests leave the selection, and refused ones
 * stay in it.
 */
import type { Page } from '@playwright/test';
import { expect, test } from '../../fixture';

/**
 * Without `selectedView`, the application leads back to the inbox, as the test about reloading
 * checks.
 */
const EDIT = '/approver/requests/edit?viewType=List&selectedView=Requestor';
/**
 * Searches within the bulk-decision page, because the inbox has buttons and rows with the same
 * names and can still be in the document.
 */
const bulk = (page: Page) => page.locator('app-approver-edit');
/**
 * The button that selects a row. Its `aria-pressed` attribute tells whether the row is selected.
 */
const tick = (page: Page, text: string) =>
  bulk(page).locator('ion-item', { hasText: text }).locator('button.open');
const title = (page: Page) => bulk(page).getByRole('heading', { level: 1 });

/**
 * Expects the form to be open already, and returns right after the click. An empty `comment`
 * clears the field, which serves to test that a comment is required.
 */
async function confirm(page: Page, action: string, comment = 'All alike') {
  const form = page.locator('app-approver-action-modal');
  await form.getByRole('textbox', { name: 'Comments' }).fill(comment);
  await form.getByRole('button', { name: action, exact: true }).click();
}

test('forty requests are decided with one comment and one server request', async ({
  page,
  forceResponse,
  sentRequests,
  signIn,
  answerDialog,
}) => {
  await signIn('otto.quinn');
  await page.goto('/approver/requests');
  await expect(page.getByRole('status', { name: '40 requests' })).toBeVisible();
  await page.getByRole('button', { name: 'Edit', exact: true }).click();
  await expect(title(page)).toHaveText('0 Selected');
  await expect(bulk(page).getByRole('button', { name: 'Approve' })).toBeHidden();

  const scroller = bulk(page).locator('.inner-scroll');
  // Each attempt scrolls to the current end, which makes the list load more, until the row "Radar
  // Feed" is there. The short timeout lets the next scroll follow soon.
  await expect(async () => {
    await scroller.evaluate((element) => element.scrollBy(0, element.scrollHeight));
    await expect(tick(page, 'Radar Feed')).toBeVisible({ timeout: 200 });
  }).toPass();
  await bulk(page).getByRole('button', { name: 'Select All' }).click();
  await expect(title(page)).toHaveText('40 Selected');
  const pages = (await sentRequests<{ pageNumber: number }>('/approver/requests', 'POST')).map(
    ({ body }) => body.pageNumber,
  );
  // The first page was loaded for the inbox. The bulk-decision page has to take it over instead of
  // requesting it again.
  expect(pages.filter((number) => number === 1)).toHaveLength(1);

  await bulk(page).getByRole('button', { name: 'Approve' }).click();
  await confirm(page, 'Approve');
  await answerDialog('Successful only for some requests.');
  // The numbers 1001 to 1040, in the order of the list.
  const requestIds = Array.from({ length: 40 }, (_, at) => 1001 + at);
  // An array has to match in length too, so this also proves that a single request carried the
  // whole decision.
  expect(await sentRequests('requestdecision')).toMatchObject([
    { body: { requestIds, decision: 'approve', comment: 'All alike' } },
  ]);
  // 37 of the 40 requests were decided. The three refused ones stay selected, and the next
  // decision applies to them alone.
  await expect(title(page)).toHaveText('3 Selected');

  // Queued requests disappear from the inbox, even though the server still lists them.
  await forceResponse({ path: 'multi-requestdecision', body: { ticketId: 7 } });
  await bulk(page).getByRole('button', { name: 'Approve' }).click();
  await confirm(page, 'Approve');
  await answerDialog(/^Approve: 3 requests.*Your request decisions were queued\./);
  await expect(page.getByText('you do not have any pending requests').first()).toBeVisible();
  await expect(page).toHaveURL('/approver/requests');
});

test(
  'after a reload, a comment is still required, and refused requests stay selected',
  { tag: '@once' },
  async ({ page, forceResponse, signIn, answerDialog }) => {
    await signIn('olga.park');
    await page.goto('/approver/requests/edit?viewType=List');
    await expect(page).toHaveURL('/approver/requests');
    await page.goto(EDIT);
    await tick(page, 'VPN Access').click();
    await tick(page, 'Lock Keeper Console').click();
    const deny = bulk(page).getByRole('button', { name: 'Deny' });

    // Registered before the attempt without a comment. That attempt must not reach the server, so
    // the failure is still waiting for the second one, which then shows "Something went wrong."
    await forceResponse({ path: 'multi-requestdecision', status: 500 });
    await deny.click();
    await confirm(page, 'Deny', '');
    await expect(page.getByText('Comments are required.')).toBeVisible();
    await confirm(page, 'Deny');
    await answerDialog('Something went wrong.');
    await expect(title(page)).toHaveText('2 Selected');

    // The first round decides one of the two requests, so it succeeds in part. The second round
    // sends just the refused one, so nothing succeeds and the message differs. The count is 1
    // after both.
    for (const text of ['Successful only for some requests.', 'Failed! Verify your permissions']) {
      await deny.click();
      await confirm(page, 'Deny');
      await answerDialog(text);
      await expect(title(page)).toHaveText('1 Selected');
    }
    await expect(tick(page, 'Lock Keeper Console')).toHaveAttribute('aria-pressed', 'true');
    await expect(tick(page, 'VPN Access')).toHaveCount(0);
  },
);

test(
  'a search that has just been typed also filters the bulk-decision page',
  { tag: '@once' },
  async ({ page, signIn }) => {
    await signIn('olga.park');
    await page.goto('/approver/requests');
    // The unfiltered list has to be there before the search is typed. "Edit" then follows at once,
    // without waiting for the filtered rows, because that is the moment under test.
    await page.getByText('VPN Access').first().waitFor();
    await page.getByRole('searchbox').fill('vpn');
    await page.getByRole('button', { name: 'Edit', exact: true }).click();
    await bulk(page).getByRole('button', { name: 'Select All' }).click();
    await expect(title(page)).toHaveText('1 Selected');
    // Both the selection and the search have to survive a reload.
    await page.reload();
    await expect(tick(page, 'VPN Access')).toHaveAttribute('aria-pressed', 'true');
    await expect(tick(page, 'Lock Keeper Console')).toHaveCount(0);
  },
);

test(
  'reminding approvers leaves the requests in the inbox',
  { tag: '@once' },
  async ({ page, sentRequests, signIn, answerDialog }) => {
    await signIn('paul.quinn');
    await page.goto('/approver/requests');
    await page.getByRole('button', { name: 'Admin' }).click();
    await page.getByRole('button', { name: 'Edit', exact: true }).click();
    await tick(page, 'VPN Access').click();
    // After the reload, the page must still send the decision as an administrator.
    await page.reload();
    await bulk(page).getByRole('button', { name: 'More' }).click();
    await page.getByRole('button', { name: 'Remind' }).click();
    await confirm(page, 'Remind');
    await answerDialog('Your request decisions were queued.');
    await expect(page).toHaveURL('/approver/requests');
    // Unlike a queued approval, a queued reminder must not remove the request from the list.
    await expect(page.locator('app-approver-list').getByText('VPN Access')).toBeVisible();
    expect(await sentRequests('requestdecision')).toMatchObject([
      { body: { decision: 'remind', adminMode: true } },
    ]);
  },
);
