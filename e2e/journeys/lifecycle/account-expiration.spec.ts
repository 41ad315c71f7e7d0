/*
 * Drives the account expiration pages in a browser, for a single user, for a CSV file of users,
 * and for the calendar that picks the date. Most tests fix the clock and sign in with a target
 * user prepared, open the page, press its buttons, and then compare the recorded request bodies
 * with what the page displayed. The clock has to be fixed before the page opens, because the
 * proposed expiration is derived from the current time. Forced responses stand for one failing
 * request each, so the next press reaches the normal answer again.
 */
import { expect, test } from '../../fixture';
import { button } from '../../pages/controls';
import { withRequestForTina, withTina } from '../../pages/lifecycle';

/**
 * Builds the upload in memory, so no fixture files are needed. The name and MIME type stay the
 * same whatever the text is, which means that a test can vary only the content.
 */
const csv = (text: string) => ({
  name: 'list.csv',
  mimeType: 'text/csv',
  buffer: Buffer.from(text),
});

// In New York, clocks go forward on March 8, 2037. An expiration computed from March 7 therefore
// crosses from offset -05:00 to -04:00, and an error in the conversion shows up as a shifted hour.
test.describe('on the day before the clocks go forward', () => {
  test.use({ timezoneId: 'America/New_York' });

  test('the expiration that the fields show is sent', async ({
    page,
    signIn,
    forceResponse,
    sentRequests,
    answerDialog,
  }) => {
    const path = '/change-account-expiration/domain/HARBOR/user/tina.vale';
    // The 40 seconds matter: the default expiration is sent as 10:30:00 on April 7, one month
    // later, so seconds are dropped and the offset is the one of the target date.
    await page.clock.setFixedTime('2037-03-07T10:30:40-05:00');
    await signIn('nora.park', withTina());
    await page.goto('/lcm/account-expiration');
    await forceResponse({ path, status: 400, body: { Message: 'Not today.' } });
    await button(page, 'Continue').click();
    await answerDialog('Not today.');

    const [days, hours] = ['Days', 'Hours'].map((name) => page.getByRole('textbox', { name }));
    // Pressing a number selects it, so that typing replaces it instead of adding digits.
    await days.click();
    await page.keyboard.type('1');
    // 30 hours exceed a day on purpose. 1 day and 30 hours become 2 days and 6 hours: March 7,
    // 10:30 plus two calendar days is March 9, 10:30, plus 6 hours is 16:30. Counting 54 elapsed
    // hours instead would give 17:30, because of the hour lost on March 8.
    await hours.fill('30');
    await forceResponse({ path, status: 500 });
    // On some phones, pressing the button leaves the focus in the field.
    await button(page, 'Continue').dispatchEvent('click');
    await answerDialog('Account expiration failed to changed');
    // The request failed, but the fields must already show the normalized values, matching the
    // date that was sent.
    await expect(days).toHaveValue('2');
    await expect(hours).toHaveValue('6');
    await expect(page.getByText('Mar 9, 2037, 04:30 PM')).toBeVisible();

    await page.getByText('Never expire').click();
    await button(page, 'Continue').click();
    await answerDialog('Account expiration changed');
    await expect(page).toHaveURL('/mainmenu');
    // An array passed to toMatchObject must have the same length, so this also proves that the
    // three presses sent exactly three requests. Within each body, only the listed properties are
    // compared.
    expect((await sentRequests(path)).map(({ body }) => body)).toMatchObject([
      { expirationDate: '2037-04-07T10:30:00-04:00', expires: true, connectorsIds: [4, 1] },
      { expirationDate: '2037-03-09T16:30:00-04:00', expires: true },
      { expires: false, justification: 'Executed as workflow admininistrator.' },
    ]);
  });

  test(
    'a date without a time is displayed as the same day',
    { tag: '@once' },
    async ({ page, signIn }) => {
      // JavaScript reads a date without a time as midnight UTC, which is still 7 PM on March 7 in
      // New York. Displaying March 8 shows that the page doesn't shift such a date into the local
      // zone.
      await signIn('nora.park');
      await page.goto('/lcm/batch-change-account-expiration');
      await page
        .getByLabel('Select a CSV file')
        .setInputFiles(csv('head\nHARBOR,ben.cole,2037-03-08'));
      await button(page, 'Upload').click();
      await expect(page.getByText('New expiration: Mar 8, 2037')).toBeVisible();
    },
  );
});

