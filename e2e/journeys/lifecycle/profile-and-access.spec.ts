/*
 * Runs the pages for profiles, direct reports, account expiration, workflows and access up to the
 * requests they send. A typical test signs in with a target user already stored in the tab, opens
 * a page by its address, works through buttons and dialogs, and compares the recorded request
 * bodies with what was entered. Forced answers are set before the step that uses them, and a
 * forced failure is usually followed by a second attempt that succeeds. Tests that depend on dates
 * fix the clock before the page opens.
 */
import { readFile } from 'node:fs/promises';
import type { Page } from '@playwright/test';
import { expect, test } from '../../fixture';

const FAILED = 'Something went wrong. Please try again later.';
/**
 * Has to name the same user as the stored target below, because the page asks for the workflows of
 * that user.
 */
const WORKFLOWS = '/workflow-participation/domain/HARBOR/user/tina.vale';
/**
 * Requests are expected to repeat this text character for character, offset included, so a
 * conversion to local time would fail the comparisons.
 */
const LATER = '2031-05-01T08:00:00+00:00';

/**
 * The extra properties are spread last and therefore replace the defaults: target({ isAdmin: false
 * }) keeps the domain, user and connectors but turns the administrator flag off.
 */
const target = (more: object = {}) => ({
  stored: {
    targetLcmUser: {
      domain: 'HARBOR',
      userId: 'tina.vale',
      isAdmin: true,
      connectors: [4, 1],
      ...more,
    },
  },
});
const byRequest = target({ isAdmin: false, justification: 'New post', mainSchDateTime: LATER });
/**
 * Without exact, a string matches any part of a name regardless of case, so 'Remove' would also
 * find 'Users Removed ( 1 )'. For a regular expression Playwright ignores the option.
 */
const button = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true });
const field = (page: Page, name: string) => page.getByRole('textbox', { name, exact: true });
const csv = (text: string) => ({
  name: 'list.csv',
  mimeType: 'text/csv',
  buffer: Buffer.from(text),
});
/**
 * Pads the number to the twelve digits of the last group, so guid(13) ends in 000000000013.
 */
const guid = (number: number) => `5c0e0000-0000-4000-8000-${String(number).padStart(12, '0')}`;

test("a profile is saved once it is complete, and keeps a colleague's changes", async ({
  page,
  signIn,
  forceResponse,
  sentRequests,
  answerDialog,
}) => {
  await signIn('nora.park', target());
  await page.goto('/lcm/update-profile');
  // A single space must count as an empty name. The email addresses differ at this point too, but
  // the missing field is reported first.
  await field(page, 'Last Name').fill(' ');
  await field(page, 'Email Address').fill('tina.marsh@harborline.test');
  await button(page, 'Save').click();
  await answerDialog('Please check if all required fields are filled in');
  await field(page, 'Last Name').fill('Marsh');
  await button(page, 'Save').click();
  await answerDialog('The email addresses do not match.');
  // The space at the end must not make the addresses differ, so this Save gets past the
  // comparison.
  await page.getByRole('textbox', { name: 'Confirm Email' }).fill('tina.marsh@harborline.test ');

  await button(page, 'Select an assistant').click();
  await button(page, 'Ada Abbott').click();
  await page.locator('ion-modal').getByRole('button', { name: 'Add', exact: true }).click();
  await button(page, 'Country: United States').click();
  await button(page, 'Norway').click();
  // This refusal arrives as an ordinary answer with a negative code, so the page has to look at
  // responseCode and not just at the HTTP status.
  await forceResponse({
    path: '/users/tina.vale',
    body: { responseCode: -1, message: 'Read-only today.' },
  });
  // Plays a colleague who edits the profile after this page has loaded it. Later loads get the
  // real answer with a new badge number and another last name laid over it. Registered any
  // earlier, the page would have started with these values and the test would prove nothing.
  await page.route('**/api/profiledata?*', async (route) => {
    const json = (await (await route.fetch()).json()) as Record<string, object>;
    await route.fulfill({
      json: { ...json, badgeNumber: { value: 'B-77' }, lastName: { value: 'x' } },
    });
  });
  await button(page, 'Save').click();
  await answerDialog('Read-only today.');
  // After the refusal the page is still open with its entries, so the same change can be sent
  // again.
  await button(page, 'Save').click();
  await answerDialog('You have successfuly updated HARBOR/tina.vale profile!');
  await expect(page).toHaveURL('/mainmenu');

  const saves = await sentRequests('/profiledata/HARBOR/users/tina.vale', 'PATCH');
  expect(saves).toHaveLength(2);
  // The badge number comes from the colleague, because the user didn't touch it, while the typed
  // last name wins over the 'x' in the fresh data. The manager was never edited here and must
  // still be sent.
  expect(saves[1].body).toMatchObject({
    ...{ lastName: 'Marsh', email: 'tina.marsh@harborline.test', confirmEmail: '', picture: '' },
    badgeNumber: 'B-77',
    ...{ orgManagerUserId: 'anna.reed', orgAssistantUserId: 'ada.abbott', addCountry: 'NO' },
  });
});

