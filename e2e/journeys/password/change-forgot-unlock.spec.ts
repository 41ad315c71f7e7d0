/*
 * Takes users through changing and resetting passwords and unlocking accounts, from the choice of
 * systems to the result of each one. The reset and unlock paths first ask for a code, and that
 * proof is tied to one menu entry, ends after five minutes without activity and ends once the user
 * can sign in again. The helpers bring a page to a given step, then tests force answers, move the
 * clock or go back in the history. Several tests also check that passwords leave no trace in
 * fields, storage or addresses.
 */
import type { Page } from '@playwright/test';
import { MenuId } from '../../../src/app/core/constants/menu-ids.ts';
import { expect, test } from '../../fixture';
import { field, topmostButton } from '../../pages/controls';

/** Returns the values of all fields, also of those on pages below the visible one. */
function typed(page: Page) {
  // Empty values are filtered out, so an empty array means that no field holds text any more.
  return page
    .locator('ion-input input')
    .evaluateAll((fields) =>
      fields.map((field) => (field as HTMLInputElement).value).filter(Boolean),
    );
}

/** Opens a page like the menus do, and verifies the user's identity by SMS. */
async function open(page: Page, address: string) {
  // The address has to be that of a page that asks for the code, because the last line waits for
  // the list of systems that follows it.
  await page.goto(address);
  await field(page, 'Enter verification code').fill('1234');
  await topmostButton(page, 'Continue').click();
  await expect(page).toHaveURL(/\/connectors$/);
}

/** Goes from the sign-in page to the systems for which anna.reed can set a new password. */
async function forgetPassword(page: Page) {
  await page.goto('/login');
  await field(page, 'Username or email').fill('anna.reed@harborline.test');
  await topmostButton(page, 'Next').click();
  await page.getByText('Forgot Password').click();
  await page.getByRole('checkbox').click();
  await field(page, 'Enter verification code').fill('1234');
  await topmostButton(page, 'Continue').click();
  await expect(page).toHaveURL('/pm/forgot/connectors');
}

async function openChange(page: Page) {
  await page.goto('/pm/change/connectors');
  // Needs a signed-in user. It keeps the proposed systems and leaves both new password fields
  // empty for the caller.
  await topmostButton(page, 'Continue').click();
  await field(page, 'Old Password:').fill('Harbor!2023');
}

async function typeTwice(page: Page, password: string) {
  await field(page, 'New Password:').fill(password);
  await field(page, 'Confirm:').fill(password);
}

test('a locked-out user unlocks their accounts, except on a system that refuses', async ({
  forceResponse,
  page,
}) => {
  test.slow();
  // Used twice, first to meet the lock and at the end to prove that it is gone. It needs an open
  // sign-in page.
  const signIn = async () => {
    await field(page, 'Username or email').fill('finn.gray@harborline.test');
    await topmostButton(page, 'Next').click();
    await field(page, 'Password').fill('Harbor!2023');
    await topmostButton(page, 'Sign In').click();
  };
  await page.goto('/login');
  await signIn();
  await expect(page.getByRole('alert')).toHaveText('Your account is locked.');
  await topmostButton(page, 'Unlock Account').click();
  await page.getByRole('checkbox').click();
  await field(page, 'Enter verification code').fill('1234');
  await topmostButton(page, 'Continue').click();
  await expect(page).toHaveURL('/pm/unlock/connectors');
  // The user signs in with HARBOR, so unlocking other systems isn't enough.
  const canSignIn = page.getByRole('group', { name: 'You can sign in now.' });
  await page.getByRole('checkbox', { name: 'HARBOR' }).uncheck();
  await topmostButton(page, 'Continue').click();
  // The absence of canSignIn would also hold before the answer arrives, so the Done button is
  // awaited first.
  await expect(topmostButton(page, 'Done')).toBeVisible();
  await expect(canSignIn).toHaveCount(0);
  await page.getByRole('checkbox', { name: 'HARBOR' }).check();
  await topmostButton(page, 'Continue').click();
  await expect(canSignIn).toBeVisible();
  await expect(page.getByRole('alert')).toContainText('Google Apps');

  // Unlocked systems stay marked as unlocked, and aren't tried again. Signing in is the main button
  // now, because another attempt may only repeat the refusal.
  await expect(page.getByRole('checkbox', { name: 'HARBOR' })).not.toBeChecked();
  await expect(canSignIn.locator('ion-button')).toHaveText(['Try Again', 'Sign In']);
  await topmostButton(page, 'Try Again').click();
  await expect(page.getByRole('alert')).toContainText('Google Apps');
  await expect(page.getByRole('row', { name: 'HARBOR system' })).toContainText('Unlocked');
  await expect(page.getByRole('row', { name: 'Google Apps system did not respond' })).toBeVisible();

  // HARBOR is ticked once more and now forced to fail with a negative code, so the offer to sign
  // in has to disappear although the system was unlocked before.
  await page.getByRole('checkbox', { name: 'HARBOR' }).check();
  await forceResponse({
    path: '/password-management/unlock',
    body: { result: { response: [{ connectorId: 4, resultCode: -9 }] } },
  });
  await topmostButton(page, 'Try Again').click();
  await expect(page.getByRole('alert')).toContainText('HARBOR');
  await expect(canSignIn).toHaveCount(0);

  // Without Google Apps only HARBOR is tried, and with no refusal left the dialog of complete
  // success appears.
  await page.getByRole('checkbox', { name: 'Google Apps' }).uncheck();
  await topmostButton(page, 'Continue').click();
  await expect(page.getByText('Working again!')).toBeVisible();
  await page.keyboard.press('Escape');
  await signIn();
  await expect(page).toHaveURL('/mainmenu');
});

