/*
 * Drives the detail page of a single approval request in a browser, from opening it in the inbox
 * or from stored state up to the decision and what follows. The helpers at the top form one path:
 * a row is opened, a date may be chosen, a button starts the decision, and a modal confirms it
 * with a comment. The tests then answer the result dialog and compare the screen with the request
 * bodies that were sent. Failing or delayed responses are set up before the step that asks for
 * them, because a later setup would miss the request.
 */
import type { Page } from '@playwright/test';
import { RequestType } from '../../../src/app/core/constants/request-types';
import { expect, holdRequest, test } from '../../fixture';
import { GENERAL_ERROR } from '../../pages/controls';

const record = (page: Page) => page.locator('app-approver-detail');
/**
 * A string in hasText matches any part of the text and ignores case. Callers pass the title with
 * its colon, so that the same word in the running text of another block doesn't match.
 */
const block = (page: Page, title: string) => record(page).locator('.block', { hasText: title });
/**
 * The search is limited to the items of the inbox list, so the name of a request shown elsewhere
 * on the page can neither satisfy nor spoil a check such as toHaveCount(0).
 */
const row = (page: Page, text: string) =>
  page.locator('app-approver-list app-approver-list-item', { hasText: text });
/**
 * The s flag lets the dot match line breaks too, so the heading and the closing sentence may stand
 * on separate lines with other text between them.
 */
const SUCCESS = /^Approved.*Your request was successfully executed\./s;

/**
 * Types just the dates that the tests read from the body of a decision. secondaryDate is read for
 * request 1102, a deletion, where it belongs to the second of two requested actions.
 */
interface Decision {
  effectiveDate: string;
  secondaryDate?: string;
}

/**
 * Returns once the detail page shows the text that identified the row, so callers can use record()
 * right away. The text therefore has to occur both in the row and on the page.
 */
async function open(page: Page, text: string) {
  await row(page, text).locator('button.open').click();
  await expect(record(page)).toContainText(text);
}

/**
 * Writes the date straight into the calendar element and confirms it with OK, so a date in 2099
 * needs no paging through months.
 */
async function chooseDate(page: Page, field: string | RegExp, date: string) {
  await record(page).getByRole('button', { name: field }).click();
  // The date is passed as an argument because the function runs in the browser, where the
  // variables of the test don't exist. For '2099-02-03' (10 characters) and a proposed
  // '2030-05-06T00:00:00', slice(10) keeps 'T00:00:00'. For the 19 characters of
  // '2099-02-03T08:00:00', the proposed time is replaced as well.
  await page.locator('ion-datetime').evaluate(
    // If the date has no time, keeps the time that the calendar proposes.
    (calendar: HTMLIonDatetimeElement, date) =>
      (calendar.value = date + String(calendar.value).slice(date.length)),
    date,
  );
  await page.getByRole('button', { name: 'OK' }).click();
}

/**
 * Expects the modal to be open already. Waiting until it is gone at the end means that the next
 * step meets the result dialog or the page, not a modal that is still closing. The exact name
 * keeps 'Approve' from matching a longer button name that contains it.
 */
async function confirm(page: Page, action: string, expectedText = '') {
  const form = page.locator('app-approver-action-modal');
  await expect(form).toContainText(expectedText);
  await form.getByRole('textbox', { name: 'Comments' }).fill('As discussed');
  await form.getByRole('button', { name: action, exact: true }).click();
  await expect(form).toHaveCount(0);
}

/**
 * Covers the way from the button on the detail page through the modal. Tests that start elsewhere,
 * from the actions of a row, a notification or the "More" menu, call confirm() themselves. The
 * result dialog is left to the caller, because its text depends on the outcome.
 */
async function decide(page: Page, action: string, expectedText?: string) {
  await record(page).getByRole('button', { name: action }).click();
  await confirm(page, action, expectedText);
}

/** Stores the request like the inbox or a notification would. */
const withRequest = (request: object, more = {}) => ({
  stored: { approverDetail: { request, isAdminMode: false, ...more } },
});

