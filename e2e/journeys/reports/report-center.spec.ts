/*
 * Takes reports from their filters through the queue to the downloaded file, and forces failures
 * at each of these stages. The helpers generate, pick and fetchFile carry the steps that the tests
 * share, while the requests sent show which filters really reached the server. The clock, time
 * zone and server answers are set before the page action that depends on them. Dialogs have to be
 * answered before a test can go on.
 */
import { readFile } from 'node:fs/promises';
import type { Page } from '@playwright/test';
import { accessibilityViolations } from '../../accessibility';
import { expect, holdRequest, test } from '../../fixture';
import { GENERAL_ERROR, button } from '../../pages/controls';

const QUEUED = 'Your report is being generated.';

async function generate(page: Page, format: string) {
  // A report can be generated only after its filters have loaded.
  await expect(page.locator('.filters').last()).toBeVisible();
  await button(page, 'Generate report').click();
  await button(page, `Generate ${format}`).click();
}

/**
 * The button's name holds the current value, so only its start is matched: this finds "Domain:
 * Select a value" and later "Domain: HARBOR" alike. The field name goes into the pattern
 * unescaped. Waiting for the list to close keeps the next pick from meeting the old one.
 */
async function pick(page: Page, field: string, option: string) {
  await button(page, new RegExp(`^${field}: `)).click();
  const list = page.locator('app-pick-list-modal');
  await list.getByRole('button', { name: option, exact: true }).click();
  await expect(list).toHaveCount(0);
}

/**
 * Returns the name and the content. Latin-1 maps each byte to one character, so the first bytes of
 * a binary file can be compared as text.
 */
async function fetchFile(page: Page, name: string) {
  const download = page.waitForEvent('download');
  await button(page, `Click to download ${name}`).click();
  const file = await download;
  return [file.suggestedFilename(), await readFile(await file.path(), 'latin1')];
}

test.use({ timezoneId: 'Europe/Berlin' });
test.beforeEach(({ signIn }) => signIn('owen.park'));

test('a user sets the filters of a report, generates it and downloads the file', async ({
  page,
  sentRequests,
  answerDialog,
}) => {
  test.slow();
  // On this Sunday, the clocks go forward.
  await page.clock.setFixedTime('2024-03-31T12:00:00+02:00');
  await page.goto('/reports/v2/list');
  await page.getByRole('heading', { name: 'Accounts' }).getByRole('button').click();
  await expect(page.locator('app-report-category ion-item')).toHaveText([
    'Expired Accounts',
    'Zero logins',
    'accounts by system',
  ]);
  // Catches the request for the domains before the click that causes it. It stays open until
  // continue is called, which gives the test time to see the disabled field.
  const domains = holdRequest(page, /\/api\/connectors$/);
  await button(page, 'Expired Accounts').click();
  const unit = page.getByRole('group', { name: 'Organizational Unit' }).getByRole('button');
  // The field is displayed before the domains have loaded, so that the fields below it don't move.
  await expect(unit).toBeDisabled();
  await (await domains).continue();
  await expect(unit).toBeEnabled();
  await page.locator('ion-select', { hasText: 'Today' }).click();
  await page.getByRole('radio', { name: 'This Week' }).click();
  // The list of options returns the focus only after it has closed.
  await expect(page.locator('ion-select', { hasText: 'This Week' })).toBeFocused();
  // Tries without a reason on purpose. The dialog must name the missing field, and the focus must
  // then move to it.
  await generate(page, 'CSV');
  await answerDialog('Reason is required.');
  await expect(button(page, 'Reason: Select a value')).toBeFocused();

  await pick(page, 'Reason', 'Left');
  await pick(page, 'Status', 'Active');
  // The domain comes before the unit and the user, because changing it later discards both.
  await pick(page, 'Domain', 'HARBOR');
  await pick(page, 'Organizational Unit', 'harbor.test/Staff');
  await button(page, 'Select a user').click();
  await button(page, 'Ada Acker').click();
  await button(page, 'Add').click();
  await expect(page.locator('app-available-users-modal')).toHaveCount(0);
  expect(await accessibilityViolations(page)).toEqual([]);
  await generate(page, 'CSV');
  await answerDialog(QUEUED, 'Close');
  await expect(button(page, 'Generate report')).toBeFocused();
  // Pressing Escape doesn't remove any filters.
  await page.keyboard.press('Escape');
  // Once its value is cleared, the field itself must get the focus, so that keyboard users keep
  // their place.
  await button(page, 'Clear Status').click();
  await expect(button(page, 'Status: Select a value')).toBeFocused();
  await pick(page, 'Domain', 'Oracle OID');
  await generate(page, 'Excel (XLSX)');
  await answerDialog(QUEUED, 'Check notifications');

  // Sunday 31 March belongs to the week that began on Monday 25 March. The start has the offset
  // +01:00 and the end +02:00, so each date needs the offset of its own day, not the one of today.
  const filters = Object.entries({
    SORT_BY: 'expiration',
    SORT_BY_ASC: 'false',
    START_DATE: '2024-03-25T00:00:00+01:00',
    END_DATE: '2024-03-31T23:59:59+02:00',
    DOMAIN: 'HARBOR',
    ORGANIZATION_UNIT: 'OU=Staff,DC=harbor,DC=test',
    USER_ID: 'ada.acker',
    status: 'active',
    reason: { value: 'left', description: 'Left' },
  }).map(([id, value]) => ({ id, value }));
  // Exactly two requests are expected, so the try without a reason sent none. The second has six
  // of the nine filters: the status was cleared, and the new domain dropped the unit and the user.
  expect(
    (await sentRequests('/enqueue/411')).map(({ query, body }) => [query.exportType, body]),
  ).toEqual([
    ['1', filters],
    [
      '2',
      filters
        .filter(({ id }) => !['ORGANIZATION_UNIT', 'USER_ID', 'status'].includes(id))
        .map((each) => (each.id === 'DOMAIN' ? { ...each, value: 'Oracle OID' } : each)),
    ],
  ]);
  await expect(button(page, /^Click to download/)).toHaveCount(2);
  // Rows that have just moved ignore presses.
  await page.waitForTimeout(600);
  // An XLSX file is a ZIP archive, and those begin with PK.
  expect(await fetchFile(page, 'Expired Accounts.xlsx')).toEqual([
    'Expired Accounts.xlsx',
    expect.stringMatching(/^PK/),
  ]);
  expect(await fetchFile(page, 'Expired Accounts.csv')).toEqual([
    'Expired Accounts.csv',
    expect.stringContaining('ada.acker'),
  ]);
});