test(
  'password managers find the username in password forms',
  { tag: '@once' },
  async ({ page, request }) => {
    test.slow();
    // Firefox looks for the name only before the first password field.
    const firstField = page.locator('.ion-page:not(.ion-page-hidden) form input').first();
    // firstField is evaluated anew at each use, so it follows the visible page and the fields that
    // are added to it.
    await forgetPassword(page);
    await topmostButton(page, 'Continue').click();
    await expect(page).toHaveURL('/pm/forgot');
    await page.reload();
    await typeTwice(page, 'Blue-Whale-7');
    await expect(firstField).toHaveValue('anna.reed@harborline.test');

    await page.goto('/login');
    await field(page, 'Username or email').fill('ben.cole');
    await topmostButton(page, 'Next').click();
    await field(page, 'Company name').fill('Harborline');
    await topmostButton(page, 'Next').click();
    await field(page, 'Password').fill('Harbor!2023');
    await topmostButton(page, 'Sign In').click();
    await expect(page).toHaveURL('/mainmenu');
    await page.goto('/profile/security-questions');
    // If the username existed from the start, browsers would fill in the saved password.
    await expect(firstField).toHaveAttribute('type', 'password');
    // Typing makes the username field appear in front of the password, so the same locator then
    // finds a field of another kind.
    await field(page, 'Password').fill('Harbor!2023');
    await expect(firstField).toHaveAttribute('autocomplete', 'username');
    await expect(firstField).toHaveValue('ben.cole');

    // The next user signs in with a link, so the username is unknown.
    await page.goto('/logout');
    await expect(page.getByText('You have successfully logged out')).toBeVisible();
    // The doubled backslash is one character in the string. The header obtains tokens outside the
    // page, so the link below signs the user in without a username ever being typed there.
    const headers = { authorization: `Basic ${btoa('HARBOR\\anna.reed:Harbor!2023')}` };
    const reply = await request.post('/vond/api/token', { headers });
    const { refresh_token: token } = (await reply.json()) as { refresh_token: string };
    await page.goto(`/login?refreshToken=${token}`);
    await expect(page).toHaveURL('/mainmenu');
    await openChange(page);
    // The first field is the password itself, which means that no username field was put before it
    // with the name of the earlier user.
    await expect(firstField).toHaveAttribute('autocomplete', 'current-password');
  },
);

test('a user resets a forgotten password and signs in with the new one', async ({
  page,
  signIn,
  answerDialog,
}) => {
  await signIn('anna.reed');
  await open(page, '/pm/forgot/mfa-selector');
  await topmostButton(page, 'Continue').click();
  await field(page, 'New Password:').fill('Blue-Whale-7');
  await expect(page.getByText('At least 8 characters')).toBeVisible();
  await topmostButton(page, 'Continue').click();
  await expect(page.getByRole('alert')).toHaveText('Enter the confirm password.');
  await field(page, 'Confirm:').fill('Blue-Whale-7');
  await page.keyboard.press('Enter');
  await expect(page.getByRole('cell', { name: 'Password Reset' })).toHaveCount(3);
  // The form with the passwords lies below the result page and must have been emptied too.
  expect(await typed(page)).toEqual([]);

  await topmostButton(page, 'Continue').click();
  await answerDialog('Now login with your new credentials.');
  await field(page, 'Username or email').fill('anna.reed@harborline.test');
  await topmostButton(page, 'Next').click();
  await field(page, 'Password').fill('Blue-Whale-7');
  await topmostButton(page, 'Sign In').click();
  await expect(page).toHaveURL('/mainmenu');
  // Polling allows the fields a moment to be cleared after the address has changed.
  await expect.poll(() => typed(page)).toEqual([]);
});