test('an approver reads a request, sees its other viewers, changes its start and approves it', async ({
  page,
  request,
  sentRequests,
  signIn,
  answerDialog,
}) => {
  await signIn('olga.park');
  await page.goto('/approver/requests');
  await expect(
    row(page, 'VPN Access').getByRole('img', { name: /viewed by.*paul.quinn/ }),
  ).toBeVisible();
  await open(page, 'VPN Access');
  await expect(block(page, 'Info:').locator('b')).toHaveText('all harbor systems');
  await expect(block(page, 'SoD Conflicts:')).toContainText('Pilot Schedule');
  await expect(block(page, 'Form Data:')).toContainText('4410 Pilots');
  await page.getByRole('button', { name: 'Workflow:' }).click();
  await expect(block(page, 'Workflow:')).toContainText('Agreed until the end of the season.');

  // Reads the viewers from the latest list written for request 1101. Before the first PUT the
  // result is undefined, which fails the length check and makes poll ask again.
  const viewers = async () =>
    (await sentRequests<{ views: string[] }>('/requestid/1101', 'PUT')).at(-1)?.body.views;
  // Each viewer writes the whole list, and would remove another viewer who joins at the same
  // moment.
  await expect.poll(viewers).toHaveLength(2);
  await request.post('/__standin/presence', {
    data: { requestId: 1101, userId: 'nora.park', present: true },
  });
  await page.getByRole('button', { name: '2 viewing this request' }).click();
  await expect(page.locator('ion-popover li')).toHaveText([/paul.quinn/, /nora.park/]);
  // A click without a position goes to the middle of the backdrop, where the popover itself may
  // lie, so this one aims near the corner.
  await page.locator('ion-popover ion-backdrop').click({ position: { x: 5, y: 5 } });

  await chooseDate(page, /Effective Date/, '2099-02-03T08:00:00');
  await decide(page, 'Approve', 'Effective on Feb 3, 2099');
  await answerDialog(SUCCESS);
  // The row that remains is awaited first. Otherwise the check for the missing row could pass just
  // because the inbox hasn't loaded its rows yet.
  await expect(row(page, 'Delete Account')).toBeVisible();
  await expect(row(page, 'VPN Access')).toHaveCount(0);

  const [{ body }] = await sentRequests<Decision>('/1101/requestdecision');
  expect(body).toMatchObject({
    decision: 'approve',
    comment: 'As discussed',
    approverName: 'olga.park',
  });
  expect(body.effectiveDate).toContain('2099-02-03T08:00:00');
  // Polls because the page writes the list again when the approver leaves. The result must hold
  // exactly the two other viewers, including nora.park, who joined after the page had first
  // written the list.
  await expect
    .poll(viewers)
    .toEqual([expect.stringContaining('paul'), expect.stringContaining('nora')]);
});

test("a deletion keeps its requested dates, and contradictory dates can't be approved", async ({
  page,
  sentRequests,
  signIn,
  answerDialog,
}) => {
  await signIn('olga.park');
  await page.goto('/approver/requests');
  // The wait has to start before the click that causes the response. Started afterwards, it could
  // miss the response and time out.
  const summary = page.waitForResponse('**/requested-action-detail?*');
  await open(page, 'Delete Account');
  const [asked] = (await (await summary).json()) as Record<string, string>[];
  // Moves the deletion to now while the disabling keeps its requested date. The account would be
  // deleted before it is disabled, which is the contradiction that the dialog names.
  await page.getByRole('radio', { name: 'Delete Now' }).check();
  await decide(page, 'Approve');
  await answerDialog(
    'If you want to delete account now then you have to select disable account now.',
  );
  expect(await sentRequests('/requestdecision')).toEqual([]);

  // A user who leaves the page and returns finds the selection, and next to it the requested date.
  await page.getByRole('button', { name: 'Home' }).click();
  await expect(page).toHaveURL('/mainmenu');
  // The page has to be gone before the test goes back, or the next check could find the radio
  // button of the page that is still closing.
  await expect(record(page)).toBeHidden();
  await page.goBack();
  await expect(page.getByRole('radio', { name: 'Delete Now' })).toBeChecked();
  await page.reload();
  await expect(page.getByRole('radio', { name: 'Delete Now' })).toBeChecked();
  // The last "Schedule" option belongs to the deletion. Selecting it takes back "Delete Now" and
  // restores the requested date, as the comparison of both dates below shows.
  await page.getByRole('radio', { name: 'Schedule' }).last().check();
  await decide(page, 'Approve');
  await answerDialog(SUCCESS);
  const [{ body }] = await sentRequests<Decision>('/1102/requestdecision');
  // Compares moments instead of strings, because the same moment can be written in several ways:
  // 12:00:00Z and 13:00:00+01:00 parse to the same number.
  expect([body.effectiveDate, body.secondaryDate!].map(Date.parse)).toEqual(
    [asked['effectiveDateRequestAction1'], asked['effectiveDateRequestAction2']].map(Date.parse),
  );
});

