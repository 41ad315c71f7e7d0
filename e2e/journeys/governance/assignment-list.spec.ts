/*
 * Drives the v3 assignments list in a browser: decisions on one row, bulk decisions for a
 * campaign, filters, flags, export and leaving the page mid-request. Each test starts signed in as
 * the same auditor, on the list. From there the locator helpers separate the rows of the list, the
 * bulk-decision page and the decision form that both share. Most tests act through the page,
 * answer the resulting dialog, then compare the row count and the recorded requests. Forced
 * responses and delays have to be set up before the click or reload that triggers the request.
 */
import type { Page } from '@playwright/test';
import { expect, test } from '../../fixture';

/**
 * The bulk-decision page uses the same item element, so the list's own tag in the selector keeps
 * its items out of these counts.
 */
const rows = (page: Page) => page.locator('app-assignment-list ion-list app-assignment-list-item');
const many = (page: Page) => page.locator('app-assignment-multi-decision-list');
const form = (page: Page) => page.locator('app-assignment-decision-modal');

/** Chooses an action for an assignment by keyboard. */
async function act(page: Page, title: string, action: string) {
  await page
    .getByRole('button', { name: `Actions for ${title}` })
    .first()
    .press('Enter');
  // The action's name can also belong to a button elsewhere on the page, so the last match in
  // document order is taken.
  await page.getByRole('button', { name: action, exact: true }).last().click();
}

async function filterByCampaign(page: Page, campaign: string) {
  await page.getByRole('button', { name: 'Filter' }).click();
  await page.locator('ion-select', { hasText: 'Campaigns' }).click();
  await page.getByRole('checkbox', { name: campaign }).click();
  const done = page.getByRole('button', { name: 'Done' });
  await done.last().click();
  // Two "Done" buttons exist while the campaign choice lies over the filter. The first click
  // closes the upper one, and waiting for a count of 1 keeps the next click from matching both,
  // which Playwright would reject.
  await expect(done).toHaveCount(1);
  await done.click();
}

test.beforeEach(async ({ page, signIn }) => {
  await signIn('olga.park');
  await page.goto('/ag/v3/assignments');
});

test('an auditor decides one assignment in its row, then several assignments of a campaign', async ({
  page,
  sentRequests,
  answerDialog,
}) => {
  // The assignments that end first are read-only. They don't hide any that can be decided.
  await expect(rows(page)).toHaveCount(6);
  // The status counts 29 assignments while the list shows 6 rows, so the two numbers aren't
  // interchangeable. Later steps count rows.
  await expect(page.getByRole('status', { name: '29 assignments' })).toBeVisible();

  await act(page, 'Access Audit - Ledger Admin', 'Approve');
  await form(page).getByRole('textbox', { name: 'Comments' }).fill('Still keeps the books');
  await form(page).getByRole('button', { name: 'Approve' }).click();
  await answerDialog('Your request was successfully executed.');
  await expect(rows(page)).toHaveCount(5);
  // An array given to toMatchObject must have the same length as the received one, so this also
  // proves that exactly one decision has been sent. Extra properties in the body are allowed.
  expect(await sentRequests('/Decision')).toMatchObject([
    { body: { idAssignment: 801, decisionType: 1, justification: 'Still keeps the books' } },
  ]);

  // No comment is entered this time, so the form must accept an approval without one. The refusal
  // must then leave the count at 5.
  await act(page, 'Access Audit - Ledger Export', 'Approve');
  await form(page).getByRole('button', { name: 'Approve' }).click();
  await answerDialog('This assignment is locked by another auditor.');
  await expect(rows(page)).toHaveCount(5);

  await page.getByRole('button', { name: 'Edit', exact: true }).click();
  await page.getByRole('button', { name: 'Autumn Access', exact: true }).click();
  // Choosing one review decides which kind can be selected with it: the audits become disabled, so
  // "Select All" takes 2 of the 4 rows, 803 and 804.
  await many(page).getByRole('button', { name: 'Access Review - Ledger Reader' }).click();
  // The auditor's rows keep their places, so that the next click can't hit a row that has just
  // moved there.
  await expect(many(page).locator('app-assignment-list-item')).toHaveCount(4);
  await expect(many(page).getByRole('button', { name: 'Access Audit' }).first()).toBeDisabled();
  await many(page).getByRole('button', { name: 'Select All' }).click();
  await expect(many(page).getByRole('heading', { level: 1 })).toHaveText('2 Selected');
  await many(page).getByRole('button', { name: 'Accept' }).click();
  await form(page).getByRole('button', { name: 'Accept' }).click();
  await answerDialog('Success! Requests decision queued.');
  // The 5 rows lose the 2 queued ones although the dialog speaks of a queue, not of finished
  // decisions.
  await expect(rows(page)).toHaveCount(3);
  expect(await sentRequests('/multi-decision')).toMatchObject([
    { body: { IdAssignments: [803, 804], DecisionType: 4, DecisionMakerType: 0 } },
  ]);
});

