import type { Page } from '@playwright/test';
import { factorsOf } from '../../../stand-in/data/factors.ts';
import { knownPerson } from '../../../stand-in/data/people.ts';
import { accessibilityViolations } from '../../accessibility';
import { expect, holdRequest, test } from '../../fixture';
import { GENERAL_ERROR, button, pressContinue } from '../../pages/controls';

const field = (page: Page) => page.getByRole('textbox', { name: 'Enter managed user email' });
/**
 * Filters by text, so a different alert on the same page can't satisfy or disturb a check.
 */
const alert = (page: Page, text: string | RegExp) =>
  page.getByRole('alert').filter({ hasText: text });

/**
 * The button's name consists of the domain, one backslash and the user ID, so this finds only
 * users of HARBOR.
 */
async function pick(page: Page, userId: string) {
  await field(page).fill(userId);
  await page.getByRole('button', { name: `HARBOR\\${userId}` }).click();
}

async function begin(page: Page, subModule: string, userId: string) {
  await page.goto(`/hd/${subModule}/user-selector`);
  await pick(page, userId);
}

/**
 * Works only for callers who are asked for a code. Others get questions about themselves, or go
 * straight to the task.
 */
async function readOutCode(page: Page) {
  await page.getByLabel('Enter verification code').fill('1234');
  await pressContinue(page);
}

// The sign-in is returned as a promise, so that each test starts only after it has finished.
test.beforeEach(({ signIn }) => signIn('gail.hunt'));

test('an agent resets the passwords of two callers', async ({
  page,
  sentRequests,
  answerDialog,
}) => {
  await begin(page, 'reset', 'hugo.ivy');
  await readOutCode(page);
  await page.getByRole('radio', { name: 'Personal Password:' }).check();
  await expect(page.locator('app-quick-password-reset')).toContainText('HARBOR/hugo.ivy');
  expect(await accessibilityViolations(page)).toEqual([]);
  await button(page, 'Continue').click();
  await answerDialog('Good deed.', 'Yes');
  await expect(field(page)).toBeEmpty();
  // Nothing of the first caller's passwords may remain visible when the agent turns to the next
  // caller.
  await expect(page.locator('code')).toHaveCount(0);
  await expect.poll(() => knownPerson('hugo.ivy').password).toBe('Badge1011-5003');

  // This user has no authentication methods and no default password.
  await pick(page, 'iris.jung');
  await page.getByRole('group', { name: 'Department' }).getByRole('textbox').fill('Operations');
  await button(page, 'Continue').click();
  await expect(alert(page, 'One of the answers are not correct.')).toBeVisible();
  await page.getByRole('group', { name: 'Title' }).getByRole('textbox').fill('Surveyor');
  await button(page, 'Continue').click();
  // The option is on by default, so this click turns it off. The requests below show the
  // difference: true for the first caller and false for this one.
  await page.getByText('User must change password at next logon').click();
  await pressContinue(page);
  // With no default password, nothing is selected in advance, and "Continue" must not choose for
  // the agent.
  await expect(alert(page, 'Select a password.')).toBeVisible();
  await page.getByRole('radio', { name: 'Generated:' }).check();
  const generated = await page
    .locator('label', { hasText: 'Generated:' })
    .locator('code')
    .innerText();
  await button(page, 'Continue').click();
  const dialog = page.locator('ion-modal', { hasText: 'HARBOR/iris.jung' });
  await expect(dialog.getByText(generated, { exact: true })).toBeVisible();
  // Copying now writes the text into the title of the page, where the test can read it without
  // permission for the clipboard. The void makes the promise resolve to undefined, as that of the
  // real method does.
  await page.evaluate(() => {
    navigator.clipboard.writeText = (text) => Promise.resolve(void (document.title = text));
  });
  await dialog.getByRole('button', { name: 'Copy' }).click();
  await expect(page).toHaveTitle(generated);
  // Nobody else knows this password, so presses outside, Escape and going back don't close the
  // dialog. The test waits first, because no dialog closes by a press outside in its first second.
  await page.waitForTimeout(1200);
  await page.mouse.click(5, 300);
  await page.keyboard.press('Escape');
  await page.goBack();
  await answerDialog('Good deed.', 'No');
  await expect(page).toHaveURL('/mainmenu');

  // The password is sent in Base64, so the expected value is encoded in the same way. Comparing
  // the array also limits the requests to two, one for each caller.
  expect(await sentRequests('/quick-change-password')).toMatchObject([
    { query: { ticketed: 'true' }, body: { userId: 'hugo.ivy', MustResetPasswordNextLogin: true } },
    {
      body: {
        userId: 'iris.jung',
        newPassword: btoa(generated),
        MustResetPasswordNextLogin: false,
      },
    },
  ]);
  // Both storages survive a reload, so the generated password must not be left in either of them.
  expect(await page.evaluate(() => JSON.stringify([localStorage, sessionStorage]))).not.toContain(
    generated,
  );
});