test('direct reports are changed in several steps and requested', async ({
  page,
  signIn,
  sentRequests,
  answerDialog,
}) => {
  await signIn('otto.quinn', byRequest);
  await page.goto('/lcm/direct-reports');
  await button(page, 'Remove').click();
  await button(page, 'Xena Abbot').click();
  // Cancel discards the selection of Xena Abbot, which the message after Review confirms.
  await button(page, 'Cancel').click();
  await button(page, 'Review').click();
  await answerDialog("You didn't make any change");
  await button(page, 'Add').click();
  // Waits until the Add step is displayed, since going back earlier could leave the whole page
  // instead of the step.
  await button(page, 'Cancel').waitFor();
  await page.goBack();
  await expect(page.getByRole('heading', { name: 'Current Direct Reports: (5)' })).toBeVisible();

  // The second row of the whole list is the first search result. Both must keep their selection.
  await button(page, 'Remove').click();
  await button(page, 'Walt Zane').click();
  // The search ignores case. Waiting for Ursula West to vanish ensures that the next click meets
  // the filtered list.
  await page.getByRole('searchbox').fill('VICTOR');
  await expect(button(page, 'Ursula West')).toHaveCount(0);
  await button(page, 'Victor Young').click();
  await expect(page.getByText('2 Selected')).toBeVisible();
  await button(page, 'Remove').click();
  await expect(page.getByRole('heading', { name: 'Current Direct Reports: (3)' })).toBeVisible();

  await button(page, 'Add').click();
  // Walt Zane was removed a moment ago, so picking him again takes that removal back and doesn't
  // count as a selection. That leaves Jon Kane as the one selected.
  for (const name of ['Walt Zane', 'Jon Kane']) {
    await page.getByRole('searchbox').fill(name);
    await button(page, name).click();
  }
  await expect(page.getByText('1 Selected')).toBeVisible();
  await button(page, 'Add').click();
  await expect(page.getByText('1 to be added, 1 to be removed')).toBeVisible();
  // The heading counts those who remain of the original five: five less Victor Young is four. Jon
  // Kane appears only as an addition.
  await expect(page.getByRole('heading', { name: 'Current Direct Reports: (4)' })).toBeVisible();
  await button(page, 'Review').click();
  await expect(button(page, 'Users Removed ( 1 )')).toBeVisible();
  await button(page, 'Confirm').click();
  await answerDialog('You have successfully created the request.');
  await expect(page).toHaveURL('/mainmenu');
  // Walt Zane must be in neither list, as his removal and return cancel out. Arrays are compared
  // by length too, so an extra entry would fail.
  expect((await sentRequests('/requests/user/directreports'))[0].body).toMatchObject({
    ...{ targetUserId: 'tina.vale', justification: 'New post', scheduledOperationDateTime: LATER },
    guidsToChange: {
      directReportGuidsToAdd: [{ connectorId: 1, objectGUID: guid(13) }],
      directReportGuidsToRemove: [{ connectorId: 4, objectGUID: guid(6003) }],
    },
  });
});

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
    // The 40 seconds are there to be dropped: the first request expects 10:30:00, one calendar
    // month later and already at the summer offset of -04:00.
    await page.clock.setFixedTime('2037-03-07T10:30:40-05:00');
    await signIn('nora.park', target());
    await page.goto('/lcm/account-expiration');
    // An error with a Message shows that text, whereas the bare 500 further down falls back to the
    // page's own wording.
    await forceResponse({ path, status: 400, body: { Message: 'Not today.' } });
    await button(page, 'Continue').click();
    await answerDialog('Not today.');

    const [days, hours] = ['Days', 'Hours'].map((name) => page.getByRole('textbox', { name }));
    // Pressing a number selects it, so that typing replaces it instead of adding digits.
    await days.click();
    await page.keyboard.type('1');
    // Thirty hours are one day and six hours, which the fields carry over: 1 day and 30 hours
    // become 2 days and 6 hours. From 10:30 on March 7 that leads to 16:30 on March 9, although
    // the night between has only 23 hours in its day.
    await hours.fill('30');
    await forceResponse({ path, status: 500 });
    // On some phones, pressing the button leaves the focus in the field.
    await button(page, 'Continue').dispatchEvent('click');
    await answerDialog('Account expiration failed to changed');
    await expect(days).toHaveValue('2');
    await expect(hours).toHaveValue('6');
    await expect(page.getByText('Mar 9, 2037, 04:30 PM')).toBeVisible();

    // Choosing this after two failed attempts shows that the page still accepts changes and then
    // leaves once the request succeeds.
    await page.getByText('Never expire').click();
    await button(page, 'Continue').click();
    await answerDialog('Account expiration changed');
    await expect(page).toHaveURL('/mainmenu');
    // The failed attempts are recorded as well, which gives three bodies in the order of the
    // presses.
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
  // The content begins with the signature of a ZIP archive, the container of workbook files, so
  // the name and type of the file can't be relied on.
  await page.getByLabel('Select a CSV file').setInputFiles(csv('PK\x03\x04\na,b,c'));
  await button(page, 'Upload').click();
  await answerDialog('This file is a workbook.');
  // The first line is taken as the heading, so a file with just this line has no accounts and
  // nothing to execute.
  await page.getByLabel('Select a CSV file').setInputFiles(csv('HARBOR,ben.cole,2037-01-01'));
  await button(page, 'Upload').click();
  await expect(button(page, 'Execute')).toBeDisabled();
  await page.getByRole('banner').getByRole('button', { name: 'Back' }).click();
  // One line for each case: a date in another form, too few columns, semicolons with no date, a
  // correct line, and a line of bare commas that is skipped without a report.
  await page
    .getByLabel('Select a CSV file')
    .setInputFiles(
      csv(
        'head\nHARBOR,ben.cole,05/01/2037\nhalf,line\nHARBOR;nobody;\nHARBOR,tina.vale,2037-01-01\n,,',
      ),
    );
  await button(page, 'Upload').click();
  // Lines are counted from 1 with the heading included, which makes 'half,line' number 3.
  await expect(page.getByText('1 line was not read: 3')).toBeVisible();
  await expect(page.getByText('a date in another form')).toBeVisible();
  await button(page, 'Actions for HARBOR/ben.cole').press('Enter');
  await page.locator('ion-action-sheet').getByRole('button', { name: 'Delete' }).click();
  await expect(page.locator('ion-action-sheet')).toHaveCount(0);
  // The warning belongs to the deleted row and has to leave with it.
  await expect(page.getByText('a date in another form')).toHaveCount(0);
  await button(page, 'Execute').click();
  await answerDialog('These accounts will never end: HARBOR/nobody', 'Continue');
  // The s flag lets the dot match line breaks, since the two parts of the message may be on
  // separate lines.
  await answerDialog(/1 of 2 expirations changed.*Not changed: HARBOR\/nobody/s);
  await expect(page.getByText('User inexistent or unavailable')).toBeVisible();
  await expect(page.getByText('Expiration successfully changed')).toBeVisible();
  // The deleted ben.cole is absent, and the date goes out as it was written, without a time or
  // zone added.
  expect((await sentRequests('/batch/change-account-expiration'))[0].body).toEqual({
    userList: [
      { domain: 'HARBOR', userId: 'nobody', expirationIsoDateTime: '' },
      { domain: 'HARBOR', userId: 'tina.vale', expirationIsoDateTime: '2037-01-01' },
    ],
  });
  await button(page, 'Finish').click();
  await expect(page).toHaveURL('/mainmenu');
});