test('a file of expirations is reviewed and executed', async ({
  page,
  signIn,
  sentRequests,
  answerDialog,
}) => {
  await signIn('nora.park');
  await page.goto('/lcm/batch-change-account-expiration');
  // The name and type still say CSV, so the page can recognize the workbook only by its first
  // bytes, the signature of ZIP files, which is the format of .xlsx workbooks.
  await page.getByLabel('Select a CSV file').setInputFiles(csv('PK\x03\x04\na,b,c'));
  await button(page, 'Upload').click();
  await answerDialog('This file is a workbook.');
  // The first line counts as the header even if it looks like data. A file with one line thus
  // leaves no account to change, and Execute stays disabled.
  await page.getByLabel('Select a CSV file').setInputFiles(csv('HARBOR,ben.cole,2037-01-01'));
  await button(page, 'Upload').click();
  await expect(button(page, 'Execute')).toBeDisabled();
  await page.getByRole('banner').getByRole('button', { name: 'Back' }).click();
  // Each line covers one case: a header, a date whose day and month can be swapped, too few
  // columns, semicolons with an empty date, a normal line, and a line with only empty cells. The
  // last one is neither listed nor reported as skipped.
  await page
    .getByLabel('Select a CSV file')
    .setInputFiles(
      csv(
        'head\nHARBOR,ben.cole,05/01/2037\nhalf,line\nHARBOR;nobody;\nHARBOR,tina.vale,2037-01-01\n,,',
      ),
    );
  await button(page, 'Upload').click();
  // The 3 is the line number in the file, counted from 1 and including the header.
  await expect(page.getByText('1 line was skipped (wrong number of columns): 3')).toBeVisible();
  await expect(page.getByText('a date that may be misread')).toBeVisible();
  await button(page, 'Actions for HARBOR/ben.cole').press('Enter');
  await page.locator('ion-action-sheet').getByRole('button', { name: 'Delete' }).click();
  // Waits until the action sheet is gone, so that the following steps work on the page itself.
  await expect(page.locator('ion-action-sheet')).toHaveCount(0);
  await expect(page.getByText('a date that may be misread')).toHaveCount(0);
  await button(page, 'Execute').click();
  await answerDialog('These accounts will never expire: HARBOR/nobody', 'Continue');
  // The s flag lets the dot match line breaks, since the message covers several lines.
  await answerDialog(/1 of 2 expiration dates were changed.*Not changed: HARBOR\/nobody/s);
  await expect(page.getByText('User inexistent or unavailable')).toBeVisible();
  await expect(page.getByText('Expiration successfully changed')).toBeVisible();
  // toEqual compares the whole body: the deleted and skipped lines must be absent, an empty date
  // stays an empty string, and the other date is passed on as written in the file.
  expect((await sentRequests('/batch/change-account-expiration'))[0].body).toEqual({
    userList: [
      { domain: 'HARBOR', userId: 'nobody', expirationIsoDateTime: '' },
      { domain: 'HARBOR', userId: 'tina.vale', expirationIsoDateTime: '2037-01-01' },
    ],
  });
  await button(page, 'Finish').click();
  await expect(page).toHaveURL('/mainmenu');
});

