/*
 * Walks through the account actions of an administrator or a requester: disabling, enabling,
 * deleting, rehiring, transferring and moving users. A test either picks the user on the selection
 * page or seeds the session storage with targetOf, which lets it begin in the middle of an action.
 * The helpers press, entered and chooseReason wait for the page or the choice to be ready, because
 * the previous page lingers for a moment and often has a button of the same name. Results are
 * checked in the bodies that reached the server, in the dialogs and in what is left in storage.
 * The last group covers failures, going back and leaving early.
 */
import type { Locator, Page } from '@playwright/test';
import { expect, test } from '../../fixture';

/**
 * If the previous page has a button of the same name, pass the next page's element, because the previous page exists
 * a moment longer.
 */
const button = (place: Page | Locator, name: string | RegExp) =>
  place.getByRole('button', { name, exact: true });
const radio = (page: Page, name: string) => page.getByRole('radio', { name });
const number = (page: Page, unit: string) => page.getByRole('textbox', { name: `${unit} to move` });
/**
 * The extra fields are spread last, so a test can add to the defaults or replace them, for example
 * with isAdmin or a justification.
 */
const targetOf = (userId: string, more: object = {}) => ({
  stored: { targetLcmUser: { domain: 'HARBOR', userId, connectors: [4], ...more } },
});
/**
 * A missing key reads as null, the same as a stored null, so toBeNull holds once the app has
 * removed its entry.
 */
const storedIn = (page: Page, key: string) =>
  page.evaluate((key) => JSON.parse(sessionStorage.getItem(key) ?? 'null') as unknown, key);

async function pick(page: Page, name: string) {
  await page.getByRole('textbox', { name: /user/i }).fill(name);
  await page.getByRole('button', { name }).click();
}

/** Waits for the step before pressing its button, because the next step has its button in the same place. */
async function press(page: Page, step: string, name: string) {
  // The slash and the end of the address are both part of the pattern: 'user-action' doesn't match
  // an address that ends in 'adminaction'.
  await expect(page).toHaveURL(new RegExp(`/${step}$`));
  await button(page, name).click();
}

/** Waits until the page is visible. Tests find a page a moment earlier, before it has set its fields. */
async function entered(page: Page, name: string) {
  await expect(page.locator(name)).not.toHaveClass(/ion-page-invisible/);
}

async function chooseReason(page: Page, reason: string) {
  await button(page, 'Select Action').click();
  await radio(page, reason).click();
  // The button takes the name of the chosen reason. Waiting for that ensures the choice has been
  // applied before the caller continues.
  await expect(button(page, reason)).toBeVisible();
}

// The expected dates rely on this zone, which is one hour ahead of UTC in winter and two hours
// ahead in summer. Without it they would depend on the machine that runs the tests.
test.use({ timezoneId: 'Europe/Oslo' });

test('an administrator disables one account, and it is shown as disabled', async ({
  page,
  signIn,
  sentRequests,
  answerDialog,
  request,
}) => {
  await request.post('/__standin/tickets', { data: { on: false } });
  await signIn('nora.park');
  await page.goto('/lcm/disable/userselection');
  await pick(page, 'Victor Young');
  await press(page, 'adminaction', 'No');
  // Continuing without a reason must leave the user on the step with a message, so the reason is
  // chosen only after this attempt.
  await press(page, 'user-action', 'Continue');
  await expect(page.getByText('Please select disable reason and action')).toBeVisible();
  await chooseReason(page, 'Layoff');
  await button(page, 'Continue').click();

  // All three systems start out ticked. They are cleared so that the request can be shown to name
  // only the one picked afterwards.
  await expect(page.getByRole('checkbox', { checked: true })).toHaveCount(3);
  await button(page, 'Clear All').click();
  // Nothing is ticked at this point, so this press must not send anything. The check for exactly
  // one request further down would reveal it.
  await button(page, 'Continue').click();
  await page.getByRole('cell', { name: 'VICTOR_YOUNG' }).click();
  await button(page, 'Continue').click();
  await answerDialog('So long for now!');
  await expect(page).toHaveURL('/mainmenu');

  // Anything beyond the first request lands in others, which has to be empty.
  const [only, ...others] = await sentRequests('/enabedstate');
  expect([only.path, others]).toEqual([expect.stringContaining('/users/victor.young/'), []]);
  expect(only.body).toEqual({
    enable: false,
    disableTypeEnum: 2,
    useAsyncOperation: false,
    scheduledOperation: false,
    scheduledOperationDateTime: '',
    connectorList: ['Oracle OID'],
  });

  // Opening the enable action for the same user shows that the server has kept the change: exactly
  // one system is now labelled as disabled.
  await page.goto('/lcm/enable/userselection');
  await pick(page, 'Victor Young');
  await expect(page.locator('app-systems').getByLabel(/disabled/i)).toHaveCount(1);
});