test('a user is removed from workflows', async ({ page, signIn, sentRequests, answerDialog }) => {
  const names = page.getByRole('listitem').getByRole('heading');
  await signIn('nora.park', target());
  await page.goto('/lcm/workflow-participation');
  // The name it finds doesn't contain the search text, so the search has to cover other details of
  // a workflow as well.
  await page.getByRole('searchbox').fill('R&D');
  await expect(names).toHaveText(['Écluse Keeper']);
  await page.getByRole('searchbox').fill('');
  // Clearing the search brings back all six, which the role filter below then narrows to two.
  await expect(names).toHaveCount(6);
  await button(page, 'Sort').click();
  await button(page, 'Filter').click();
  await page.getByRole('radio', { name: 'Role 2' }).check();
  await button(page, 'Done').click();
  // Both the texts and their order are compared. The accented É has to come before T, which
  // ascending order by character code would not give.
  await expect(names).toHaveText(['Écluse Keeper', 'Tug Mate']);

  await button(page, 'Export').click();
  // The wait starts before the click, because a download that begins before anyone listens would
  // be missed.
  const download = page.waitForEvent('download');
  await button(page, 'Download PDF').click();
  expect((await download).suggestedFilename()).toBe('HARBOR_tina.vale.pdf');
  // Read as latin1, each byte becomes one character, so binary content can't disturb the match on
  // the PDF header.
  expect(await readFile(await (await download).path(), 'latin1')).toMatch(/^%PDF-/);

  await button(page, 'Edit').click();
  // Selects the two rows that the filter leaves, not the six of the whole list, as the question
  // and the request confirm.
  await button(page, 'Select All').click();
  await button(page, 'Remove').click();
  await answerDialog('Are you sure you want to remove 2 item(s)?', 'Ok');
  await answerDialog('Workflow(s) removed with success');
  await expect(page).toHaveURL('/mainmenu');
  expect((await sentRequests(`${WORKFLOWS}/remove`))[0].body).toMatchObject({
    ...{ updateTime: '', isAdmin: true },
    workflows: [4, 5].map((workflowDetailID) => ({ workflowDetailID, isChecked: true })),
  });
});