test(
  'a new password stays readable after a lost response, until a reload',
  { tag: '@once' },
  async ({ page, forceResponse }) => {
    const generated = () =>
      page.locator('label', { hasText: 'Generated:' }).locator('code').innerText();
    const choice = page.getByRole('radio', { name: 'Generated:' });
    await begin(page, 'reset', 'jon.kane');
    await choice.check();
    const password = await generated();
    // Only the response is lost. The server still carries out the change, as the poll below shows,
    // so the page can't tell whether it worked.
    await forceResponse({ path: '/quick-change-password', isLost: true });
    await button(page, 'Continue').click();
    await expect(alert(page, "We couldn't confirm")).toBeVisible();
    await expect.poll(() => knownPerson('jon.kane').password).toBe(password);

    await page.locator('app-side-menu').getByText('View User Activity').click();
    await pick(page, 'jon.kane');
    await expect(page).toHaveURL('/hd/audit-logs');
    await page.goBack();
    await expect(page).toHaveURL('/hd/audit-logs/user-selector');
    // The two steps back pass the selector of the other task and end on the reset page. The same
    // password has to be there, because it is already in force and the agent must be able to read
    // it to the caller.
    await page.goBack();
    await expect(choice).toBeChecked();
    expect(await generated()).toBe(password);

    await page.reload();
    // A reload discards what the page held in memory. Nothing is selected any more, so "Continue"
    // asks for a choice instead of sending something.
    await expect(choice).not.toBeChecked();
    await button(page, 'Continue').click();
    await expect(alert(page, 'Select a password.')).toBeVisible();
  },
);

test(
  'a failed unlock names its caller if the agent is already helping another one',
  { tag: '@once' },
  async ({ page, forceResponse, answerDialog }) => {
    const refusal = { returnCode: -9, message: 'The account<br/>is sealed.' };
    const menu = page.locator('app-side-menu');
    await forceResponse({ path: '/helpdesk-action/unlock', body: refusal });
    const held = holdRequest(page, /\/helpdesk-action\/unlock/);
    // Picking this caller is enough to send the unlock request, as no verification comes in
    // between. The hold must therefore be in place already.
    await begin(page, 'unlock', 'jon.kane');
    // If the agent left before this request, nothing would be unlocked.
    const unlock = await held;
    // The agent leaves the page, and returns to it for another caller.
    for (const entry of ['View User Activity', 'Assisted Unlock Account']) {
      // Waiting for each heading makes sure that the page has really been left before the menu is
      // used again.
      await menu.getByText(entry).click();
      await expect(page.getByRole('heading', { name: entry, level: 1 })).toBeVisible();
    }
    await unlock.continue();
    // The agent is on a fresh page for another caller by now, so the message has to say whom it
    // concerns. The tag in the server's message must appear as white space and not as text.
    await answerDialog(/HARBOR\/jon\.kane: The account\s+is sealed\./);
  },
);