test(
  'the search and filter stay after a decision and after "Edit", until the menu opens the list again',
  { tag: '@once' },
  async ({ page, sentRequests, answerDialog }) => {
    // Checks the address, the number of rows and the search text together, because a list that was
    // opened afresh could match one of them by chance.
    const isFiltered = async (count: number) => {
      await expect(page).toHaveURL('/ag/v3/assignments');
      await expect(rows(page)).toHaveCount(count);
      await expect(page.getByRole('searchbox')).toHaveValue('access review');
    };
    await filterByCampaign(page, 'Autumn Access');
    await page.getByRole('searchbox').fill('access review');
    await isFiltered(2);
    await page.getByRole('button', { name: 'Edit', exact: true }).click();
    // The filter has already narrowed the list to one campaign, so "Edit" goes straight to the
    // bulk-decision page. The first test has to choose a campaign at this point.
    await expect(many(page).locator('app-assignment-list-item')).toHaveCount(2);
    await page.getByRole('button', { name: 'Back' }).click();
    await isFiltered(2);

    // Reviewers who press the same spot again must not decide on other assignments.
    for (const left of [1, 0]) {
      // Opens whichever row is first now. The first pass decides 803 and leaves 1 row, the second
      // decides 804 and leaves 0. After each one the user must be back on the filtered list.
      await rows(page).first().locator('button.open').click();
      await page.locator('app-assignment-detail').getByRole('button', { name: 'Accept' }).click();
      await form(page).getByRole('textbox', { name: 'Comments' }).fill('Still needed');
      await form(page).getByRole('button', { name: 'Accept' }).click();
      await answerDialog('successfully executed');
      await isFiltered(left);
    }
    // Two entries in this order show that each pass sent one decision, and for a different
    // assignment.
    expect(await sentRequests('/Decision')).toMatchObject([
      { body: { idAssignment: 803 } },
      { body: { idAssignment: 804 } },
    ]);

    await page.getByRole('button', { name: 'View only' }).click();
    const menu = page.locator('app-side-menu');
    await menu.getByRole('button', { name: 'Review Campaigns', exact: true }).click();
    // Of the 6 rows at the start, 2 were decided above. The other 4 appear only if the campaign
    // filter and the search are both gone.
    await expect(rows(page)).toHaveCount(4);
    await expect(page.getByRole('searchbox')).toHaveValue('');
  },
);

test(
  'the filter stays after "Edit" has finished a campaign',
  { tag: '@once' },
  async ({ page, answerDialog }) => {
    await filterByCampaign(page, 'Autumn Access');
    await page.getByRole('searchbox').fill('access review');
    await expect(rows(page)).toHaveCount(2);
    await page.getByRole('button', { name: 'Edit', exact: true }).click();
    // Ticking one review first settles the kind, so "Select All" leaves the audits of the campaign
    // alone.
    await many(page).getByRole('button', { name: 'Access Review' }).first().click();
    await many(page).getByRole('button', { name: 'Select All' }).click();
    await many(page).getByRole('button', { name: 'Accept' }).click();
    await form(page).getByRole('button', { name: 'Accept' }).click();
    await answerDialog('Success! Requests decision queued.');
    await expect(page.getByRole('searchbox')).toHaveValue('access review');
    await expect(
      page.getByText('You have nothing to decide with these filters applied.'),
    ).toBeVisible();
    // Clearing the search must not clear the campaign filter. Three rows remain, and the same
    // count with the campaign's name as a condition shows that no other campaign has slipped in.
    await page.getByRole('searchbox').fill('');
    await expect(rows(page)).toHaveCount(3);
    await expect(rows(page).filter({ hasText: 'Autumn Access' })).toHaveCount(3);
  },
);