test('a user requests the removal of access', async ({
  page,
  signIn,
  forceResponse,
  sentRequests,
  answerDialog,
}) => {
  await signIn('otto.quinn', byRequest);
  await page.goto('/lcm/remove-access');
  // With nothing selected, the press must end in a message and not in a request.
  await button(page, 'Remove').click();
  await answerDialog('Choose a privilege.');
  await page.getByText('Submit date: Never').click();
  await page.getByRole('checkbox', { name: 'VPN Access' }).check();
  // The selection has to survive a full reload, so it can't live in the page's memory alone.
  await page.reload();
  await expect(page.getByRole('checkbox', { name: 'VPN Access' })).toBeChecked();
  await forceResponse({ path: '/lcm/removeaccess', status: 500 });
  await button(page, 'Remove').click();
  await answerDialog(FAILED);
  // Sent again without selecting anything anew, which shows that the failure left the selection in
  // place.
  await button(page, 'Remove').click();
  await answerDialog('Success');
  await expect(page).toHaveURL('/mainmenu');
  // Index 0 is the attempt that failed. The two items are the one chosen by its text and the one
  // chosen by its checkbox.
  expect((await sentRequests('/lcm/removeaccess'))[1].body).toEqual({
    privilegeItems: [
      { privilegeID: 901, requestID: 2_100_901, selfRevoke: true },
      { privilegeID: 911, requestID: 2_100_911, selfRevoke: true },
    ],
    ...{ justification: 'New post', updateDateTime: LATER, isAdmin: false },
    ...{ targetDomain: 'HARBOR', targetUserId: 'tina.vale' },
  });
});