test(
  'a verification page works only for its own caller',
  { tag: '@once' },
  async ({ page, request }) => {
    // Opens another task for a caller and then goes back twice, past that task's selector, to the
    // verification page that was open before.
    const viewAccount = async (userId: string) => {
      await page.locator('app-side-menu').getByText('View Account').click();
      await pick(page, userId);
      await expect(page).toHaveURL('/hd/account-info');
      await page.goBack();
      await expect(page).toHaveURL('/hd/account-info/user-selector');
      await page.goBack();
    };
    const code = page.getByLabel('Enter verification code');
    await begin(page, 'verify', 'hugo.ivy');
    await expect(code).toBeVisible();

    await viewAccount('hugo.ivy');
    await expect(page).toHaveURL(/\/hd\/verify\/mfa-solver/);
    await expect(code).toBeVisible();

    await page.reload();
    await expect(code).toBeVisible();

    // The selected caller is now a different one from the caller this page was opened for. It must
    // give way to the selector instead of verifying the wrong person.
    await viewAccount('anna.reed');
    await expect(page).toHaveURL('/hd/verify/user-selector');
    // A bookmark doesn't verify the caller who was selected last.
    for (const verificationPage of ['mfa-solver/1', 'alternative-auth']) {
      await page.goto(`/hd/unlock/${verificationPage}`);
      await expect(page).toHaveURL('/hd/unlock/user-selector');
    }
    // The redirect alone wouldn't show whether a code had gone out first. The outbox proves that
    // nothing was sent to the second caller.
    const outbox = await request.get('/__standin/outbox');
    expect(JSON.stringify(await outbox.json())).not.toContain('anna.reed');
  },
);

test(
  "a caller's answers can be sent once the questions have loaded",
  { tag: '@once' },
  async ({ page }) => {
    await begin(page, 'verify', 'iris.jung');
    await expect(page.getByRole('group', { name: 'Department' })).toBeVisible();
    // The request goes out while the page loads, so the hold has to exist before the reload.
    const held = holdRequest(page, /initiate-auth-session/);
    await page.reload();
    const request = await held;
    await page.getByRole('textbox').fill('Operations');
    // Typing is possible while the request is open, but sending isn't. Once the request has ended,
    // even by being aborted, the button must work again, or the agent would be stuck.
    await expect(button(page, 'Continue')).toBeDisabled();
    await request.abort();
    await expect(button(page, 'Continue')).toBeEnabled();
  },
);

test(
  '"Continue" submits the form of its own page',
  { tag: '@once' },
  async ({ page, signIn, sentRequests, answerDialog }) => {
    await signIn('mia.nash');
    await page.goto('/hd/reset/user-selector');
    // Both fields are filled, but the requests checked at the end must carry the user ID and not
    // "somebody".
    const lookUp = async (userId: string) => {
      await field(page).fill('somebody');
      await page.getByRole('textbox', { name: 'User ID' }).fill(userId);
      await pressContinue(page);
    };
    await lookUp('hugo.ivy');
    await expect(page.getByLabel('Enter verification code')).toBeVisible();
    await page.locator('app-side-menu').getByText('Assisted Unlock Account').click();
    await expect(page).toHaveURL('/hd/unlock/user-selector');
    await lookUp('jon.kane');
    await answerDialog('Saved their bacon.', 'Ok');
    // If the form of the first page were still listening, the second press would send hugo.ivy
    // again. There must be exactly one lookup for each press.
    expect(await sentRequests('/lookup-user')).toMatchObject([
      { body: { userId: 'hugo.ivy' } },
      { body: { userId: 'jon.kane' } },
    ]);
  },
);

