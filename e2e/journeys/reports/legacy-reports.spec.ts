/*
 * Opens reports in viewers stacked over the report list, and checks the rows, the requests and the
 * stored list behind them. The tests start signed in and in a fixed time zone, which shows up in
 * the label of the filter and in the dates sent. Going back closes one layer at a time, so the
 * number of viewers tells where the user is.
 */
import { stat } from 'node:fs/promises';
import type { Page } from '@playwright/test';
import type { ReportDataRequest } from '../../../src/app/core/api/reports/legacy-report.ts';
import { accessibilityViolations } from '../../accessibility';
import { expect, test } from '../../fixture';
import { button } from '../../pages/controls';

const viewers = (page: Page) => page.locator('app-legacy-reports-filter-modal');
/**
 * If nothing is stored, JSON.parse turns null into null, despite the type. The last test relies on
 * that.
 */
const stored = (page: Page) =>
  page.evaluate(
    () => JSON.parse(localStorage.getItem('pgReportList')!) as Record<string, string[]>,
  );

test.use({ timezoneId: 'Asia/Kolkata' });
test.beforeEach(({ signIn }) => signIn('owen.park'));

test('a user opens the rows behind a number in a report', async ({
  page,
  sentRequests,
  answerDialog,
}) => {
  test.slow();
  await page.goto('/reports/v1/list');
  await button(page, 'License Usage').click();
  const parent = viewers(page).first();
  // Bound to the first viewer, so these counts stay apart from those of a viewer opened on top of
  // it.
  const rows = parent.locator('tbody tr');
  await expect(rows).toHaveCount(20);
  await expect(button(page, 'Time Zone: (UTC+05:30) Mumbai')).toBeVisible();
  expect(await accessibilityViolations(page)).toEqual([]);

  await button(page, 'Delegations').click();
  await button(page, 'Web Application').click();
  await expect(rows.first()).toContainText('Tide Watch');
  const totals = parent.locator('tfoot td');
  // With only a part of the rows loaded, the footer has to say that its sums cover just those.
  await expect(totals.first()).toHaveText('Total of the 20 rows shown');
  await button(page, 'Load more...').click();
  await expect(rows).toHaveCount(40);
  await button(page, 'Load more...').click();
  // The 45 rows arrive as 20, 20 and 5, and the button goes away with the last of them.
  await expect(rows).toHaveCount(45);
  await expect(button(page, 'Load more...')).toHaveCount(0);
  // A list of patterns also fixes the number and order of the columns.
  await expect(parent.locator('th')).toHaveText([/Application/, /Assigned/, /Used/, /Unused/]);
  await button(page, 'Licenses').click();
  await expect(totals.first()).toHaveText('Total');
  await expect(totals.nth(1)).toHaveText('1035');

  await button(page, 'Period: All').click();
  await button(page, 'Last Quarter').click();
  await expect(rows).toHaveCount(20);
  const link = rows.getByRole('button').first();
  // The number in the cell is the expected count of rows in the viewer it opens.
  const count = Number(await link.innerText());
  await link.click();
  await expect(viewers(page)).toHaveCount(2);
  // Resolved anew at each use. With one viewer open it would mean the parent, so the count of two
  // is checked first.
  const behind = viewers(page).last().locator('tbody tr');
  await expect(behind).toHaveCount(count);
  await behind.getByRole('button').first().click();
  await answerDialog('This report is still not implemented.');
  await viewers(page).last().getByRole('button', { name: 'Close' }).click();
  await expect(viewers(page)).toHaveCount(1);
  await link.click();
  await expect(behind).toHaveCount(count);
  // The browser's back button must close just the upper viewer, as its Close button did before.
  await page.goBack();
  await expect(viewers(page)).toHaveCount(1);

  await button(page, 'Generate report').click();
  await expect(button(page, 'Download PDF')).toBeVisible();
  const last = async () => (await sentRequests<ReportDataRequest>('/reports/data')).at(-1)!.body;
  // The request may be logged later than the button appears, so the log is read until its newest
  // entry is this report.
  await expect
    .poll(async () => (await last()).reportIdentifier.localizedName)
    .toBe('License Usage');
  const body = await last();
  // Extra properties are allowed, but the filters must be these three in this order. The period
  // has to start at midnight in India on the first of a month, as in 2024-01-01T00:00:00+05:30.
  expect(body.reportTableQueryParameters['Main']).toMatchObject({
    dataViewSort: 'WebApplication ASC',
    filters: [
      { symbolicName: 'OnlyOverused', textValue: 'false' },
      { symbolicName: 'Period', minDateValue: expect.stringMatching(/-01T00:00:00\+05:30$/) },
      { symbolicName: 'TimeZone', textValue: 'Asia/Kolkata' },
    ],
  });
  // The first step back closes the sheet of formats and leaves the viewer open; the next one
  // closes the viewer.
  await page.goBack();
  await expect(page.locator('ion-action-sheet')).toHaveCount(0);
  await expect(viewers(page)).toHaveCount(1);
  await page.goBack();
  await expect(viewers(page)).toHaveCount(0);
  await expect(page).toHaveURL('/reports/v1/list');
});

test(
  'a workbook of 50,000 rows is created while the user edits the report list',
  { tag: '@once' },
  async ({ page }) => {
    test.slow();
    await page.goto('/reports/v1/list');
    await button(page, 'Application Usage').click();
    await button(page, 'Generate report').click();
    await expect(button(page, 'Reports (Excel)')).toBeVisible();
    await expect(page.getByRole('table')).toHaveCount(0);
    await button(page, 'Reports (Excel)').click();
    await expect(page.getByText('Generating export file...')).toBeVisible();
    // The viewer closes while the file is still being made, and the work must go on without it.
    await button(page, 'Close').click();

    expect(Object.keys(await stored(page))).toHaveLength(25);
    await button(page, 'View').click();
    await button(page, 'Remove all: Single Sign-On').click();
    await button(page, 'License Usage Add to the list').click();
    // The category was emptied first, so the one report added is all it holds.
    expect((await stored(page))['sso']).toEqual(['3000001']);
    await button(page, 'List').click();
    await page.getByRole('searchbox').fill('usage');
    // Application Usage would match the search as well, but it has been removed from the list.
    await expect(page.locator('.category ion-item')).toHaveText(['License Usage']);

    // Lifts the limit of this wait, which leaves only that of the test itself to end it.
    const download = page.waitForEvent('download', { timeout: 0 });
    await button(page, 'Download').click();
    const file = await download;
    expect(file.suggestedFilename()).toBe('SSO_APPLICATION_USAGE.xlsx');
    expect((await stat(await file.path())).size).toBeGreaterThan(1_000_000);
  },
);

test(
  'if the report list is refused, the reason is shown and the main menu opens',
  { tag: '@once' },
  async ({ page, forceResponse, answerDialog }) => {
    await forceResponse({ path: '/reports/delegated', status: 403 });
    await page.goto('/reports/v1/list');
    await answerDialog("User doesn't have permission to access this module.(403)");
    await expect(page).toHaveURL('/mainmenu');
    // After a refusal, no report list may be left in local storage.
    expect(await stored(page)).toBeNull();
  },
);