test(
  'dates selected for a request also apply to decisions in the lists',
  { tag: '@once' },
  async ({ page, sentRequests, signIn, answerDialog }) => {
    await signIn('nora.park');
    await page.goto('/approver/requests');
    await open(page, 'Disable Account');
    await chooseDate(page, /^Schedule/, '2099-02-03T08:00:00');
    const date = page.getByRole('radio', { name: 'Schedule' });
    await expect(date).toBeChecked();
    await page.getByRole('button', { name: 'Back' }).click();

    await page.getByRole('button', { name: 'Edit', exact: true }).click();
    const many = page.locator('app-approver-edit');
    await many.locator('ion-item', { hasText: 'Disable Account' }).locator('button.open').click();
    await many.getByRole('button', { name: 'Approve' }).click();
    // A bulk decision would apply to several requests at once, so a request with its own chosen
    // dates is refused there and named in the dialog. The date must still be in place afterwards,
    // when the request is approved from its row.
    await answerDialog(
      /To keep the dates you chose, approve these requests one at a time:\s*Disable Account, For: Tina Vale/,
    );
    await page.getByRole('button', { name: 'Back' }).click();
    // While the bulk-decision page closes, the inbox still shows its previous rows. They disappear
    // when it loads again.
    await expect(many).toBeHidden();

    await page.getByRole('button', { name: /^Actions for Disable Account/ }).press('Enter');
    await page.getByRole('button', { name: 'Approve', exact: true }).last().click();
    await confirm(page, 'Approve', 'Disable on Feb 3, 2099, 08:00 AM');
    await answerDialog('Your request was successfully executed.');
    const [{ body }] = await sentRequests<Decision>('/requestdecision');
    expect(body.effectiveDate).toContain('2099-02-03T08:00:00');
    // Searches the whole session storage as one string, so the check needs no exact key. Once the
    // decision is made, the dates kept for it have to be gone.
    const kept = await page.evaluate(() => JSON.stringify(sessionStorage));
    expect(kept).not.toContain('Decision on request');
  },
);

test(
  "a date equal to the requested one isn't stored as a change, and a selected day starts at midnight",
  { tag: '@once' },
  async ({ page, sentRequests, signIn, answerDialog }) => {
    await signIn('nora.park');
    await page.goto('/approver/requests');
    await open(page, 'Disable Account');
    await page.getByRole('radio', { name: 'Disable Now' }).click();
    await page.getByRole('button', { name: 'Back' }).click();
    // The next open() checks record(), so the first detail page must have disappeared by then.
    // Until it has, the locator could find the closing page.
    await expect(record(page)).toBeHidden();
    await open(page, 'VPN Access');
    const start = record(page).getByRole('button', { name: /Effective Date/ });
    await start.click();
    // Selects today.
    await page.getByRole('button', { name: 'OK' }).click();
    await expect(start).not.toContainText('Now');
    // Covers both requests at once: neither "Disable Now" on the first nor today's date on the
    // second differs from what was requested, so no entry may exist for either.
    expect(await page.evaluate(() => JSON.stringify(sessionStorage))).not.toContain('Decision on');

    // Passes a day without a time, so chooseDate() keeps the time the calendar proposes. The body
    // must then contain T00:00:00 and not the current time of day.
    await chooseDate(page, /Effective Date/, '2099-02-03');
    await decide(page, 'Approve', 'Effective on Feb 3, 2099');
    await answerDialog(SUCCESS);
    const [{ body }] = await sentRequests<Decision>('/requestdecision');
    expect(body.effectiveDate).toContain('2099-02-03T00:00:00');
  },
);