test(
  'a bulk decision reports each result, and keeps the comment only for refused assignments',
  { tag: '@once' },
  async ({ page, forceResponse, sentRequests, answerDialog }) => {
    await page.getByRole('button', { name: 'Edit', exact: true }).click();
    await page.getByRole('button', { name: 'Autumn Access', exact: true }).click();
    // Names match in part, so a short text such as "Ledger Export" finds the full title. Clicking
    // the button again takes the selection back.
    const tick = (name: string) => many(page).getByRole('button', { name });
    // The server refuses this assignment, which is sent first.
    await tick('Access Audit - Ledger Export').click();
    await many(page).getByRole('button', { name: 'Select All' }).click();
    await many(page).getByRole('button', { name: 'Approve' }).click();
    const comments = form(page).getByRole('textbox', { name: 'Comments' });
    // The typing below goes to whatever has the focus, so the form must have focused its comment
    // field first.
    await expect(comments).toBeFocused();
    await page.keyboard.type('All of them');
    await form(page).getByRole('button', { name: 'Approve' }).click();
    // The s flag lets the dots match line breaks, because the message, the reason and the
    // assignment may stand on separate lines of the dialog.
    await answerDialog(/only for some requests.+is locked.+Ledger Export, For: Hugo Ivy/s);
    // The assignment that was ticked by hand, 805, comes before the two that "Select All" added.
    expect(await sentRequests('/multi-decision')).toMatchObject([
      { body: { IdAssignments: [805, 801, 802], Justification: 'All of them' } },
    ]);
    // The campaign had 5 rows. 801 and 802 were approved, so the refused 805 stays beside 803 and
    // 804, and it is still selected for another try.
    await expect(many(page).locator('app-assignment-list-item')).toHaveCount(3);
    await expect(tick('Ledger Export')).toHaveAttribute('aria-pressed', 'true');

    await many(page).getByRole('button', { name: 'Approve' }).click();
    await expect(comments).toHaveValue('All of them');
    await form(page).getByRole('button', { name: 'Cancel' }).click();
    // Unticks the refused audit before a review is ticked, because the two kinds can't be selected
    // together.
    await tick('Ledger Export').click();
    await tick('Ledger Reader').click();
    // Another user has already decided these assignments.
    await forceResponse({ path: '/Assignment', body: { result: [] } });
    // Both responses have to be in place before the form is sent: the decision is refused, and the
    // list that is then loaded no longer contains the assignment. The dialog must tell the user
    // that rather than just report an error.
    await forceResponse({ path: '/multi-decision', body: [{ errorMessage: 'Not yours.' }] });
    await many(page).getByRole('button', { name: 'Accept' }).click();
    // The kept comment belonged to the refused audit, so a different selection starts with an
    // empty field.
    await expect(comments).toHaveValue('');
    await form(page).getByRole('button', { name: 'Accept' }).click();
    await answerDialog(/No longer need your decision.+Ledger Reader/s);
    await expect(many(page).locator('app-assignment-list-item')).toHaveCount(0);
  },
);

test(
  'the bulk-decision page keeps its selection and its rows after a reload',
  { tag: '@once' },
  async ({ page, sentRequests, answerDialog }) => {
    await expect(rows(page)).toHaveCount(6);
    // The space at the end is deliberate. The bulk-decision page must show the search without it,
    // with the closing quotation mark right after the name.
    await page.getByRole('searchbox').fill('Hugo Ivy ');
    await page.getByRole('button', { name: 'Edit', exact: true }).click();
    await page.getByRole('button', { name: 'Autumn Access', exact: true }).click();
    await many(page).getByRole('button', { name: 'Access Review - Ledger Archive' }).click();
    await page.reload();
    await expect(many(page).getByRole('heading', { level: 1 })).toHaveText('1 Selected');
    // The campaign has 5 assignments, so 4 rows prove that the search still applies after the
    // reload. The selection must also still point to 804, which the request below confirms.
    await expect(many(page).locator('app-assignment-list-item')).toHaveCount(4);
    await expect(many(page)).toContainText('Filter: "Hugo Ivy"');
    await many(page).getByRole('button', { name: 'Accept' }).click();
    await form(page).getByRole('button', { name: 'Accept' }).click();
    await answerDialog('Success! Requests decision queued.');
    expect(await sentRequests('/multi-decision')).toMatchObject([
      { body: { IdAssignments: [804] } },
    ]);
  },
);

test('pressing a user\'s name in the "Details" view opens the user, not the assignment', async ({
  page,
}) => {
  await page.getByRole('button', { name: 'Details', exact: true }).click();
  await rows(page).getByRole('button', { name: 'Hugo Ivy', exact: true }).first().click();
  await expect(page.locator('ion-modal')).toContainText('hugo.ivy@harborline.test');
  // An unchanged address shows that the click didn't reach the row behind the name, which would
  // have opened the assignment.
  await expect(page).toHaveURL('/ag/v3/assignments');
});