test('a user resets a password without being signed in, and no data stays on the device', async ({
  page,
  answerDialog,
}) => {
  await forgetPassword(page);
  // The click unticks Google Apps, which is why two results are expected below instead of three.
  await page.getByRole('checkbox', { name: 'Google Apps' }).click();
  await topmostButton(page, 'Continue').click();

  // A phone reloads pages that were in the background. This device hasn't stored a server address
  // yet.
  await expect(page).toHaveURL('/pm/forgot');
  await page.reload();
  // Both fields get a trailing space, then only Confirm is typed without it. The refusal shows
  // that the space counts as part of a password instead of being trimmed.
  await typeTwice(page, 'Blue-Whale-7 ');
  await field(page, 'Confirm:').fill('Blue-Whale-7');
  await topmostButton(page, 'Continue').click();
  await expect(page.getByRole('alert')).toHaveText(
    'The confirm password must match the new password.',
  );
  await field(page, 'New Password:').fill('Blue-Whale-7');
  await topmostButton(page, 'Continue').click();
  await expect(page.getByRole('cell', { name: 'Password Reset' })).toHaveCount(2);
  await topmostButton(page, 'Continue').click();
  await answerDialog('Now login with your new credentials.');

  await expect(field(page, 'Username or email')).toBeVisible();
  // Both storages are merged into one object, so a single list of names covers localStorage and
  // sessionStorage.
  const left = await page.evaluate(() => Object.keys({ ...localStorage, ...sessionStorage }));
  for (const key of ['accessToken', 'anonPmToken', 'anonUserData', 'pmSessionId']) {
    expect(left).not.toContain(key);
  }
});

test(
  "after a password reset, the next user of a shared computer can't set another password",
  { tag: '@once' },
  async ({ page, sentRequests, answerDialog }) => {
    await forgetPassword(page);
    await topmostButton(page, 'Continue').click();
    await typeTwice(page, 'Blue-Whale-7');
    await topmostButton(page, 'Continue').click();
    await expect(page.getByRole('cell', { name: 'Password Reset' })).toHaveCount(3);
    await page.goBack();
    await answerDialog('Your MFA session has expired, please re-authenticate.');
    await expect(field(page, 'Enter verification code')).toBeVisible();
    // Going back must not send the reset again, so the single entry is the one that succeeded.
    expect(await sentRequests('/password-management/reset')).toHaveLength(1);
  },
);

test(
  'identity verification ends as soon as the user can sign in again',
  { tag: '@once' },
  async ({ forceResponse, page, answerDialog }) => {
    await forgetPassword(page);
    await topmostButton(page, 'Continue').click();
    await typeTwice(page, 'Blue-Whale-7');
    // Systems 4 and 1 succeed and 9, Google Apps, refuses. The new password works for HARBOR, so
    // the proof has served its purpose and going back must ask for a new one.
    const response = [4, 1, 9].map((connectorId) => ({ connectorId, resultCode: 0 }));
    response[2].resultCode = -9;
    await forceResponse({ path: '/password-management/reset', body: { result: { response } } });
    await topmostButton(page, 'Continue').click();
    await expect(page.getByRole('row', { name: 'Refused Google Apps' })).toBeVisible();
    await page.goBack();
    await answerDialog('Your MFA session has expired, please re-authenticate.');

    await topmostButton(page, 'Cancel').click();
    await field(page, 'Username or email').fill('anna.reed@harborline.test');
    await topmostButton(page, 'Next').click();
    await field(page, 'Password').fill('wrong');
    // The account isn't locked, so the sign-in is answered as if it were. That brings up the
    // button for unlocking.
    await forceResponse({ path: '/api/token', status: 400, body: { error: 'locked' } });
    await topmostButton(page, 'Sign In').click();
    await topmostButton(page, 'Unlock Account').click();
    await page.getByRole('checkbox').click();
    await field(page, 'Enter verification code').fill('1234');
    await topmostButton(page, 'Continue').click();
    await expect(page).toHaveURL('/pm/unlock/connectors');
    await topmostButton(page, 'Continue').click();
    await expect(page.getByText('Working again!')).toBeVisible();
    await page.goto('/pm/forgot/connectors');
    await answerDialog('Your MFA session has expired, please re-authenticate.');
  },
);