test(
  'a decision waits until the dates have loaded',
  { tag: '@once' },
  async ({ page, sentRequests, signIn, answerDialog }) => {
    // The stored decisionType makes the page open the modal by itself, which is why the test calls
    // confirm() without pressing a button first.
    await signIn(
      'olga.park',
      withRequest(
        { id: 1102, type: 11, itemType: 4 },
        { decisionType: 'approve', fromNotification: true },
      ),
    );
    // The Promise constructor runs its callback at once, so release is set before it is used. The
    // compiler can't see that, hence the exclamation mark.
    let release!: () => void;
    const held = new Promise<void>((resolve) => (release = resolve));
    // A matching request waits for the shared promise and then goes on to the server unchanged, so
    // the dates arrive late but are the usual ones.
    await page.route('**/requested-action-detail?*', (route) => held.then(() => route.continue()));
    await page.goto('/approver/requests/1102');
    await confirm(page, 'Approve');
    expect(await sentRequests('/requestdecision')).toEqual([]);
    release();
    await answerDialog(SUCCESS);
    await expect(page).toHaveURL('/mainmenu');
    const [{ body }] = await sentRequests<Decision>('/requestdecision');
    // The deletion has to come after the disabling. A missing or unreadable date would parse to
    // NaN, and the comparison would fail as well.
    expect(Date.parse(body.secondaryDate!)).toBeGreaterThan(Date.parse(body.effectiveDate));
  },
);

test('the dates of a request stay where they are once they are visible', async ({
  page,
  request,
  signIn,
}) => {
  await signIn('olga.park');
  await page.goto('/approver/requests');
  // Not awaited here, because the promise settles only when the page sends the request, and that
  // happens after open(). Awaiting it at this point would block the test.
  const workflow = holdRequest(page, '**/workflow/routes');
  await open(page, 'Delete Account');
  const dates = block(page, 'Schedule Date:').locator('input').first();
  // Enabled but hidden means that the dates have loaded and are waiting for the workflow block.
  // Shown earlier, they would move when that block appears.
  await expect(dates).toBeEnabled();
  await expect(dates).toBeHidden();
  await (await workflow).continue();
  await dates.waitFor();
  await expect(block(page, 'Workflow:')).toBeVisible();
  const place = await dates.boundingBox();
  // A viewer who joins adds a button to the page. The position and size measured before must stay
  // the same, or an approver could click the wrong date option.
  await request.post('/__standin/presence', {
    data: { requestId: 1102, userId: 'paul.quinn', present: true },
  });
  await page.getByRole('button', { name: '1 viewing this request' }).waitFor();
  expect(await dates.boundingBox()).toEqual(place);
});

test(
  'changing the start under "Duration:" also changes the schedule',
  { tag: '@once' },
  async ({ page, forceResponse, sentRequests, signIn, answerDialog }) => {
    const request = {
      id: 1105,
      type: RequestType.CHANGE_ACCT_EXPIRATION,
      itemType: 0,
      routableItemId: 5,
      accountExpirationDate: '2099-01-01T12:00:00Z',
    };
    await signIn('olga.park', withRequest(request, { isAllowDurationChange: true }));
    // The requested date differs from the current expiration in 2099, so finding 2098 under
    // "Duration:" shows that the block starts from the requested date.
    const asked = { typeRequestAction1: '24', effectiveDateRequestAction1: '2098-03-05T12:00:00Z' };
    await forceResponse({ path: 'requested-action-detail', body: [asked] });
    await page.goto('/approver/requests/1105');
    await expect(block(page, 'Duration:')).toContainText('2098');
    await block(page, 'Duration:').getByRole('button').click();
    // The calendar renders the previous, the displayed and the next month, so index 1 is March
    // 2098, the month of the requested date. Day 20 turns March 5 into March 20, which must reach
    // both the schedule block and the body.
    await page
      .locator('.calendar-month')
      .nth(1)
      .locator('button[data-day="20"]:not([disabled])')
      .click();
    await page.getByRole('button', { name: 'OK' }).click();
    await expect(block(page, 'Schedule Date:')).toContainText('Mar 20, 2098');
    await decide(page, 'Approve');
    await answerDialog(SUCCESS);
    const [{ body }] = await sentRequests<Decision>('requestdecision');
    expect(body.effectiveDate).toContain('2098-03-20T');
  },
);

