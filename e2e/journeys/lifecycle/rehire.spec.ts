/*
 * Leads a rehire through its steps, from user selection, delay, password and OU to the summary,
 * and checks the request that comes out. Each step leaves its choices for the next ones, so the
 * tests also go back, fail and switch users midway to see which choices are kept. A typed password
 * must reach the request but not the browser's storage, and choices made for one user must not
 * reach another. The long tests triple their time limit.
 */
import { expect, test } from '../../fixture';
import { button, radio, storedInTab } from '../../pages/controls';
import { delayField, selectUser, waitForPage, withTargetUser } from '../../pages/lifecycle';

test.use({ timezoneId: 'Europe/Oslo' });

test('a user is rehired with a typed password, into an OU found by search', async ({
  page,
  isMobile,
  signIn,
  sentRequests,
  answerDialog,
}) => {
  test.slow();
  await page.clock.setFixedTime('2027-06-01T08:00:00Z');
  await signIn('otto.quinn');
  await page.goto('/lcm/rehire/userselection');
  await selectUser(page, 'Ursula West');
  await waitForPage(page, 'app-user-action');
  // Ninety minutes turn into 1 hour and 30 minutes. From 10:00 in Oslo that is 11:30, which the
  // summary shows as local time and the request carries as 09:30 UTC.
  await delayField(page, 'Minutes').fill('90');
  await expect(delayField(page, 'Hours')).toHaveValue('1');
  await expect(delayField(page, 'Minutes')).toHaveValue('30');
  await page.getByRole('textbox', { name: 'Justification' }).fill('Back from leave');
  await button(page, 'Continue').click();

  const password = page.getByRole('textbox', { name: 'Create a new password' });
  await page.getByRole('checkbox', { name: 'Reset Password' }).click();
  await radio(page, 'Create a new password').click();
  await password.fill('harbour');
  // The short password is refused in a dialog and the step stays open, so it can be corrected in
  // place.
  await button(page, 'Continue').click();
  await answerDialog('Please insert a valid password.');
  await password.fill('Lantern-77');
  await button(page, 'Continue').click();

  await expect(radio(page, 'Default None')).toBeDisabled();
  await radio(page, 'Another OU').click();
  await expect(page.getByRole('textbox')).toBeFocused();
  // The text comes from the middle of the full name, so the search can't be limited to the
  // beginning, and its & has to survive being sent in an address.
  await page.getByRole('textbox').fill('test/R&');
  await button(page, 'harbor.test/R&D').press('Enter');
  // The selected row disappears. By keyboard, the focus must not move to the button that clears the
  // field.
  if (!isMobile) await expect(page.getByRole('textbox')).toBeFocused();
  await button(page, 'Continue').click();

  // The \s also accepts the narrow no-break space that some browsers put before AM.
  await expect(page.getByText(/6\/1\/2027, 11:30:00\sAM/)).toBeVisible();
  // Checked before the request is sent, while the password still has to be kept somewhere. Both
  // stores are searched as one text.
  expect(await page.evaluate(() => JSON.stringify([localStorage, sessionStorage]))).not.toContain(
    'Lantern',
  );
  await button(page, 'Submit Request').click();
  await answerDialog('Submit request to rehire?');
  await answerDialog('Success');
  await expect(page).toHaveURL('/mainmenu');

  const [{ body }] = await sentRequests('/rehire/domain/HARBOR/user/ursula.west');
  // Exactly one of the OU flags is true, and the OU is given in both notations. The password flags
  // likewise agree with the typed password.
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
  // The chosen OU is removed after success, so the next rehire in this tab doesn't begin with it.
  expect(await storedInTab(page, 'rehireSelectedOu')).toBeNull();
});

test.describe('failures and interruptions', { tag: '@once' }, () => {
  test("OUs that fail to load or to be searched aren't shown as missing", async ({
    page,
    signIn,
    forceResponse,
  }) => {
    await signIn('nora.park', withTargetUser('ursula.west', { isAdmin: true }));
    // Has to precede the navigation, because the prior OU is requested as the page opens.
    await forceResponse({ path: '/prior/domain/HARBOR/user/ursula.west', status: 500 });
    await page.goto('/lcm/rehire/ou-action');
    await expect(radio(page, "Prior OU Couldn't load")).toBeDisabled();
    await button(page, 'Try again').click();
    await expect(radio(page, 'Prior OU harbor.test/R&D')).toBeEnabled();

    await radio(page, 'Another OU').click();
    // An answer of null isn't an empty result. It must be reported as an error, while the search
    // for 'nowhere' below shows what a real lack of results looks like.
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
    await signIn('nora.park', withTargetUser('ursula.west', { isAdmin: true }));
    await page.goto('/lcm/rehire/password-action');
    const reset = page.getByRole('checkbox', { name: 'Reset Password' });
    const password = page.getByRole('textbox', { name: 'Create a new password' });
    await reset.click();
    await radio(page, 'Create a new password').click();
    // The last character is what makes this password unacceptable, as the same text without it
    // passes.
    await password.fill('Lantern-77€');
    await button(page, 'Continue').click();
    await answerDialog('an unsupported character');
    await password.fill('Lantern-77');
    await button(page, 'Continue').click();

    await radio(page, 'Another OU').click();
    await page.getByRole('textbox').fill('sales');
    await button(page, 'harbor.test/Sales').click();
    // Editing the text after a choice cancels the choice, so Continue asks for an OU and doesn't
    // send the one picked before.
    await page.getByRole('textbox').fill('harbor.test/Sales/O');
    await button(page, 'Continue').click();
    await expect(page.getByRole('alert')).toHaveText('Select a OU');
    await radio(page, 'Prior OU').click();
    await button(page, 'Continue').click();

    await forceResponse({ path: '/rehire/domain/HARBOR/user/ursula.west', status: 500 });
    await button(page, 'Submit Request').click();
    await answerDialog('Submit request to rehire?');
    // Anchored at both ends, so the dialog may hold the message and its button but no technical
    // details.
    await answerDialog(/^\s*Something went wrong\.\s*OK\s*$/);
    await page.goBack();
    await expect(radio(page, 'Prior OU')).toBeChecked();
    await page.goBack();
    // The password is still there two steps back, so a failed request doesn't force the user to
    // type it again.
    await expect(password).toHaveValue('Lantern-77');
    // The page being left can still be present for a moment with a button of the same name, so
    // each press is limited to its own step.
    await button(page.locator('app-password-action'), 'Continue').click();
    await button(page.locator('app-ou-action'), 'Continue').click();
    await expect(page).toHaveURL(/summary-action/);

    // Selects another user, as another action would.
    await page.evaluate(() =>
      sessionStorage.setItem('targetLcmUser', '{"domain":"HARBOR","userId":"dora.dell"}'),
    );
    await page.goBack();
    // The stored user has changed, so the earlier choice of the prior OU is dropped and the page
    // starts again from the current OU of dora.dell.
    await expect(radio(page, 'Current OU harbor.test/Operations')).toBeChecked();
    await button(page, 'Continue').click();
    await button(page, 'Submit Request').click();
    await answerDialog('Submit request to rehire?');
    await answerDialog('Success');
    const [{ body }] = await sentRequests('/rehire/domain/HARBOR/user/dora.dell');
    // The password was typed for ursula.west. Its absence here shows that it wasn't carried over
    // to the other user.
    expect(body).not.toHaveProperty('passwordAction');
  });
});