for (const [what, isReloaded] of [
  ['stays open', false],
  ['is opened again', true],
] as const) {
  test(
    `a page that ${what} after five minutes doesn't reset a password`,
    { tag: '@once' },
    async ({ page, sentRequests, answerDialog }) => {
      // The clock is installed before the first page loads, so the timers and time stamps of the
      // application use it from the start.
      await page.clock.install();
      await forgetPassword(page);
      await topmostButton(page, 'Continue').click();
      // Four minutes, a key press and four more minutes add up to eight, past the limit of five,
      // yet the session holds because the key press starts the count again. Only the 5:01 without
      // activity ends it.
      await page.clock.fastForward('04:00');
      await field(page, 'New Password:').press('a');
      await page.clock.fastForward('04:00');
      await typeTwice(page, 'Blue-Whale-7');
      await page.clock.fastForward('05:01');
      // One variant meets the expiry by the next key press, the other by loading the page anew.
      await (isReloaded ? page.reload() : field(page, 'Confirm:').press('a'));
      await answerDialog('The user MFA session has expired, please re-authenticate.');
      await expect(field(page, 'Enter verification code')).toBeVisible();
      expect(await sentRequests('/password-management/reset')).toEqual([]);
    },
  );
}

test(
  'if the sign-in and the identity verification have expired, only one message appears',
  { tag: '@once' },
  async ({ forceResponse, page, request, signIn }) => {
    // A stored proof replaces the code step, and it names both the user and the menu entry it was
    // given for.
    const pmVerification = { user: 'harbor/anna.reed', entry: MenuId.RESET_PASSWORD_SELF };
    await signIn('anna.reed', { stored: { pmSessionId: 'proof', pmVerification } });
    await request.post('/__standin/expire', { data: { what: 'refresh' } });
    const message =
      'Credentials provided do not have required client permissions to perform this action.';
    await forceResponse({ path: 'khconnectors', status: 403, body: { message }, times: 0 });
    await page.goto('/pm/forgot/connectors');
    await expect(page.getByText('Your session has expired, please re-authenticate.')).toBeVisible();
    // Both the sign-in and the proof fail here, but the page may open just one dialog.
    await expect(page.locator('ion-modal')).toHaveCount(1);
  },
);

test(
  'a second code may arrive late, and an expired session is reported before a password is typed',
  { tag: '@once' },
  async ({ forceResponse, page, answerDialog }) => {
    await page.clock.install();
    await forgetPassword(page);
    // An answer without a list of systems sends the user back to the code step after the reload.
    await forceResponse({
      path: '/password-management/connectors',
      body: { result: { response: {} } },
    });
    await page.reload();
    await expect(field(page, 'Enter verification code')).toBeVisible();
    // Six minutes exceed the limit of five, but waiting for a code isn't idling with a proof, so
    // the code is still accepted.
    await page.clock.fastForward('06:00');
    await field(page, 'Enter verification code').fill('1234');
    await topmostButton(page, 'Continue').click();
    await expect(page.getByRole('row', { name: 'HARBOR system' })).toBeVisible();

    await page.clock.fastForward('05:01');
    await topmostButton(page, 'Continue').click();
    await answerDialog('Your MFA session has expired, please re-authenticate.');
    await expect(field(page, 'Enter verification code')).toBeVisible();
  },
);

test(
  'identity verification counts only for its own menu entry, also if the user is signed in',
  { tag: '@once' },
  async ({ page, sentRequests, signIn, answerDialog }) => {
    await page.clock.install();
    await signIn('anna.reed');
    await open(page, '/pm/unlock/mfa-selector');
    await page.goto('/pm/forgot/connectors');
    await answerDialog('Your MFA session has expired, please re-authenticate.');
    await field(page, 'Enter verification code').fill('1234');
    // The first Continue submits the code and the second leaves the list of systems for the
    // password form.
    await topmostButton(page, 'Continue').click();
    await topmostButton(page, 'Continue').click();

    await page.clock.fastForward('05:01');
    await field(page, 'New Password:').press('a');
    await answerDialog('The user MFA session has expired, please re-authenticate.');
    await field(page, 'Enter verification code').fill('1234');
    await topmostButton(page, 'Continue').click();

    // A long pause on the page that unlocks accounts has the same effect.
    await open(page, '/pm/unlock/mfa-selector');
    // The proof renewed by open is left idle past the limit, so the unlock must not be sent.
    await page.clock.fastForward('05:01');
    await topmostButton(page, 'Continue').click();
    await answerDialog('Your MFA session has expired, please re-authenticate.');
    await expect(field(page, 'Enter verification code')).toBeVisible();
    expect(await sentRequests('/unlock-multi')).toEqual([]);
  },
);