test(
  'an agent changes passwords with and without identity verification',
  { tag: '@once' },
  async ({ page, forceResponse, sentRequests, answerDialog }) => {
    // Only fills in and submits the form. The helper below also expects success, so the attempts
    // that are meant to fail use this one directly.
    const fillIn = async (password: string) => {
      await page.getByLabel('New Password:').fill(password);
      await page.getByLabel('Confirm:').fill(password);
      await pressContinue(page);
    };
    const change = async (password: string) => {
      await fillIn(password);
      await answerDialog('Easy stuff!', 'Yes');
    };
    await begin(page, 'change', 'jon.kane');
    // Otherwise, the agent's browser would save the password as the agent's own.
    await expect(page.getByLabel('New Password:')).toHaveAttribute('autocomplete', 'one-time-code');
    await change('Blue-Whale-7');
    // Values in a query are text, hence '4' and not 4.
    expect((await sentRequests('/policyname'))[0].query.connectorId).toBe('4');

    // If the user's systems fail to load, the identity verification stays valid.
    await forceResponse({ path: '/hugo.ivy/connectors', status: 500, times: 0 });
    await pick(page, 'hugo.ivy');
    await readOutCode(page);
    await change('Grey-Seal-8');
    await expect(field(page)).toBeVisible();
    // Going back doesn't reopen a completed change.
    await page.goBack();
    await expect(page).toHaveURL('/hd/change/user-selector');
    await expect
      .poll(() => ['jon.kane', 'hugo.ivy'].map((name) => knownPerson(name).password))
      .toEqual(['Blue-Whale-7', 'Grey-Seal-8']);

    // The first attempt succeeded, so the server refuses the second one.
    await forceResponse({ path: '/change-password', isLost: true });
    await pick(page, 'jon.kane');
    await fillIn('Red-Crab-91');
    await expect(alert(page, "We couldn't confirm")).toBeVisible();
    await expect.poll(() => knownPerson('jon.kane').password).toBe('Red-Crab-91');
    // The fields still contain the password that the lost attempt has already set. Sending it
    // again breaks the rule about the last five passwords, so the page must add that the earlier
    // attempt may have worked. Otherwise, the refusal would mislead the agent.
    await pressContinue(page);
    await expect(
      alert(page, /None of your last five passwords.*An earlier attempt may have worked/s),
    ).toBeVisible();

    // With this answer, the agent is asked to select the user again. That request replaces the
    // server's own message, so "Lapsed." must not appear as well.
    await forceResponse({ path: '/change-password', body: { returnCode: -7, message: 'Lapsed.' } });
    await fillIn('Red-Crab-92');
    await expect(page.getByText('please re-select the user.')).toBeVisible();
    await expect(page.getByText('Lapsed.')).toHaveCount(0);
  },
);

test(
  'an agent without search permission looks up a caller and unenrolls them',
  { tag: '@once' },
  async ({ page, signIn, forceResponse, sentRequests, answerDialog }) => {
    await signIn('mia.nash');
    // Without the connectors there are no domains, and a lookup needs one. The first press of
    // "Continue" must explain this instead of sending an incomplete request.
    await forceResponse({ path: '/api/connectors', status: 500 });
    await page.goto('/hd/unenroll/user-selector');
    await field(page).fill('hugo');
    await page.getByLabel('User ID').fill('nobody');
    await button(page, 'Continue').click();
    await expect(alert(page, 'once the domains have loaded')).toBeVisible();
    await button(page, 'Try again').click();
    // The button disappears when the new attempt has worked. Continuing earlier could meet the
    // same alert again.
    await expect(button(page, 'Try again')).toHaveCount(0);
    await button(page, 'Continue').click();
    await answerDialog('There is no such user.');
    await page.getByLabel('User ID').fill('hugo.ivy');
    await button(page, 'Continue').click();
    await readOutCode(page);
    await button(page, 'Unenroll HARBOR/hugo.ivy').click();
    await expect(page.getByText('HARBOR/hugo.ivy was successfuly unenrolled.')).toBeVisible();
    // The Back button of a phone closes the question, and leaves no completed action open.
    await page.goBack();
    await expect(page).toHaveURL('/hd/unenroll/user-selector');
    // Index 1 is the second lookup, as index 0 belongs to "nobody". The press before the domains
    // had loaded must not have sent one, or the indexes would be shifted.
    expect((await sentRequests('/lookup-user'))[1].body).toEqual({
      domain: 'HARBOR',
      userId: 'hugo.ivy',
    });
    expect(factorsOf('hugo.ivy').stored.size).toBe(0);
  },
);