test('a user is rehired with a typed password, into an OU found by search', async ({
  page,
  isMobile,
  signIn,
  sentRequests,
  answerDialog,
}) => {
  test.slow();
  // With the time standing still, the scheduled date can be compared exactly, however long the
  // steps take.
  await page.clock.setFixedTime('2027-06-01T08:00:00Z');
  await signIn('otto.quinn');
  await page.goto('/lcm/rehire/userselection');
  await pick(page, 'Ursula West');
  await entered(page, 'app-user-action');
  // Ninety minutes are carried over into the larger unit and become 1 hour and 30 minutes.
  await number(page, 'Minutes').fill('90');
  await expect(number(page, 'Hours')).toHaveValue('1');
  await expect(number(page, 'Minutes')).toHaveValue('30');
  await page.getByRole('textbox', { name: 'Justification' }).fill('Back from leave');
  await button(page, 'Continue').click();

  const password = page.getByRole('textbox', { name: 'Create a new password' });
  await page.getByRole('checkbox', { name: 'Reset Password' }).click();
  await radio(page, 'Create a new password').click();
  await password.fill('harbour');
  await button(page, 'Continue').click();
  // The first password is refused and the step stays open, so the same field can be filled again.
  await answerDialog('Please insert a valid password.');
  await password.fill('Lantern-77');
  await button(page, 'Continue').click();

  await expect(radio(page, 'Default None')).toBeDisabled();
  await radio(page, 'Another OU').click();
  await expect(page.getByRole('textbox')).toBeFocused();
  // The search text is a piece from the middle of the full name and ends in an ampersand, which
  // would cut the text short if it went into an address unescaped.
  await page.getByRole('textbox').fill('test/R&');
  await button(page, 'harbor.test/R&D').press('Enter');
  // The selected row disappears. By keyboard, the focus must not move to the button that clears the field.
  if (!isMobile) await expect(page.getByRole('textbox')).toBeFocused();
  await button(page, 'Continue').click();

  // The local time is 10:00, and 90 minutes later is 11:30. The pattern accepts any white space
  // before AM, because browsers may put a narrow no-break space there.
  await expect(page.getByText(/6\/1\/2027, 11:30:00\sAM/)).toBeVisible();
  // The typed password must not be written to either browser storage. This is checked on the
  // summary page, while the password is still waiting to be sent.
  expect(await page.evaluate(() => JSON.stringify([localStorage, sessionStorage]))).not.toContain(
    'Lantern',
  );
  await button(page, 'Submit Request').click();
  await answerDialog('Submit request to rehire?');
  await answerDialog('Success');
  await expect(page).toHaveURL('/mainmenu');

  // The date travels in UTC: 08:00 plus 90 minutes gives 09:30, the same moment as the 11:30 shown
  // on the page.
  const [{ body }] = await sentRequests('/rehire/domain/HARBOR/user/ursula.west');
  expect(body).toEqual({
    isAdmin: false,
    justification: 'Back from leave',
    enableDate: '2027-06-01T09:30:00.000Z',
    endDate: null,
    passwordAction: {
      chkResetPassword: true,
      chkResetPasswordNextLogon: false,
      chkRandomPassword: false,
      chkNewPassword: true,
      newPasswordTxt: 'Lantern-77',
    },
    ouAction: {
      currentOu: false,
      defaultOu: false,
      priorOu: false,
      specifiedOu: true,
      ouDn: 'OU=R&D,DC=harbor,DC=test',
      ouCanonical: 'harbor.test/R&D',
    },
  });
  // Once the request has succeeded, the selected OU is removed, so that a later rehire doesn't
  // begin with it.
  expect(await storedIn(page, 'rehireSelectedOu')).toBeNull();
});