test(
  'a user who goes back to the sign-in page during a reset sees the result of each system',
  { tag: '@once' },
  async ({ forceResponse, page, sentRequests, answerDialog }) => {
    await forgetPassword(page);
    await topmostButton(page, 'Continue').click();
    await typeTwice(page, 'Blue-Whale-7');
    // Three seconds leave room to go back twice while the reset is still being answered.
    await forceResponse({ path: '/password-management/reset', delayMs: 3000 });
    await topmostButton(page, 'Continue').click();
    // The request has to be on its way before the page is left, or there would be no result to
    // report.
    await expect.poll(() => sentRequests('/password-management/reset')).toHaveLength(1);
    // The addresses follow the order of the history, and each step back is awaited before the
    // next.
    for (const address of ['/pm/forgot/connectors', '/login']) {
      await page.goBack();
      await expect(page).toHaveURL(address);
    }
    await answerDialog('HARBOR: Password Reset');
  },
);

test('the password rules are displayed while typing, and each system reports its result', async ({
  page,
  sentRequests,
  signIn,
  answerDialog,
}) => {
  await signIn('finn.gray');
  await page.goto('/pm/change/connectors');
  await topmostButton(page, 'Continue').click();

  await field(page, 'Old Password:').fill('Harbor!2022');
  // This text has no digit, and the old password is wrong as well. The policy is checked first, so
  // the wrong old password comes to light only in the next attempt.
  await typeTwice(page, 'finn-gray');
  const rule = page.getByRole('listitem').filter({ hasText: 'At least one digit' });
  await expect(rule.getByRole('img', { name: 'Not met' })).toBeVisible();
  await topmostButton(page, 'Continue').click();
  // The s flag lets the dot match line breaks, so the rule may stand on a later line of the
  // dialog.
  await answerDialog(/all password policies .*At least one digit/s);

  await typeTwice(page, 'Blue-Whale-7');
  await topmostButton(page, 'Continue').click();
  await expect(page.getByRole('alert')).toHaveText('The old password is wrong.');
  await expect(field(page, 'Old Password:')).toBeFocused();
  await field(page, 'Old Password:').fill('Harbor!2023');
  await topmostButton(page, 'Continue').click();
  await expect(page.getByRole('row', { name: 'Refused Google Apps' })).toBeVisible();
  await expect(page.getByRole('row', { name: 'Done HARBOR' })).toBeVisible();

  // The list isn't narrowed to a path, so the new password would be noticed in the address of
  // other requests too.
  expect((await sentRequests()).filter(({ url }) => url.includes('Whale'))).toEqual([]);
  const stored = await page.evaluate(() =>
    JSON.stringify([localStorage, sessionStorage, location.href]),
  );
  expect(stored).not.toContain('Whale');

  await topmostButton(page, 'Continue').click();
  await answerDialog('Your password for Google Apps stays the same.');
});

test('the selected systems are kept, and the last message names the password to sign in with', async ({
  page,
  signIn,
  answerDialog,
}) => {
  await signIn('anna.reed');
  await page.goto('/pm/change/connectors');
  await page.getByRole('checkbox', { name: 'HARBOR' }).uncheck();
  await topmostButton(page, 'Continue').click();
  await expect(field(page, 'Old Password:')).toBeVisible();
  await page.goBack();
  await expect(page.getByRole('checkbox', { name: 'HARBOR' })).not.toBeChecked();
  await topmostButton(page, 'Continue').click();

  await field(page, 'Old Password:').fill('Harbor!2023');
  await typeTwice(page, 'Blue-Whale-7');
  await topmostButton(page, 'Continue').click();
  await expect(page).toHaveURL('/pm/change/connectors-result');
  await topmostButton(page, 'Continue').click();
  // HARBOR was left out, so the user must be told to sign in with the old password even though
  // other systems have changed.
  await answerDialog('for HARBOR stays the same. Now login with your old credentials.');
});