test(
  'a single date can be set, and a PDF is saved if no window can open, but not an error page',
  { tag: '@once' },
  async ({ page, sentRequests, answerDialog }) => {
    // Has to be in place before the page loads. The null is what a browser returns when it blocks
    // a window, and the PDF must then be saved as a download.
    await page.addInitScript(() => (window.open = () => null));
    await page.goto('/reports/v2/list');
    await button(page, 'Camp.').click();
    await button(page, 'Open Assignments on a Day').click();
    await button(page, 'Select a date').click();
    await button(page, 'OK').click();
    await expect(button(page, 'Select a date')).toHaveCount(0);
    await generate(page, 'PDF');
    await answerDialog(QUEUED, 'Check notifications');
    // The clock isn't fixed in this test, so the offset is +01:00 in winter and +02:00 in summer.
    expect((await sentRequests('/enqueue/422'))[0].body).toEqual([
      { id: 'AS_OF', value: expect.stringMatching(/T00:00:00\+0[12]:00$/) },
    ]);
    const [, content] = await fetchFile(page, 'Open Assignments on a Day.pdf');
    expect(content).toMatch(/^%PDF-/);

    for (const [contentType, body, text] of [
      ['text/html', '<h1>Back soon</h1>', GENERAL_ERROR],
      ['application/json', '{"result":null,"message":"It has expired."}', 'It has expired.'],
    ]) {
      // The newest route is asked first, so the second round replaces the answer of the first. A
      // page of HTML gives the general error, while JSON without a result shows its own message.
      await page.route('**/queue/download/*', (route) => route.fulfill({ contentType, body }));
      await button(page, /^Click to download/).click();
      await answerDialog(text);
    }
  },
);