test(
  "a completed change isn't sent again, and going back doesn't offer it again",
  { tag: '@once' },
  async ({ page, signIn, sentRequests, answerDialog }) => {
    await signIn('otto.quinn', byRequest);
    await page.goto('/lcm/account-expiration/connectors');
    await button(page, 'Continue').click();
    await expect(page).toHaveURL('/lcm/account-expiration');
    // The previous page has the same button, and exists a moment longer.
    const send = page.locator('app-account-expiration ion-button', { hasText: 'Continue' });
    await send.click();
    await expect(page.getByText('request submitted')).toBeVisible();
    // Simulates a press just before the dialog covers the page.
    await send.dispatchEvent('click');
    await answerDialog('request submitted');
    await expect(page).toHaveURL('/mainmenu');
    // The second press on the button must not have produced another request, even though it came
    // while the dialog was opening.
    expect(await sentRequests('/user/tina.vale', 'POST')).toHaveLength(1);
    await page.goBack();
    // The steps after user selection are dropped from the history, so a new change has to begin
    // with a choice of user.
    await expect(page).toHaveURL('/lcm/account-expiration/userselection');
  },
);

test(
  'the calendar selects the day with the keyboard focus, and keeps the focus',
  { tag: '@once' },
  async ({ page, signIn }) => {
    // The page proposes one month from now, so the calendar opens on January 28, 2037, where the
    // keyboard steps start.
    await page.clock.setFixedTime('2036-12-28T10:30:00Z');
    await signIn('nora.park', target());
    await page.goto('/lcm/account-expiration');
    const date = button(page, /^Date and time of expiration/);
    await date.press('Enter');
    await button(page, /^Wednesday, January 28/).focus();
    // One week down from January 28 is February 4, so the arrow also has to carry the calendar
    // into the next month.
    await page.keyboard.press('ArrowDown');
    const reached = button(page, /^Wednesday, February 4/);
    await expect(reached).toBeFocused();
    await expect(reached).toHaveAttribute('aria-selected', 'true');
    await button(page, 'Next month').press('Enter');
    await expect(page.locator('.calendar-month-year-toggle')).toHaveText('March 2037');
    await page.keyboard.press('Tab');
    // The selected day moves along with the month, from February 4 to March 4, and Tab lands on it
    // and not on the first of the month.
    await expect(button(page, /^Wednesday, March 4/)).toBeFocused();
    // The focus stays in the dialog, also while months and years are displayed.
    await button(page, 'Show year picker').press('Enter');
    for (let press = 0; press < 4; press++) await page.keyboard.press('Tab');
    await expect(button(page, 'OK')).toBeFocused();
    await page.keyboard.press('Tab');
    await expect(button(page, 'Cancel')).toBeFocused();
    await button(page, 'OK').press('Enter');
    await expect(date).toContainText('Mar 4, 2037');
  },
);

test('every press on "Next month" counts, and days don\'t overlap', async ({ page, signIn }) => {
  await page.clock.setFixedTime('2036-12-28T10:30:00Z');
  await signIn('nora.park', target());
  await page.goto('/lcm/account-expiration');
  await button(page, /^Date and time of expiration/).click();
  // The calendar keeps the neighbouring months in the page as well, so the displayed one is picked
  // by position.
  const month = page.locator('.calendar-month').nth(1);
  const title = page.locator('.calendar-month-year-toggle');
  await expect(title).toHaveText('January 2037');
  // May 2037 spans six weeks.
  for (let press = 0; press < 4; press++) await button(page, 'Next month').click();
  await expect(title).toHaveText('May 2037');
  const [tenth, weekLater] = await Promise.all(
    ['10', '17'].map((day) => month.locator(`[data-day="${day}"]`).boundingBox()),
  );
  // Day 17 is directly below day 10. If its top is less than one cell height further down, the
  // rows overlap, which six weeks in a fixed space could cause.
  expect(weekLater!.y - tenth!.y).toBeGreaterThanOrEqual(tenth!.height);
});