test('after a lost response, a message suggests trying the new password first', async ({
  forceResponse,
  page,
  signIn,
  answerDialog,
}) => {
  await signIn('anna.reed');
  await openChange(page);
  await typeTwice(page, 'Blue-Whale-7');
  // With isLost the change takes effect but the page gets no answer, so it can't know which
  // password is valid.
  await forceResponse({ method: 'POST', path: '/changepassword', isLost: true });
  await topmostButton(page, 'Continue').click();
  const alert = page.getByRole('alert');
  await expect(alert).toContainText('Your new password may already work, so try it first.');
  // The old password is wrong by now, because the first request has changed it.
  await typeTwice(page, 'Blue-Whale-8');
  await topmostButton(page, 'Continue').click();
  await expect(alert).toContainText('An earlier attempt may have worked.');
  // Blue-Whale-7 is current by now and thus among the last five, so the refusal is itself a hint
  // that the lost request worked.
  await typeTwice(page, 'Blue-Whale-7');
  await topmostButton(page, 'Continue').click();
  await answerDialog(/None of your last five passwords\s+An earlier attempt may have worked/);
  await typeTwice(page, 'Blue-Whale-8');
  // The new password of the lost request is the old password of this one, and only this pair goes
  // through.
  await field(page, 'Old Password:').fill('Blue-Whale-7');
  await topmostButton(page, 'Continue').click();
  await expect(page).toHaveURL('/pm/change/connectors-result');
});

test(
  'each menu entry keeps its own selection of systems',
  { tag: '@once' },
  async ({ page, signIn }) => {
    const select = async (name: string) => {
      await topmostButton(page, 'Clear All').click();
      const system = page.getByRole('checkbox', { name });
      // Clearing has to show in the checkbox before it is ticked, or a late Clear All could undo
      // the tick.
      await expect(system).not.toBeChecked();
      await system.check();
      await topmostButton(page, 'Continue').click();
      await expect(page.locator('form')).toContainText(name);
    };
    await signIn('anna.reed');
    await page.goto('/pm/change/connectors');
    await select('Oracle OID');
    await open(page, '/pm/forgot/mfa-selector');
    await select('Google Apps');
    // Both selections exist before either form is opened again, so one stored list shared by the
    // entries would show the wrong name here.
    for (const [address, name] of [
      ['/pm/change', 'Oracle OID'],
      ['/pm/forgot', 'Google Apps'],
    ]) {
      await page.goto(address);
      await expect(page.locator('form p')).toHaveText(name);
    }
  },
);

test(
  "systems without an account aren't mentioned at the end of a change",
  { tag: '@once' },
  async ({ page, signIn, answerDialog }) => {
    await signIn('vera.west');
    await openChange(page);
    await typeTwice(page, 'Blue-Whale-7');
    await topmostButton(page, 'Continue').click();
    await expect(page.getByRole('row', { name: 'Refused Google Apps' })).toBeVisible();
    await topmostButton(page, 'Continue').click();
    await answerDialog('Great job! Now login with your new credentials.');
  },
);

test(
  'the systems are loaded again if the response to an unlock is lost',
  { tag: '@once' },
  async ({ forceResponse, page, signIn }) => {
    await signIn('finn.gray');
    await open(page, '/pm/unlock/mfa-selector');
    const harbor = page.getByRole('row', { name: 'HARBOR system' });
    await expect(harbor).toContainText('Your account is locked.');
    await forceResponse({ path: '/unlock-multi', isLost: true });
    await topmostButton(page, 'Continue').click();
    await expect(page.getByRole('alert')).toContainText("We couldn't confirm");
    // The text changes only if the list is loaded again, and it shows that the unlock took effect
    // despite the lost answer.
    await expect(harbor).toContainText('Your account is in order.');
  },
);

test('after a refused password, the user reads the reason and chooses a different one', async ({
  page,
  signIn,
}) => {
  await signIn('leo.moss');
  await openChange(page);
  await typeTwice(page, 'Blue-Whale-7');
  await topmostButton(page, 'Continue').click();
  await expect(page.getByText('This system refuses the new password.')).toHaveCount(3);
  // The back arrow doesn't leave the results.
  await topmostButton(page, 'Back').click();
  await expect(page).toHaveURL('/pm/change/connectors-result');
  // All three systems refused, so there is no result to finish with and Continue returns to the
  // form.
  await topmostButton(page, 'Continue').click();
  await expect(page).toHaveURL('/pm/change');
  await expect(page.getByRole('alert')).toHaveText(
    'This system refuses the new password.Choose a different password.',
  );
  await expect(page.locator('form p')).toHaveText('HARBOR, Oracle OID, Google Apps');
  expect(await typed(page)).toEqual([]);

  // The reason isn't shown again, because another password may have been set in the meantime.
  await page.reload();
  await expect(page.getByText('At least 8 characters')).toBeVisible();
  await expect(page.getByRole('alert')).toHaveCount(0);
  await topmostButton(page, 'Home').click();
  await expect(page).toHaveURL('/mainmenu');
  // Returning through the history is a second way to open the form, and it must forget the reason
  // just like the reload.
  await page.goBack();
  await expect(page.getByText('At least 8 characters')).toBeVisible();
  await expect(page.getByRole('alert')).toHaveCount(0);
  await topmostButton(page, 'Back').click();
  await expect(page).toHaveURL('/pm/change/connectors');
});