test(
  "a completed change isn't sent again, and going back doesn't offer it again",
  { tag: '@once' },
  async ({ page, signIn, sentRequests, answerDialog }) => {
    await signIn('otto.quinn', withRequestForTina);
    await page.goto('/lcm/account-expiration/connectors');
    await button(page, 'Continue').click();
    await expect(page).toHaveURL('/lcm/account-expiration');
    // The previous page has the same button, and exists a moment longer.
    const send = page.locator('app-account-expiration ion-button', { hasText: 'Continue' });
    await send.click();
    await expect(page.getByText('request submitted')).toBeVisible();
    // Simulates a press just before the dialog covers the page.
    await send.dispatchEvent('click');
    await answerDialog(/request submitted\s+Nothing changes until.* in "Pending Requests"\./);
    await expect(page).toHaveURL('/mainmenu');
    expect(await sentRequests('/user/tina.vale', 'POST')).toHaveLength(1);
    // Going back must skip the finished form and end at the user selection, where a new change
    // starts.
    await page.goBack();
    await expect(page).toHaveURL('/lcm/account-expiration/userselection');
  },
);

test(
  'the calendar selects the day with the keyboard focus, and keeps the focus',
  { tag: '@once' },
  async ({ page, signIn }) => {
    // The proposed expiration is one month ahead, so the calendar opens on January 28, 2037.
    await page.clock.setFixedTime('2036-12-28T10:30:00Z');
    await signIn('nora.park', withTina());
    await page.goto('/lcm/account-expiration');
    const date = button(page, /^Date and time of expiration/);
    await date.press('Enter');
    await button(page, /^Wednesday, January 28/).focus();
    // Arrow down moves by a week, here from January 28 across the end of the month to February 4.
    await page.keyboard.press('ArrowDown');
    const reached = button(page, /^Wednesday, February 4/);
    await expect(reached).toBeFocused();
    await expect(reached).toHaveAttribute('aria-selected', 'true');
    await button(page, 'Next month').press('Enter');
    await expect(page.locator('.calendar-month-year-toggle')).toHaveText('March 2037');
    await page.keyboard.press('Tab');
    await expect(button(page, /^Wednesday, March 4/)).toBeFocused();
    // The focus stays in the dialog, also while months and years are displayed.
    await button(page, 'Show year picker').press('Enter');
    await expect(page.locator('ion-picker-column').first()).toBeVisible();
    // The number of Tab presses equals the steps from the year toggle to OK. Adding or removing a
    // focusable control in the dialog changes it.
    for (let press = 0; press < 4; press++) await page.keyboard.press('Tab');
    await expect(button(page, 'OK')).toBeFocused();
    await page.keyboard.press('Tab');
    await expect(button(page, 'Hide year picker')).toBeFocused();
    await button(page, 'OK').press('Enter');
    await expect(date).toContainText('Mar 4, 2037');
  },
);

test('every press on "Next month" counts, and days don\'t overlap', async ({ page, signIn }) => {
  await page.clock.setFixedTime('2036-12-28T10:30:00Z');
  await signIn('nora.park', withTina());
  await page.goto('/lcm/account-expiration');
  await button(page, /^Date and time of expiration/).click();
  // Neighboring months are rendered too and contain the same day numbers, so the search for days
  // is limited to the displayed month. The locator is evaluated when used, after the month has
  // changed.
  const month = page.locator('.calendar-month').nth(1);
  const title = page.locator('.calendar-month-year-toggle');
  await expect(title).toHaveText('January 2037');
  // May 2037 spans six weeks.
  for (let press = 0; press < 4; press++) await button(page, 'Next month').click();
  await expect(title).toHaveText('May 2037');
  // The 10th and the 17th are in the same column of adjacent rows, so the distance between their
  // tops is the height of a row. It must be at least the height of a day.
  const [tenth, weekLater] = await Promise.all(
    ['10', '17'].map((day) => month.locator(`[data-day="${day}"]`).boundingBox()),
  );
  expect(weekLater!.y - tenth!.y).toBeGreaterThanOrEqual(tenth!.height);
});