test(
  'if data fails to load, the page reports it and nothing can be sent',
  { tag: '@once' },
  async ({ page, signIn, forceResponse }) => {
    await signIn('nora.park', target());
    // The fourth element is optional and defaults to null. The profile page is visited twice
    // because an empty object is an answer it could mistake for a profile.
    for (const [address, path, action, body = 'null'] of [
      ['update-profile', '/profiledata', 'Save', '{}'],
      ['update-profile', '/profiledata', 'Save'],
      ['remove-access', '/assignedPrivileges', 'Remove'],
      ['workflow-participation', WORKFLOWS, 'Export'],
      ['direct-reports', '/directreports', 'Review'],
    ]) {
      await forceResponse({ path, body });
      await page.goto(`/lcm/${address}`);
      await expect(page.getByText(FAILED)).toBeVisible();
      await expect(button(page, action)).toBeDisabled();
      // The forced answer is used up by the first load, so this request gets the real data and the
      // action becomes available.
      await button(page, 'Try again').click();
      await expect(button(page, action)).toBeEnabled();
    }

    // Works on direct-reports, where the loop ended. The removal gives Review a user whose details
    // it must load, and that load then fails.
    await button(page, 'Remove').click();
    await button(page, 'Walt Zane').click();
    await button(page, 'Remove').click();
    await forceResponse({ path: '/usersByGuid', status: 500 });
    await button(page, 'Review').click();
    await expect(page.getByText(FAILED)).toBeVisible();
    await expect(button(page, 'Confirm')).toBeDisabled();
  },
);

test(
  "the next user's page contains nothing of the previous user",
  { tag: '@once' },
  async ({ page, signIn, forceResponse, sentRequests, answerDialog }) => {
    // Writes the user straight into the tab's storage. The function runs in the browser and can't
    // see variables of the test, so the user is passed as an argument.
    const hand = (userId: string) =>
      page.evaluate(
        (next) => sessionStorage.setItem('targetLcmUser', JSON.stringify(next)),
        target({ userId }).stored.targetLcmUser,
      );
    // Returns to the page for another user. The page has stayed alive in the meantime.
    async function returnFor(userId: string) {
      // The entry is a button or a link depending on the layout, and either will do.
      await page
        .getByRole('button', { name: 'Move OU' })
        .or(page.getByRole('link', { name: 'Move OU' }))
        .click();
      // The storage changes only once the other page is displayed, so that the return is what
      // makes the first page notice the new user.
      await expect(page.getByRole('heading', { name: 'Move OU' })).toBeVisible();
      await hand(userId);
      await page.goBack();
    }
    await signIn('nora.park', target());
    await page.goto('/lcm/update-profile');
    await field(page, 'Last Name').fill('Marsh');
    await returnFor('xena.abbot');
    // The unsaved 'Marsh' was meant for tina.vale and must have given way to the name loaded for
    // xena.abbot.
    await expect(field(page, 'Last Name')).toHaveValue('Abbot');
    await button(page, 'Save').click();
    await answerDialog('HARBOR/xena.abbot');
    expect((await sentRequests('/users/xena.abbot', 'PATCH'))[0].body).toMatchObject({
      lastName: 'Abbot',
    });

    await hand('xena.abbot');
    await page.goto('/lcm/remove-access');
    await page.getByRole('checkbox', { name: 'Gate Card' }).check();
    // Set after the first list has loaded, so that it hits the load for the next user. The
    // previous user's list must not stay visible beneath the error.
    await forceResponse({ path: '/assignedPrivileges', status: 500 });
    await returnFor('ursula.west');
    await expect(page.getByText(FAILED)).toBeVisible();
    await expect(page.getByRole('checkbox')).toHaveCount(0);
    await button(page, 'Try again').click();
    // The next user has a privilege of the same name, which is why a selection carried over by
    // mistake would show here.
    await expect(page.getByRole('checkbox', { name: 'Gate Card' })).not.toBeChecked();
  },
);