test(
  'if only the system for signing in refuses a password, the next one is sent only there',
  { tag: '@once' },
  async ({ forceResponse, page, sentRequests }) => {
    await forgetPassword(page);
    await topmostButton(page, 'Continue').click();
    await typeTwice(page, 'Blue-Whale-7');
    // Here index 0 is the refusal, HARBOR, and the other two systems have accepted the password.
    // The second attempt must therefore carry system 4 alone, or the others would be given another
    // password again.
    const response = [4, 1, 9].map((connectorId) => ({ connectorId, resultCode: 0 }));
    response[0] = { ...response[0], resultCode: -9 };
    await forceResponse({ path: '/password-management/reset', body: { result: { response } } });
    await topmostButton(page, 'Continue').click();
    await expect(page.getByRole('row', { name: 'Refused HARBOR' })).toBeVisible();
    await topmostButton(page, 'Continue').click();
    await expect(page.getByRole('alert')).toHaveText('Choose a different password for HARBOR.');
    await typeTwice(page, 'Blue-Whale-8');
    await topmostButton(page, 'Continue').click();
    await expect(page.getByRole('cell', { name: 'Password Reset' })).toHaveCount(1);
    const [, last] = await sentRequests('/password-management/reset');
    expect(last.body).toMatchObject({ resetPasswordDto: { connectorIds: [4] } });
  },
);

test("a password with characters that can't be sent at sign-in is refused", async ({
  page,
  sentRequests,
  signIn,
}) => {
  await signIn('anna.reed');
  await openChange(page);
  // The euro sign lies outside Latin-1, and the empty list of requests below shows that it is
  // refused in the page before anything is sent.
  await typeTwice(page, 'Preis-5€-Neu');
  await topmostButton(page, 'Continue').click();
  await expect(page.getByRole('alert')).toHaveText(
    'This password has an unsupported character, such as € or an emoji.',
  );
  expect(await sentRequests('/changepassword', 'POST')).toEqual([]);
});

test('the rules stay visible while typing, and returning to a field keeps its text', async ({
  page,
  signIn,
}) => {
  await page.setViewportSize({ width: 1280, height: 800 });
  await signIn('anna.reed');
  await openChange(page);
  // The texts are cut short here and completed in the loop below, where Blue plus 3 gives Blue3. A
  // field that was emptied on focus would hold just 3.
  for (const name of ['New Password:', 'Confirm:'])
    await field(page, name).pressSequentially('Blue');
  await field(page, 'Old Password:').fill('Harbor!202');
  for (const name of ['New Password:', 'Confirm:', 'Old Password:']) {
    await field(page, name).focus();
    // Focus alone doesn't settle where the caret is, so End puts it behind the text.
    await page.keyboard.press('End');
    await page.keyboard.press('3');
  }
  expect(await typed(page)).toEqual(['Harbor!2023', 'Blue3', 'Blue3']);
  await expect(page.getByText('Password confirmation matches')).toBeInViewport({ ratio: 1 });

  await page.getByRole('button', { name: 'Show password' }).first().click();
  await expect(field(page, 'Old Password:')).toHaveAttribute('type', 'text');
});