test(
  'failures are reported, and no dates are invented',
  { tag: '@once' },
  async ({ page, forceResponse, sentRequests, signIn, answerDialog }) => {
    await signIn('olga.park');
    await forceResponse({ path: '/v1/requests/1103', status: 500 });
    await page.goto('/approver/requests');
    await open(page, 'Disable Account');
    // The server also refuses to return the requested dates.
    await expect(record(page).getByRole('alert')).toHaveText([GENERAL_ERROR, GENERAL_ERROR]);
    await expect(page.getByRole('radio', { name: 'Disable Now' })).toBeEnabled();
    // With the requested dates unknown, no option may be preselected, and the missing date must
    // not read as "Never". Either would look like something the requester had asked for.
    await expect(page.getByRole('radio', { checked: true })).toHaveCount(0);
    await expect(block(page, 'Schedule Date:')).not.toContainText('Never');

    // The three answers cover different sources of the message: a 403 shows a fixed text and
    // ignores the one from the server, a 500 shows the server's text, and a body with responseCode
    // -1 counts as a failure although it sets no error status.
    for (const [answer, text] of [
      [
        { status: 403, body: { Message: 'No.' } },
        'You do not have permission to perform this action.(13)',
      ],
      [{ status: 500, body: { Message: 'The store is full.' } }, 'The store is full.(13)'],
      [{ body: { responseCode: -1, message: 'Not today.' } }, 'Not today.'],
    ] as const) {
      await forceResponse({ path: '/requestdecision', ...answer });
      await decide(page, 'Approve');
      await answerDialog(text);
    }
    await expect(page).toHaveURL('/approver/requests/1103');
    const dates = (await sentRequests<Decision>('/requestdecision')).map(
      ({ body }) => body.effectiveDate,
    );
    // One decision was sent for each of the three answers, and none may carry a date that the page
    // made up.
    expect(dates).toEqual(['', '', '']);
  },
);

test(
  'after a lost response, the decision buttons disappear',
  { tag: '@once' },
  async ({ page, forceResponse, signIn, answerDialog }) => {
    await signIn('olga.park');
    await page.goto('/approver/requests');
    await open(page, 'VPN Access');
    // A lost response leaves open whether the server carried out the decision. Offering the
    // buttons again could lead to a second one, so they go, while the export stays available.
    await forceResponse({ path: '/requestdecision', isLost: true });
    await decide(page, 'Approve');
    await answerDialog(
      "We couldn't confirm this. It may already be done, so check before you try again.",
    );
    await expect(record(page).getByText('This no longer needs your decision.')).toBeVisible();
    await expect(record(page).getByText('ACTION REQUIRED')).toBeHidden();
    await expect(record(page).getByRole('button', { name: 'Approve' })).toHaveCount(0);
    await expect(record(page).getByRole('button', { name: 'Export' })).toBeVisible();
  },
);

test(
  'a request that was approved for a later date needs no decision, but administrators can stop it',
  { tag: '@once' },
  async ({ page, signIn, answerDialog }) => {
    await signIn('paul.quinn');
    await page.goto('/approver/requests');
    await open(page, 'VPN Access');
    await decide(page, 'Approve');
    await answerDialog(/^Approved.*VPN Access/);
    await expect(page.getByText('was carried out')).toBeVisible();
    // Stores nothing but the ID and the origin of the request, so the page has to learn from the
    // server that the approval was already given.
    await signIn('paul.quinn', withRequest({ id: 1101 }, { fromNotification: true }));
    await page.goto('/approver/requests/1101');
    await expect(record(page)).toContainText('This no longer needs your decision.');
    await expect(record(page).getByText('ACTION REQUIRED')).toBeHidden();

    await page.goto('/approver/requests');
    // The approved request is still listed for administrators and can be denied there, though it
    // no longer asks for action. Its row disappears after the denial.
    await page.getByRole('button', { name: 'Admin' }).click();
    await open(page, 'VPN Access');
    await expect(record(page).getByText('ACTION REQUIRED')).toBeHidden();
    await decide(page, 'Deny');
    await answerDialog(/^Denied.*VPN Access/);
    await expect(row(page, 'VPN Access')).toHaveCount(0);
  },
);

test(
  '"More" appears for an administrator once the settings have loaded, without moving other buttons',
  { tag: '@once' },
  async ({ page, signIn }) => {
    await signIn('paul.quinn', withRequest({ id: 1102, type: 11, itemType: 4 }));
    const settings = holdRequest(page, '**/configurations/approver');
    await page.goto('/approver/requests/1102');
    const buttons = record(page).locator('ion-footer').getByRole('button');
    await expect(buttons).toHaveCount(2);
    // Measured while the settings are held and two buttons are visible. If "More" were inserted
    // before the first button, or the row were spread out again, the box would change.
    const place = await buttons.first().boundingBox();
    await (await settings).continue();
    await record(page).getByRole('button', { name: 'More' }).waitFor();
    expect(await buttons.first().boundingBox()).toEqual(place);
  },
);