test(
  "an agent views a user's account and activity, and sends an enrollment invitation",
  { tag: '@once' },
  async ({ page, forceResponse, sentRequests, answerDialog }) => {
    // Triples the time limit, as the test passes through four tasks in a row.
    test.slow();
    await begin(page, 'account-info', 'nora.park');
    await button(page, 'Systems').click();
    await expect(
      page.locator('app-user-systems').getByRole('button', { expanded: true }),
    ).toHaveText('Oracle OID/NORA_PARK');
    await page.locator('app-user-systems').getByRole('button', { name: 'Close' }).click();
    await forceResponse({ path: '/user/nora.park/domain/HARBOR', status: 500 });
    await button(page, 'Manager').click();
    await answerDialog(GENERAL_ERROR);
    // A failed answer must not be remembered. The second press asks again and learns that there is
    // no manager.
    await button(page, 'Manager').click();
    await answerDialog("Selected user doesn't have a manager.");
    await button(page, 'Yes').click();
    await forceResponse({ path: '/hugo.ivy/connectors', status: 500 });
    await pick(page, 'hugo.ivy');
    await expect(alert(page, GENERAL_ERROR)).toBeVisible();
    // The systems of the new caller failed to load. Those of the previous caller must be gone, or
    // the agent would take them for the new caller's.
    await expect(page.getByText('NORA_PARK')).toHaveCount(0);

    await forceResponse({
      path: '/get-mapped-ids',
      body: { returnCode: -1, message: 'Not today.' },
    });
    await begin(page, 'mapped-ids', 'hugo.ivy');
    await expect(alert(page, 'Not today.')).toBeVisible();
    await button(page, 'Try again').click();
    await expect(page.getByRole('rowheader')).toHaveText(['HARBOR', 'Oracle OID', 'old payroll']);

    await begin(page, 'audit-logs', 'hugo.ivy');
    await page.getByRole('button', { name: 'Details of' }).first().click();
    await expect(page.getByText('Changed the password on HARBOR.')).toHaveCount(1);
    await forceResponse({ path: '/audit-log-data', status: 500 });
    await page.locator('app-audit-log-data app-list-end').scrollIntoViewIfNeeded();
    await button(page, 'Try again').click();
    // Returns the page numbers that were requested, in order. Scrolling to the end asks for page
    // 2, which fails, and "Try again" must repeat 2, so the list starts with 1, 2, 2. Going on to
    // 3 would leave a gap in the log. Later pages may follow, so only the first three numbers are
    // compared.
    const pages = async () =>
      (await sentRequests<{ pageNumber: number }>('/audit-log-data')).map(
        ({ body }) => body.pageNumber,
      );
    await expect.poll(async () => (await pages()).slice(0, 3)).toEqual([1, 2, 2]);

    await begin(page, 'enroll-invite', 'hugo.ivy');
    await page.getByLabel("Recipient's email address").fill('hugo@home');
    await page.keyboard.press('Enter');
    await answerDialog('Invalid email address.');
    await page.getByRole('textbox').fill('hugo@home.test');
    await button(page, 'Send Enrollment Invitation').click();
    await answerDialog('Invitation successfuly sent', 'No');
    // A single request is expected, so the address without a top-level domain must have been
    // refused before sending.
    expect(await sentRequests('/send-enroll-invitation')).toMatchObject([
      { body: { email: 'hugo@home.test' } },
    ]);
  },
);