test('a user is transferred to a role, starting from the summary page', async ({
  page,
  signIn,
  sentRequests,
  answerDialog,
}) => {
  await signIn('nora.park', targetOf('tina.vale', { isAdmin: true }));
  // The summary is opened without a chosen role, and the app leads to the role list instead, which
  // is what the next line waits for.
  await page.goto('/lcm/transfer/summary-action');
  await press(page, 'user-role-list', 'Next');
  await answerDialog('Please, select a role to continue');
  // The role may be further down than the rows loaded so far, so the test keeps scrolling to the
  // last one until it appears.
  await expect(async () => {
    await page.getByRole('radio').last().scrollIntoViewIfNeeded();
    await expect(radio(page, 'Warehouse Lead')).toBeVisible({ timeout: 500 });
  }).toPass();
  await radio(page, 'Warehouse Lead').click();
  await button(page, 'Next').click();

  await button(page, /^Role Info/).click();
  await button(page, 'Show assigned Privileges').click();
  await expect(page.getByText('Warehouse Lead Desk')).toBeVisible();
  await page.locator('ion-modal').getByRole('button', { name: 'Back' }).click();
  await button(page, 'Export').click();
  // The download is awaited from before the click, since it could otherwise begin unnoticed.
  const download = page.waitForEvent('download');
  await button(page, 'Download PDF').click();
  expect((await download).suggestedFilename()).toBe('transfer_user_summary.pdf');

  await button(page, 'Submit Request').click();
  await answerDialog('Submit request to transfer user?');
  await answerDialog('Success');
  // The whole list is compared, so the request must have been sent exactly once. Without a
  // schedule, the enable date is null.
  expect(
    (await sentRequests('/transfer/domain/HARBOR/user/tina.vale')).map(({ body }) => body),
  ).toEqual([{ roleId: 2023, justification: '', enableDate: null, endDate: null, isAdmin: true }]);
  expect(await storedIn(page, 'transferUserSelectedRole')).toBeNull();
});

test('a move to another OU is scheduled across a clock change', async ({
  page,
  signIn,
  forceResponse,
  sentRequests,
  answerDialog,
}) => {
  // This is 12:00 local time on the day before the clocks go forward.
  await page.clock.setFixedTime('2027-03-27T11:00:00Z');
  await signIn('otto.quinn', targetOf('tina.vale', { justification: 'New desk' }));
  await page.goto('/lcm/move-ou/user-action');
  // The 24 hours become 1 day, and that day counts by the calendar: with the 5 minutes added, the
  // result is 12:05 on the next day at +02:00, although only 23 hours and 5 minutes lie between
  // the two moments.
  await number(page, 'Hours').fill('24');
  await expect(number(page, 'Days')).toHaveValue('1');
  await expect(number(page, 'Hours')).toHaveValue('0');
  await number(page, 'Minutes').fill('5');
  await button(page, 'Continue').click();

  const field = page.getByRole('textbox', { name: 'Destination OU' });
  await entered(page, 'app-move-ou');
  await field.fill('Night Shift');
  // The text is replaced and then typed on letter by letter. The field must end up with exactly
  // that, whatever the search for the earlier text does in the meantime.
  await field.fill('Night ');
  await field.pressSequentially('Watch');
  await expect(field).toHaveValue('Night Watch');
  // Only one search fails, so the retry finds the OU without the text being typed again.
  await forceResponse({ path: '/search/fin', status: 500 });
  await field.fill('fin');
  await button(page, 'Try again').click();
  await expect(button(page, 'harbor.test/Finance')).toBeVisible();
  await button(page, 'Continue').click();
  // A full name typed in other letter case still counts as the listed OU: the request below
  // carries the distinguished name of Finance.
  await field.fill('HARBOR.test/finance');
  const path = '/ou/domain/HARBOR/user/tina.vale';
  await forceResponse({
    method: 'POST',
    path,
    body: { responseCode: -3, message: 'It is protected.' },
  });
  // The server refuses this move. The form has to stay usable, since a different OU is entered and
  // sent from the same page.
  await button(page, 'Continue').click();
  await answerDialog('It is protected.');
  // The full name of an OU is typed before the OU is listed.
  await field.fill('harbor.test/sales');
  await expect(page.locator('ion-item[aria-current]')).toHaveText('harbor.test/Sales');
  await button(page, 'Continue').click();
  await answerDialog('Success');

  const move = {
    newOU: 'OU=Finance,DC=harbor,DC=test',
    justification: 'New desk',
    updateTime: '2027-03-28T12:05:00+02:00',
    isAdmin: false,
  };
  // Both attempts appear in the order sent, the refused one first, and differ only in the OU.
  expect((await sentRequests(path, 'POST')).map(({ body }) => body)).toEqual([
    move,
    { ...move, newOU: 'OU=Sales,DC=harbor,DC=test' },
  ]);
});