test(
  'a request can be exported even if the settings fail to load',
  { tag: '@once' },
  async ({ page, forceResponse, signIn, answerDialog }) => {
    await signIn('olga.park', withRequest({ id: 1102, type: 11, itemType: 4 }));
    await forceResponse({ path: '/configurations/approver', status: 500 });
    await page.goto('/approver/requests/1102');
    await answerDialog('Something went wrong.');
    await expect(record(page).getByRole('button', { name: 'Export' })).toBeVisible();
  },
);

test(
  "a request can't be decided if its details fail to load",
  { tag: '@once' },
  async ({ page, forceResponse, signIn }) => {
    await signIn('olga.park', withRequest({ id: 1106 }, { fromNotification: true }));
    const again = page.getByRole('button', { name: 'Try again' });
    // The second answer sets no error status and fails only through its responseCode. Both must
    // count as a failed load, or the page would offer a decision on details it doesn't have.
    for (const answer of [{ status: 500 }, { body: { responseCode: -1 } }]) {
      await forceResponse({ path: '/v1/requests/1106', ...answer });
      await page.goto('/approver/requests/1106');
      await expect(again).toBeVisible();
      await expect(page.getByRole('button', { name: 'Approve' })).toHaveCount(0);
    }
    // Continues on the page left by the second failure. Once the details arrive, the approval
    // becomes available without another visit.
    await again.click();
    await expect(block(page, 'Info:')).toBeVisible();
    await expect(page.getByRole('button', { name: 'Approve' })).toBeVisible();
  },
);

test(
  'markup in a description is harmless, and the request can be exported',
  { tag: '@once' },
  async ({ page, signIn }) => {
    // Combines four cases: an unknown tag that must stay readable as text, an italic element that
    // is rendered, an image whose onerror attribute must not reach the page, and a paragraph with
    // the class ion-page, which Ionic's styles would stretch over the whole page.
    const description =
      'R&D <team> Zoë <img src="data:," onerror="document.title = 1"><i>Harmless</i><p class="ion-page">Cover</p>';
    await signIn(
      'olga.park',
      withRequest({ id: 1111, type: 0, itemType: 0, name: 'Tide Chart Access', description }),
    );
    await page.goto('/approver/requests/1111');
    await expect(block(page, 'Info:')).toContainText('R&D <team> Zoë');
    await expect(block(page, 'Info:').locator('i')).toHaveText('Harmless');
    await expect(page.locator('[onerror]')).toHaveCount(0);
    // Nothing covers the rest of the page.
    await record(page).getByText('ACTION REQUIRED').click();
    for (const [way, ending] of [
      ['Reports (Excel)', 'xlsx'],
      ['Download PDF', 'pdf'],
    ]) {
      await record(page).getByRole('button', { name: 'Export' }).click();
      const download = page.waitForEvent('download');
      await page.getByRole('button', { name: way }).click();
      expect((await download).suggestedFilename()).toBe(`Tide_Chart Access_approver.${ending}`);
      // The action sheet has to be gone before the next round, because it would cover the "Export"
      // button.
      await expect(page.locator('ion-action-sheet')).toHaveCount(0);
    }
  },
);

test(
  'an administrator flags a request and sends a reminder, and the request stays in the inbox',
  { tag: '@once' },
  async ({ page, signIn, answerDialog }) => {
    await signIn('paul.quinn');
    await page.goto('/approver/requests');
    await open(page, 'Pilot Pool');
    await expect(block(page, 'Modified Group Data:')).toContainText('Harbor Pilots');
    // Both entries come from the same menu, which must close before it can be opened again or the
    // modal can be used. The flag set in the first round must still be there in the second.
    for (const entry of ['Flag', 'Remind']) {
      await record(page).getByRole('button', { name: 'More' }).click();
      await page.getByRole('button', { name: entry, exact: true }).click();
      await expect(record(page).locator('[aria-label=Flagged]')).toBeVisible();
      await expect(page.locator('ion-action-sheet')).toHaveCount(0);
    }
    await confirm(page, 'Remind');
    await answerDialog(/^Approver reminded.*Pilot Pool/);
    // Unlike a decision, a reminder leaves the row in the inbox, and the flag set on the detail
    // page has to show there too.
    await expect(row(page, 'Pilot Pool').getByRole('img', { name: 'Flagged' })).toBeVisible();
  },
);