test(
  'flags change at once, and a refused flag is reverted',
  { tag: '@once' },
  async ({ page, forceResponse, sentRequests, answerDialog }) => {
    const flags = rows(page).getByRole('img', { name: 'Flagged' });
    await act(page, 'Access Review - Ledger Archive', 'Flag');
    await expect(flags).toHaveCount(1);
    // The icon appears without waiting for the server, so the request is polled for instead of
    // being read once.
    await expect.poll(async () => (await sentRequests('FlagHistory')).length).toBe(1);

    for (const [body, text] of [
      [{ message: 'No.' }, 'No.'],
      [{}, 'Something went wrong.'],
    ] as const) {
      // The delay of one second keeps the refusal back long enough to see 2 flags before the count
      // returns to 1. The first body has a message to show, the empty one must lead to the general
      // text.
      await forceResponse({ path: 'FlagHistory', status: 500, body, delayMs: 1000 });
      await act(page, 'Access Review - Dock Gates', 'Flag');
      await expect(flags).toHaveCount(2);
      await answerDialog(text);
      await expect(flags).toHaveCount(1);
    }

    await page.getByRole('button', { name: 'Filter' }).click();
    await page.getByRole('switch', { name: 'Only Flagged' }).click();
    await page.getByRole('button', { name: 'Done' }).click();
    await expect(rows(page)).toHaveCount(1);
    // The row stays until the list is filtered again.
    await act(page, 'Access Review - Ledger Archive', 'Unflag');
    await expect(flags).toHaveCount(0);
    await expect(rows(page)).toHaveCount(1);
    // The remaining row would match "ledger" by its title, so it disappears because it is no
    // longer flagged.
    await page.getByRole('searchbox').fill('ledger');
    await expect(page.getByText('with these filters applied')).toBeVisible();
  },
);

test(
  '"Export" is disabled while the list loads, and the list stays complete if the bulk-decision page can\'t load',
  { tag: '@once' },
  async ({ page, forceResponse, answerDialog }) => {
    await expect(rows(page)).toHaveCount(6);
    await page.getByRole('button', { name: 'Edit', exact: true }).click();
    // Blocks script chunks once the list has loaded, so that just the code fetched for the
    // bulk-decision page fails.
    await page.route('**/chunk-*.js', (route) => route.abort());
    await page.getByRole('button', { name: 'Dock Access' }).click();
    await answerDialog("We couldn't load this.", 'Cancel');
    await expect(rows(page)).toHaveCount(6);
    // The reload below needs these scripts again.
    await page.unroute('**/chunk-*.js');

    await forceResponse({ path: '/Assignment', delayMs: 2000 });
    await page.reload();
    const toExport = page.getByRole('button', { name: 'Export', exact: true });
    // Without the two-second delay the list could finish loading before the disabled state is
    // seen.
    await expect(toExport).toBeDisabled();
    await expect(toExport).toBeEnabled();
  },
);

test(
  'assignments leave the list if the user goes back during a bulk decision, even if the server still lists them',
  { tag: '@once' },
  async ({ page, forceResponse, answerDialog }) => {
    await expect(rows(page)).toHaveCount(6);
    // Starts listening before the reload, otherwise the response could arrive unnoticed. Its body
    // is the list as it was before any decision.
    const answer = page.waitForResponse('**/agsrv/Assignment');
    await page.reload();
    const listed = (await (await answer).json()) as object;
    // The list request is now answered with the old list, which still has the decided assignments.
    // The page itself must leave them out.
    await forceResponse({ path: '/agsrv/Assignment', body: listed, times: 0 });
    await page.getByRole('button', { name: 'Edit', exact: true }).click();
    await page.getByRole('button', { name: 'Autumn Access', exact: true }).click();
    await many(page).getByRole('button', { name: 'Access Review - Ledger Reader' }).click();
    await many(page).getByRole('button', { name: 'Select All' }).click();
    await many(page).getByRole('button', { name: 'Accept' }).click();
    await forceResponse({ path: '/multi-decision', delayMs: 3000 });
    await form(page).getByRole('button', { name: 'Accept' }).click();
    // The closed form shows that the decision is on its way. With the reply held back for three
    // seconds, going back now happens in the middle of it.
    await expect(form(page)).toHaveCount(0);
    await page.goBack();
    // All 6 rows are there while the reply is pending. When it arrives, the list must drop 2 of
    // them although the bulk-decision page is no longer open.
    await expect(rows(page)).toHaveCount(6);
    await answerDialog('Success! Requests decision queued.');
    await expect(rows(page)).toHaveCount(4);
    await page.getByRole('button', { name: 'Home' }).click();
    await expect(page).toHaveURL('/mainmenu');
    // Opening the list once more mustn't bring the 2 rows back from the old response.
    await page.goBack();
    await expect(rows(page)).toHaveCount(4);
  },
);

test(
  'leaving the list while it loads cancels its request',
  { tag: '@once' },
  async ({ page, forceResponse }) => {
    await expect(rows(page)).toHaveCount(6);
    await forceResponse({ path: '/agsrv/Assignment', status: 500, delayMs: 10_000 });
    const asked = page.waitForRequest('**/agsrv/Assignment');
    await page.reload();
    // The request must have left the browser before the page is left, or there would be nothing to
    // cancel.
    await asked;
    // Playwright reports a response with status 500 as finished, not as failed, so this event
    // can't come from the forced status. It needs a request that was broken off.
    const dropped = page.waitForEvent('requestfailed', (request) =>
      request.url().endsWith('/agsrv/Assignment'),
    );
    await page.getByText('My Apps', { exact: true }).first().click();
    await dropped;
  },
);