test('a number corrected on a second visit is used, even if its field keeps the focus', async ({
  page,
  signIn,
}) => {
  await page.clock.setFixedTime('2027-06-01T08:00:00Z');
  await signIn('otto.quinn', targetOf('tina.vale', { justification: 'New desk' }));
  await page.goto('/lcm/move-ou/user-action');
  await number(page, 'Days').fill('3');
  await button(page, 'Continue').click();
  await entered(page, 'app-move-ou');
  await page.goBack();
  await entered(page, 'app-user-action');
  // The three days of the first visit are taken back. Had they been kept, the stored date would
  // fall on 4 June instead of 1 June at 11:30.
  await number(page, 'Days').fill('0');
  await number(page, 'Minutes').fill('90');
  // On some phones, tapping a button doesn't move the focus.
  const options = page.locator('app-user-action');
  // A click made by script leaves the focus in the minutes field, so the page can't rely on the
  // field losing it to take over the number.
  await button(options, 'Continue').evaluate((element) => (element as HTMLElement).click());
  await expect(options).toBeHidden();
  // The fields normalize their numbers one second after the last keystroke.
  await page.waitForTimeout(1500);
  // The date must still be right after the delayed normalizing has run on a page that is already
  // hidden.
  expect(await storedIn(page, 'targetLcmUser')).toMatchObject({
    mainSchDateTime: '2027-06-01T11:30:00+02:00',
    passed: ['user-action'],
  });
});