test(
  'each help-desk failure is reported exactly once',
  { tag: '@once' },
  async ({ page, forceResponse, request, answerDialog }) => {
    test.slow();
    await begin(page, 'unlock', 'kim.lane');
    await expect(alert(page, 'has been disabled in your environment.')).toBeVisible();
    await forceResponse({ path: '/unlock', status: 500 });
    await pick(page, 'jon.kane');
    await expect(alert(page, GENERAL_ERROR)).toBeVisible();
    // The caller is the same as before, so the field is emptied to start a new search. The forced
    // failure no longer applies, and the unlock succeeds.
    await field(page).clear();
    await pick(page, 'jon.kane');
    await answerDialog('Saved their bacon.', 'Ok');

    await forceResponse({ path: '/quick-change-passwords', status: 500 });
    await begin(page, 'reset', 'jon.kane');
    await forceResponse({
      path: '/quick-change-passwords',
      body: { defaultPassword: '5€', generatedPassword: 'x' },
    });
    await button(page, 'Try again').click();
    // The default password is selected in advance, so "Continue" tries to use it. Its € sign can't
    // be used in a password here, and the page has to say so.
    await button(page, 'Continue').click();
    await expect(alert(page, 'an unsupported character')).toBeVisible();

    // The clipboard accepts only the default password.
    await page.evaluate(() => {
      navigator.clipboard.writeText = (text) =>
        text === 'x' ? Promise.reject(new Error('Not allowed.')) : Promise.resolve();
    });
    await page.getByRole('radio', { name: 'Generated:' }).check();
    await button(page, 'Copy Default password').click();
    await expect(page.getByText('Default Password copied.')).toBeVisible();
    // The other password was selected just before. Copying a password must select it too, so that
    // the agent doesn't give the caller one password and set the other.
    await expect(page.getByRole('radio', { name: 'Default:' })).toBeChecked();
    await button(page, 'Copy Generated password').click();
    await expect(alert(page, "Couldn't copy the password")).toBeVisible();
    // The clipboard still contains the default password. If the earlier notice stayed, the agent
    // could believe that the generated one had been copied.
    await expect(page.getByText('Default Password copied.')).toHaveCount(0);

    await page.getByRole('radio', { name: 'Generated:' }).check();
    // Ends the verification on the server while the page stays open, so the page learns of it only
    // from the answer to "Continue". The request to select the user again must be the only report,
    // without an error in the form.
    await request.post('/__standin/expire', { data: { what: 'mfa' } });
    await button(page, 'Continue').click();
    await expect(page.getByText('please re-select the user.')).toBeVisible();
    await expect(page.locator('app-quick-password-reset .error')).toHaveCount(0);
    await answerDialog('please re-select the user.');

    // The same kind of answer now comes while the options are loading. Offering "Try again" would
    // be pointless for an expired verification, so the notice for failed loading must not appear.
    await forceResponse({ path: '/quick-change-password-options', body: { returnCode: -7 } });
    await pick(page, 'jon.kane');
    await expect(page.getByText('please re-select the user.')).toBeVisible();
    await expect(page.locator('app-load-failed')).toHaveCount(0);
    await answerDialog('please re-select the user.');

    await pick(page, 'finn.gray');
    await readOutCode(page);
    await page.getByRole('radio', { name: 'Generated:' }).check();
    await pressContinue(page);
    // The change worked on two systems and failed on one. The dialog has to name the numbers, and
    // still lets the agent go on to the next caller.
    await answerDialog('1 of 3 systems rejected', 'Yes');

    await forceResponse({
      path: '/quick-change-password-options',
      body: { returnCode: -5, message: 'Not for you.' },
    });
    // This refusal has a message of its own, which is shown once. Afterwards the agent is taken to
    // the main menu and not back to the selector.
    await pick(page, 'jon.kane');
    await answerDialog('Not for you.');
    await expect(page).toHaveURL('/mainmenu');
  },
);