test(
  'dates that the date range fills follow it, and the user sets all others',
  { tag: '@once' },
  async ({ page, forceResponse, sentRequests, answerDialog }) => {
    // Builds the definition of a date filter whose label is its id, so each case below can choose
    // its set of filters by name alone.
    const date = (id: string) => ({ id, description: id, filterType: 4, isRequired: false });
    const range = page.getByText('Date Range', { exact: true });
    const open = async (...ids: string[]) => {
      await forceResponse({ path: '/Report/filter/411', body: { result: ids.map(date) } });
      await button(page, 'Expired Accounts').click();
    };
    await page.goto('/reports/v2/list');
    await page.getByRole('heading', { name: 'Accounts' }).getByRole('button').click();
    // Without START_DATE and END_DATE there is no date range to choose, and both dates are left to
    // the user.
    await open('HIRED_FROM', 'HIRED_TO');
    await expect(button(page, 'Select a date')).toHaveCount(2);
    await expect(range).toHaveCount(0);
    await button(page, 'Close').click();

    await open('START_DATE', 'END_DATE', 'HIRED_FROM');
    await expect(range).toBeVisible();
    // The range fills two of the three dates. HIRED_FROM is the only one left to set, so after
    // this no date button is without a value.
    await button(page, 'Select a date').click();
    await button(page, 'OK').click();
    await expect(button(page, 'Select a date')).toHaveCount(0);
    await generate(page, 'PDF');
    await answerDialog(QUEUED, 'Close');
    expect((await sentRequests('/enqueue/411'))[0].body).toMatchObject([
      { id: 'START_DATE' },
      { id: 'END_DATE' },
      { id: 'HIRED_FROM' },
    ]);
  },
);

// Each row makes one test from the end of its title, the forced answer and the text expected. A
// refusal shows the server's own message, and a failed request shows a general one.
for (const [problem, response, text] of [
  [
    'are refused',
    { body: { responseCode: -1, message: 'The directory is busy.' } },
    'The directory is busy.',
  ],
  ['fail to load', { status: 500 }, 'Something went wrong.'],
] as const)
  test(
    `if the organizational units ${problem}, the reason is displayed and the user can try again`,
    { tag: '@once' },
    async ({ page, forceResponse }) => {
      await forceResponse({ method: 'POST', path: '/getOuLevel', ...response });
      await page.goto('/reports/v2/list');
      await page.getByRole('heading', { name: 'Accounts' }).getByRole('button').click();
      await button(page, 'Expired Accounts').click();
      const units = page.getByRole('group', { name: 'Organizational Unit' });
      await expect(units.getByRole('alert')).toContainText(text);
      // The forced answer must be used up by now, as the second attempt has to bring the real
      // units.
      await units.getByRole('button', { name: 'Try again' }).click();
      await pick(page, 'Organizational Unit', 'harbor.test/Staff');
    },
  );

test(
  'each failure in the report center is reported, and the user can continue',
  { tag: '@once' },
  async ({ page, forceResponse, answerDialog }) => {
    test.slow();
    await forceResponse({ path: '/ReportCategory', status: 500 });
    // Takes effect only after the retry, when the categories load but the reports of one of them
    // don't.
    await forceResponse({ path: '/Report/category/402', body: { result: null } });
    await page.goto('/reports/v2/list');
    await expect(page.getByRole('alert')).toContainText(GENERAL_ERROR);
    await button(page, 'Try again').click();
    await answerDialog('An error occured while loading reports. Please try again.');
    // The empty entry must be skipped without losing the report next to it, which is opened
    // further down.
    const reports = [null, { id: 413, name: 'Zero logins' }];
    await forceResponse({ path: '/Report/category/401', body: { result: reports } });
    await button(page, 'Try again').click();
    await button(page, 'Expand All').click();

    await button(page, 'Reviewer Workload').click();
    await answerDialog('This report is still not implemented.');
    await button(page, 'Revoked Access').click();
    await answerDialog('This report is being revised.');
    await button(page, 'Whole Campaign History').click();
    await generate(page, 'PDF');
    await answerDialog('This report is too large for the queue.');
    // A result of false and a failed request are the same to the user: both give the general error
    // and close the report, so the next round can open it from the list again.
    for (const answer of [{ body: { result: false } }, { status: 500 }]) {
      await forceResponse({ path: '/enqueue/413', ...answer });
      await button(page, 'Zero logins').click();
      await generate(page, 'PDF');
      await answerDialog(GENERAL_ERROR);
    }
    await expect(page.locator('ion-modal')).toHaveCount(0);
    // A second attempt would create a second report.
    await forceResponse({ path: '/enqueue/413', isLost: true });
    await button(page, 'Zero logins').click();
    await generate(page, 'PDF');
    // Here the outcome is unknown, so the report stays open and the user decides whether to try
    // again.
    await answerDialog("We couldn't confirm this. It may already be done");
    await expect(button(page, 'Generate report')).toBeVisible();
    await button(page, 'Close').click();

    await forceResponse({ method: 'PUT', path: '', status: 500, times: 0 });
    await button(page, 'Downloaded').click();
    // This failure appears on the page itself, so there is no dialog to answer.
    await expect(page.getByRole('alert')).toContainText(GENERAL_ERROR);
  },
);