test('after an expired session, the systems stay selected until the menu opens the page again', async ({
  forceResponse,
  page,
  signIn,
  answerDialog,
}) => {
  await signIn('anna.reed');
  await open(page, '/pm/unlock/mfa-selector');
  // There is no list of results, so the message that came with the answer is displayed.
  await forceResponse({
    path: '/unlock-multi',
    body: { response: null, responseMessage: 'Not today.' },
  });
  await topmostButton(page, 'Continue').click();
  await expect(page.getByRole('alert')).toHaveText('Not today.');

  const proveAgain = async () => {
    await answerDialog('Your MFA session has expired');
    await field(page, 'Enter verification code').fill('1234');
    await topmostButton(page, 'Continue').click();
  };
  // One of three systems is unticked, which makes the selection of two distinguishable from the
  // default.
  await page.getByRole('checkbox', { name: 'Google Apps' }).click();
  // Code -1 for one system leads to a new identity check, unlike -9, which is treated as a refusal
  // by that system elsewhere in these tests.
  await forceResponse({
    path: '/unlock-multi',
    body: { response: [{ connectorId: 4, resultCode: -1 }] },
  });
  await topmostButton(page, 'Continue').click();
  await proveAgain();
  await expect(page.getByRole('checkbox', { checked: true })).toHaveCount(2);
  await topmostButton(page, 'Home').click();
  await expect(page).toHaveURL('/mainmenu');
  await page.goBack();
  await proveAgain();
  await expect(page.getByRole('checkbox', { checked: true })).toHaveCount(2);
  await expect(page.getByRole('img', { name: 'system is up' })).toHaveCount(3);
  await topmostButton(page, 'Home').click();
  // The menu starts afresh, so all three systems are selected again, while going back in the
  // history kept two.
  await page.locator('app-main-menu').getByText('Unlock Account').click();
  await field(page, 'Enter verification code').fill('1234');
  await topmostButton(page, 'Continue').click();
  await expect(page.getByRole('checkbox', { checked: true })).toHaveCount(3);
});

test(
  'a reset response without results is reported, and the reset can be sent again',
  { tag: '@once' },
  async ({ forceResponse, page, signIn }) => {
    await signIn('anna.reed');
    await open(page, '/pm/forgot/mfa-selector');
    await topmostButton(page, 'Continue').click();
    // The index makes the passwords differ: the first pass sends Blue-Whale-0 and is answered with
    // a list holding just null, the second sends Blue-Whale-1 and gets a text instead of a list.
    for (const [at, response] of [[null], 'Not today.'].entries()) {
      await forceResponse({ path: '/resetPassword', body: { response } });
      await typeTwice(page, `Blue-Whale-${at}`);
      // The message of the previous attempt has to vanish on typing, or the check after Continue
      // could pass on the old one.
      await expect(page.getByRole('alert')).toHaveCount(0);
      await topmostButton(page, 'Continue').click();
      await expect(page.getByRole('alert')).toContainText('Something went wrong');
    }
    // Nothing is typed again here, so the form must have kept the password through the failed
    // attempt.
    await topmostButton(page, 'Continue').click();
    await expect(page.getByRole('cell', { name: 'Password Reset' })).toHaveCount(3);
  },
);

test('a missing list of systems is shown as empty, and a long system name fits on a phone', async ({
  forceResponse,
  page,
  signIn,
}) => {
  await page.setViewportSize({ width: 390, height: 800 });
  const pmVerification = { user: 'harbor/anna.reed', entry: MenuId.RESET_PASSWORD_SELF };
  await signIn('anna.reed', { stored: { pmSessionId: 'proof', pmVerification } });
  // Each call sets the list of systems for the next load, so it has to come before goto or reload.
  const answer = (systemConnectors: unknown) =>
    forceResponse({
      path: '/khconnectors',
      body: { response: { allAccountInfo: { systemConnectors } } },
    });
  await answer(null);
  await page.goto('/pm/forgot/connectors');
  await expect(
    page.getByText('No systems are available. Contact your administrator.'),
  ).toBeVisible();

  const long = { connectorId: 7, connectorName: 'W'.repeat(60), status: 'Active' };
  // The second system has no name, which must not keep the first from being displayed and chosen.
  await answer([long, { connectorId: 8, connectorName: null }]);
  await page.reload();
  // A ratio of 1 requires the whole name to lie in the viewport, so 60 wide letters have to fit
  // into 390 pixels.
  await expect(page.getByText(long.connectorName)).toBeInViewport({ ratio: 1 });
  await topmostButton(page, 'Clear All').click();
  await topmostButton(page, 'Continue').click();
  await expect(page.getByRole('alert')).toContainText('Please select a healthy connector');
  await page.getByRole('checkbox', { name: long.connectorName }).check();
  await topmostButton(page, 'Continue').click();
  await expect(page).toHaveURL('/pm/forgot');
  const stored = await page.evaluate(() => sessionStorage.getItem('khConnectors'));
  // Two systems were answered but just the chosen one is stored, with Active turned into true and
  // a mark for the reset entry.
  expect(JSON.parse(stored!)).toEqual([{ ...long, status: true, selectedFor: 'forgot' }]);
});