test.describe('failures and interruptions', { tag: '@once' }, () => {
  test("a user can't be selected if their permissions are unknown, and slow permissions are awaited", async ({
    page,
    signIn,
    forceResponse,
    answerDialog,
  }) => {
    test.slow();
    await signIn('nora.park');
    await page.goto('/lcm/transfer/userselection');
    // The three users fail for different reasons: no account information, no privileges from a
    // role, and a server error. None of them may end up in storage as the selected user.
    await pick(page, 'Walt Zane');
    await answerDialog('Could not find account Information for walt zane');
    await pick(page, 'Victor Young');
    await answerDialog("Can't Transfer a User Who Has No Existing Role-Assigned Privileges");
    await forceResponse({ path: '/user-has-privileges-assigned', status: 500 });
    await pick(page, 'Tina Vale');
    await answerDialog('Something went wrong. Please try again later.');
    expect(await storedIn(page, 'targetLcmUser')).toBeNull();

    await page.goto('/lcm/direct-reports/userselection');
    await pick(page, 'Xena Abbot');
    await answerDialog('You do not have permissions to Update Direct Reports.');
    await expect(page).toHaveURL('/mainmenu');

    // This promise works as a gate: requests for authorization wait at it until letThrough is
    // called.
    const { promise: isLetThrough, resolve: letThrough } = Promise.withResolvers<void>();
    await page.route(/authorization/i, (route) => isLetThrough.then(() => route.continue()));
    await page.goto('/lcm/update-profile/userselection');
    // The wait is registered before the user is picked, because the response could otherwise
    // arrive first.
    const rights = page.waitForResponse(/api\/users\/(lcm-)?operation/);
    await pick(page, 'Xena Abbot');
    await rights;
    // The gate opens only after the other permissions have been answered, so a page that didn't
    // wait for the slow ones would have decided without them. The stored isAdmin shows that they
    // were used.
    letThrough();
    await expect(page).toHaveURL('/lcm/update-profile');
    expect(await storedIn(page, 'targetLcmUser')).toMatchObject({ isAdmin: true });
  });

  test('deleting an account uses nothing of the previously selected user, even if the systems fail to load', async ({
    page,
    signIn,
    forceResponse,
    sentRequests,
    answerDialog,
  }) => {
    test.slow();
    await signIn('nora.park');
    await page.goto('/lcm/delete/userselection');
    // The first user gets a reason, a schedule and a justification on purpose, so that there is
    // something that could leak into the deletion of the second user.
    await pick(page, 'Tina Vale');
    await press(page, 'adminaction', 'Yes');
    await chooseReason(page, 'Termination');
    await radio(page, 'Schedule').first().click();
    await button(page, 'Continue').click();
    await page.getByRole('textbox', { name: 'Justification' }).fill('Left');
    await button(page, 'Continue').click();
    // A scheduled disabling doesn't go together with a deletion, so the step insists on disabling
    // now before it lets the user continue.
    await expect(page.getByText('you have to select disable account now')).toBeVisible();
    await radio(page, 'Disable Now').click();
    await button(page, 'Continue').click();
    await answerDialog('permenantly', 'Continue');
    await expect(page.getByRole('cell', { name: 'TINA_VALE' })).toBeVisible();

    await button(page, 'Back').click();
    await expect(button(page, 'Termination')).toBeVisible();
    // The menu clears the selected user. Otherwise, an entry that requires MFA would open for that user.
    await button(page, 'Delete Account').click();
    await expect(page).toHaveURL('/lcm/delete/userselection');
    expect(await storedIn(page, 'targetLcmUser')).toBeNull();

    await pick(page, 'Xena Abbot');
    await press(page, 'adminaction', 'No');
    await chooseReason(page, 'Layoff');
    await expect(page.locator('app-systems:visible')).toBeVisible();
    // An answer without a list of systems counts as a failed load: the page offers a retry, shows
    // no checkboxes and blocks Continue. Otherwise it would look as if the user had no systems.
    await forceResponse({ path: '/xena.abbot/connectors', body: { response: null } });
    await button(page, 'Continue').click();
    await answerDialog('permenantly', 'Continue');
    await expect(button(page, 'Try again')).toBeVisible();
    await expect(page.getByRole('checkbox')).toHaveCount(0);
    // The search is limited to this element because the previous page, which also has a Continue
    // button, may still exist.
    await expect(button(page.locator('app-user-selection-for'), 'Continue')).toBeDisabled();
    await button(page, 'Try again').click();
    // The systems come ticked, so this click takes HARBOR out, and the final request lists the
    // other two.
    await page.getByRole('checkbox', { name: 'HARBOR' }).click();

    await forceResponse({
      path: '/account',
      body: { responseCode: -1, message: '<b>In use.</b>' },
    });
    await button(page, 'Continue').click();
    // The text must be exactly this, so the tags of the server's message may not show up in the
    // alert.
    await expect(page.getByRole('alert')).toHaveText('In use.');
    await forceResponse({ path: '/account', status: 500 });
    await button(page, 'Continue').click();
    await expect(page.getByRole('alert')).toContainText('Something went wrong.');
    await button(page, 'Continue').click();
    await answerDialog('Hasta la vista baby!');
    // The failed attempts are recorded as well, so only the last request is compared. Its type 2
    // comes from Layoff, as in the disabling test, and not from the Termination chosen for the
    // first user.
    expect((await sentRequests('/account')).at(-1)).toMatchObject({
      path: expect.stringContaining('xena.abbot'),
      body: { disableTypeEnum: 2, connectorList: ['Oracle OID', 'Google Apps'] },
    });
  });

  test("a system without a name is reported, because the server can't be told to change it", async ({
    forceResponse,
    page,
    signIn,
    sentRequests,
    answerDialog,
  }) => {
    // The position is added to 4, which gives HARBOR the number 4 and the nameless system 5.
    const systemConnectors = ['HARBOR', null].map((connectorName, at) => ({
      connectorId: at + 4,
      connectorName,
    }));
    await signIn('nora.park', targetOf('ursula.west', { isAdmin: true }));
    const path = '/ursula.west/connectors';
    await forceResponse({ path, body: { response: { systemConnectors } }, times: 0 });
    await page.goto('/lcm/enable/connectors');
    await button(page, 'Continue').click();
    await expect(page.getByRole('alert')).toContainText('has no name');
    // The nameless system is unticked, after which the rest can be sent.
    await page.getByRole('checkbox').last().click();
    await button(page, 'Continue').click();
    await answerDialog('Back in action!');
    // Comparing with an array of one also proves that the first press of Continue sent nothing.
    expect((await sentRequests('/enabedstate')).map(({ body }) => body)).toMatchObject([
      { connectorList: ['HARBOR'] },
    ]);
  });

  test('acting directly discards the date and the justification of a request', async ({
    page,
    signIn,
    sentRequests,
    answerDialog,
  }) => {
    // The user is seeded with values that only a request would have, a date in the future and a
    // justification.
    const ofRequest = { mainSchDateTime: '2031-01-01T09:00:00Z', justification: 'Back' };
    await signIn('nora.park', targetOf('ursula.west', ofRequest));
    await page.goto('/lcm/enable/adminaction');
    // Answering No means acting directly, without a request. The old justification must be emptied
    // and the date ignored, or the change would be scheduled for 2031 instead of happening now.
    await button(page, 'No').click();
    await expect(page.getByRole('checkbox')).toHaveCount(3);
    expect(await storedIn(page, 'targetLcmUser')).toMatchObject({ justification: '' });
    await button(page, 'Continue').click();
    await answerDialog('Back in action!');
    const [{ body }] = await sentRequests('/enabedstate');
    expect(body).toMatchObject({ scheduledOperation: false, scheduledOperationDateTime: '' });
  });

  test("going back doesn't open the deletion of another user", async ({ page, signIn }) => {
    test.slow();
    await signIn('nora.park', targetOf('tina.vale', { isAdmin: true, reasonId: 0 }));
    // The deletion is left in two ways, by starting it again and by starting a different action.
    // In both cases, going back must not reach the steps of a deletion with the newly picked user
    // filled in.
    for (const entry of ['Delete Account', 'Enable Account']) {
      await page.goto('/lcm/delete/user-action');
      if (entry === 'Enable Account') await chooseReason(page, 'Layoff');
      await button(page, 'Continue').click();
      await page.locator('ion-modal').getByRole('button', { name: 'Continue' }).click();
      await expect(page).toHaveURL('/lcm/delete/connectors');
      await button(page, entry).click();
      await pick(page, 'Xena Abbot');
      await press(page, 'adminaction', 'No');
      await expect(page).not.toHaveURL(/adminaction/);
      // The user may already be on the page where going back ends. Opening another page first prevents the test from
      // passing too early.
      await page.getByRole('button', { name: 'Edit profile' }).click();
      await expect(page).toHaveURL('/profile');
      // Four steps are taken back in one jump. Single steps would stop on the pages between and
      // could be redirected there.
      await page.evaluate(() => history.go(-4));
      await expect(page.getByRole('heading', { name: 'Delete Account' })).toBeVisible();
      await expect(page).toHaveURL('/lcm/delete/userselection');
    }
  });

  // Each case names the menu entry, the last page of its action and the step that the app must
  // show instead while that step hasn't been completed.
  for (const [entry, lastPage, missing] of [
    ['Change Account Expiration', 'account-expiration', 'account-expiration/connectors'],
    ['Rehire', 'rehire/summary-action', 'rehire/user-action'],
  ]) {
    test(`the last page of "${entry}" opens only after its previous steps are completed for this user`, async ({
      page,
      signIn,
    }) => {
      // The last page is first opened for one user and the action is then started for another, so
      // that completed steps could wrongly be carried over.
      await signIn('nora.park', targetOf('ursula.west', { isAdmin: true }));
      await page.goto(`/lcm/${lastPage}`);
      await button(page, entry).click();
      await pick(page, 'Victor Young');
      await press(page, 'adminaction', 'No');
      await expect(page).toHaveURL(`/lcm/${missing}`);
      await page.goto(`/lcm/${lastPage}`);
      // Waiting for the heading gives the app time to load and redirect before the address is
      // checked.
      await expect(page.getByRole('heading', { name: entry })).toBeVisible();
      await expect(page).toHaveURL(`/lcm/${missing}`);
    });
  }

  test("a user who leaves the page sees the result, isn't brought back, and can't send the change again", async ({
    page,
    signIn,
    forceResponse,
    sentRequests,
    answerDialog,
  }) => {
    test.slow();
    await signIn('nora.park');
    await page.goto('/lcm/move-ou/userselection');
    await pick(page, 'Tina Vale');
    await press(page, 'adminaction', 'No');
    await entered(page, 'app-move-ou');
    await page.getByRole('textbox', { name: 'Destination OU' }).fill('fin');
    await button(page, 'harbor.test/Finance').click();
    const path = '/ou/domain/HARBOR/user/tina.vale';
    // The two seconds leave enough time to go to the profile while the move is still on its way.
    await forceResponse({ method: 'POST', path, delayMs: 2000 });
    await button(page, 'Continue').click();
    await page.getByRole('button', { name: 'Edit profile' }).click();
    // The dialog names the domain and the user, because the page that would show whom the result
    // concerns is no longer open.
    await answerDialog(/HARBOR\/tina.vale\s*Success/);
    await expect(page).toHaveURL('/profile');
    expect(await sentRequests(path, 'POST')).toHaveLength(1);
    await page.goBack();
    // Going back passes over the form and ends at the selection, so the finished move can't be
    // submitted a second time.
    await expect(page).toHaveURL('/lcm/move-ou/userselection');
  });

  test('a refusal is reported even if the user has gone back', async ({
    page,
    signIn,
    answerDialog,
  }) => {
    // The reasonId 0 is shown as Termination, so Continue works at once without a reason being
    // chosen.
    await signIn('nora.park', targetOf('tina.vale', { isAdmin: true, reasonId: 0 }));
    await page.goto('/lcm/disable/user-action');
    await button(page, 'Continue').click();
    await expect(page.getByRole('checkbox')).toHaveCount(3);
    // The answer is held inside the handler until the earlier page is visible again, which
    // guarantees that the refusal arrives after the user has gone back.
    await page.route(/enabedstate/, async (route) => {
      await page.goBack();
      await expect(button(page, 'Termination')).toBeVisible();
      await route.fulfill({ json: { responseCode: -1, message: 'In use.' } });
    });
    await button(page.locator('app-user-selection-for'), 'Continue').click();
    await answerDialog(/HARBOR\/tina.vale\s*In use./);
  });

  test("OUs that fail to load or to be searched aren't shown as missing", async ({
    page,
    signIn,
    forceResponse,
  }) => {
    await signIn('nora.park', targetOf('ursula.west', { isAdmin: true }));
    await forceResponse({ path: '/prior/domain/HARBOR/user/ursula.west', status: 500 });
    await page.goto('/lcm/rehire/ou-action');
    // A prior OU that couldn't be read must be named as such and can't be chosen. The retry then
    // enables it with its real name.
    await expect(radio(page, 'Prior OU Could not be loaded')).toBeDisabled();
    await button(page, 'Try again').click();
    await expect(radio(page, 'Prior OU harbor.test/R&D')).toBeEnabled();

    await radio(page, 'Another OU').click();
    // The answer arrives but holds no list, which has to be reported as an error. Only the later
    // search, which really finds nothing, may say so.
    await forceResponse({ path: '/search/sales', body: 'null' });
    await page.getByRole('textbox').fill('sales');
    await expect(page.getByRole('alert')).toContainText('Something went wrong.');
    await expect(page.getByText('No results found')).toHaveCount(0);
    await page.getByRole('textbox').fill('nowhere');
    await expect(page.getByText('No results found')).toBeVisible();
  });

  test('a rehire keeps its selections after a failure, but not for another user', async ({
    page,
    signIn,
    forceResponse,
    sentRequests,
    answerDialog,
  }) => {
    test.slow();
    await signIn('nora.park', targetOf('ursula.west', { isAdmin: true }));
    await page.goto('/lcm/rehire/password-action');
    const reset = page.getByRole('checkbox', { name: 'Reset Password' });
    const password = page.getByRole('textbox', { name: 'Create a new password' });
    await reset.click();
    await radio(page, 'Create a new password').click();
    // The euro sign makes an otherwise accepted password invalid. The same password without it
    // passes directly afterwards.
    await password.fill('Lantern-77€');
    await button(page, 'Continue').click();
    await answerDialog('a character that the server cannot read');
    await password.fill('Lantern-77');
    await button(page, 'Continue').click();

    await radio(page, 'Another OU').click();
    await page.getByRole('textbox').fill('sales');
    await button(page, 'harbor.test/Sales').click();
    // Changing the text after a choice drops that choice. The new text is no full name of an OU,
    // so Continue has to refuse it instead of sending Sales.
    await page.getByRole('textbox').fill('harbor.test/Sales/O');
    await button(page, 'Continue').click();
    await expect(page.getByRole('alert')).toHaveText('Select a OU');
    await radio(page, 'Prior OU').click();
    await button(page, 'Continue').click();

    await forceResponse({ path: '/rehire/domain/HARBOR/user/ursula.west', status: 500 });
    await button(page, 'Submit Request').click();
    await answerDialog('Submit request to rehire?');
    // The pattern covers the dialog from start to end, so nothing but the message and its button
    // may appear.
    await answerDialog(/^\s*Something went wrong\.\s*OK\s*$/);
    // Each step back must show what was chosen before the failure, including the password, so that
    // the rehire can be sent again without filling in everything anew.
    await page.goBack();
    await expect(radio(page, 'Prior OU')).toBeChecked();
    await page.goBack();
    await expect(password).toHaveValue('Lantern-77');
    // The buttons are looked up inside their own pages, since several steps with a Continue button
    // exist at the same time here.
    await button(page.locator('app-password-action'), 'Continue').click();
    await button(page.locator('app-ou-action'), 'Continue').click();
    await expect(page).toHaveURL(/summary-action/);

    // Selects another user, as another action would.
    await page.evaluate(() =>
      sessionStorage.setItem('targetLcmUser', '{"domain":"HARBOR","userId":"dora.dell"}'),
    );
    await page.goBack();
    // The steps notice that the user is a different one and return to the default, the current OU,
    // instead of the prior OU chosen for the first user.
    await expect(radio(page, 'Current OU harbor.test/Operations')).toBeChecked();
    await button(page, 'Continue').click();
    await button(page, 'Submit Request').click();
    await answerDialog('Submit request to rehire?');
    await answerDialog('Success');
    const [{ body }] = await sentRequests('/rehire/domain/HARBOR/user/dora.dell');
    // The password typed for the first user must not reach the second one, so the body may not
    // contain this part at all.
    expect(body).not.toHaveProperty('passwordAction');
  });
});
