import type { Page } from '@playwright/test';
import { factorsOf } from '../../../stand-in/data/factors.ts';
import { MfaProviderId as Id } from '../../../src/app/core/constants/mfa-providers';
import { PICK_LIST_ITEMS } from '../../../src/app/core/constants/pick-list-items';
import { expect, test } from '../../fixture';

/**
 * Throws if a method has no item in the list. The loop over two methods further down calls this
 * while the tests are being collected, so a gap there stops the whole file.
 */
const titleOf = (method: Id) => PICK_LIST_ITEMS.find(({ id }) => id === method)!.title;
const challenge = (page: Page) => page.locator('app-mfa-solver').last();
/**
 * Returns a function, so building the table clicks nothing. The solver is looked up when the step
 * runs, and is then the current one.
 */
const press = (name: string) => (page: Page) =>
  challenge(page).getByRole('button', { name, exact: true }).click();
const type = (label: string, text: string) => (page: Page) =>
  challenge(page).getByLabel(label).fill(text);
/** Waits until a code was sent, because the user can't enter one before. */
const awaitCode = (page: Page) =>
  expect(challenge(page).getByRole('button', { name: 'Continue', exact: true })).toBeEnabled();
/**
 * Filling the field before the code was sent would be too early, so the wait is itself the first
 * step.
 */
const code = (text: string) => [
  awaitCode,
  type('Enter verification code', text),
  press('Continue'),
];
/**
 * The number is part of the label, so a step waits until its own question is displayed. This is
 * what lets three answers follow each other without further waits.
 */
const answer = (number: number, text: string) => [
  type(`Answer ${number}:`, text),
  press('Continue'),
];
/**
 * The first press sends the challenge to the user's device, and the second one goes on after the
 * user has responded there.
 */
const biometric = [press('Send Biometric Challenge'), press('Confirm Biometric Challenge')];

/** The steps of the user for each method, and the number of messages that the server sends. */
const methods: [id: Id, steps: ((page: Page) => Promise<void>)[], messages: number][] = [
  [Id.QUILLON_QUESTIONS, [...answer(1, 'blue'), ...answer(2, 'oslo'), ...answer(3, 'rex')], 0],
  [Id.QUILLON_OTP, code('1234'), 1],
  [Id.QUILLON_EMAIL, code('1234'), 1],
  [Id.RSA_OTP, [type('Username:', 'anna'), type('Passcode:', '123456'), press('Continue')], 0],
  [Id.QUILLON_FACE, biometric, 1],
  [Id.QUILLON_VOICE, biometric, 1],
  [Id.QUILLON_MULTI, biometric, 1],
  [Id.QUILLON_FINGERPRINT, biometric, 1],
  [Id.DUO_SMS, code('1234'), 1],
  [Id.DUO_PUSH, [press('Verify Push Notification')], 1],
  [Id.DUO_OTP, code('123456'), 0],
  [Id.DUO_CALL, [press('Verify Push Notification')], 1],
  [Id.DUO_MULTI, [press('Call This Device'), press('Verify Call')], 1],
  [Id.GOOGLE_OTP, code('123456'), 0],
  [Id.SYMANTEC_SMS, code('1234'), 1],
  [Id.SYMANTEC_VOICE, code('1234'), 1],
  [Id.SYMANTEC_OTP, code('123456'), 0],
  [Id.SYMANTEC_MULTI, code('123456'), 0],
  [Id.RADIUS_OTP, [type('Password:', 'radius1'), press('Continue')], 0],
  [Id.OKTA_OTP, code('123456'), 0],
  [Id.OKTA_PUSH, [press('Verify Push Notification')], 1],
  [Id.PING_PUSH, [press('Verify Push Notification')], 1],
  [Id.PING_EMAIL, code('1234'), 1],
  [Id.PING_SMS, code('1234'), 1],
  [Id.RSA_PUSH, [press('Verify Push Notification')], 1],
  [Id.MICROSOFT_OTP, code('123456'), 0],
];

/** Enrolls the user in these methods, and makes all of them required. */
function enroll(userId: string, ids: Id[]) {
  const factors = factorsOf(userId);
  // Every listed method has to be completed before the page behind the check opens.
  factors.required = ids;
  // Each method gets its own empty object, so that data stored for one can't show up in another.
  factors.stored = new Map(ids.map((id) => [id, {}]));
}

async function choose(page: Page, method: Id) {
  // Needs the exact title, because a title may be contained in a longer one.
  await page.getByRole('radio', { name: titleOf(method), exact: true }).click();
  await page.locator('app-mfa-selector').getByRole('button', { name: 'Continue' }).click();
}

async function runSteps(page: Page, steps: ((page: Page) => Promise<void>)[]) {
  // One after another, because a step relies on the page that the step before it left behind.
  for (const step of steps) await step(page);
}

// Completes all 26 methods in one session. The list on the selector page gets shorter with each of
// them, until the last one opens by itself.
test('users can verify their identity with every authentication method', async ({
  page,
  request,
  signIn,
}) => {
  // The default limit is meant for a single flow, and this test runs 26 of them.
  test.setTimeout(240_000);
  await signIn('anna.reed');
  enroll(
    'anna.reed',
    methods.map(([id]) => id),
  );
  await page.goto('/pm/unlock/mfa-selector');
  for (const [id, steps] of methods.slice(0, -1)) {
    await choose(page, id);
    await expect(page).toHaveURL(`/pm/unlock/mfa-solver/${id}`);
    await runSteps(page, steps);
    // The last step of a method just clicks. Without this wait, the next choice could begin while
    // the old solver is still open.
    await expect(page).not.toHaveURL(`/pm/unlock/mfa-solver/${id}`);
  }
  // The last method opens without a selection.
  await runSteps(page, methods.at(-1)![1]);
  await expect(page).toHaveURL('/pm/unlock/connectors');

  // Adds up to 17 for this table: nine methods send nothing, and the other 17 send one message
  // each. A message that was sent twice would raise the total.
  const sent = methods.reduce((sum, [, , messages]) => sum + messages, 0);
  expect(await (await request.get('/__standin/outbox')).json()).toHaveLength(sent);
});

// The user needs Google Authenticator and the security questions. The test completes the first,
// loses the session during the second, and then has to do both again, in the opposite order.
test('a password change requires two methods, also after errors, a reload and an expired session', async ({
  page,
  request,
  signIn,
  answerDialog,
  forceResponse,
  sentRequests,
}) => {
  test.slow();
  await signIn('ben.cole');
  await page.goto('/pm/change/mfa-selector');
  await choose(page, Id.GOOGLE_OTP);
  await runSteps(page, code('654321'));
  await expect(challenge(page).getByRole('alert')).toHaveText(/wrong or no longer valid/);
  // The address names the method, so the solver opens again after the reload and no choice is
  // needed.
  await page.reload();
  await runSteps(page, code('123456'));

  // Now only the security questions are required.
  const progress = page.getByText('Google Authenticator is done. One more check is needed.');
  await expect(progress).toBeVisible();
  await type('Answer 1:', 'green')(page);
  await page.keyboard.press('Enter');
  await expect(challenge(page).getByRole('alert')).toHaveText(/incorrect. Try again/);
  await request.post('/__standin/expire', { data: { what: 'mfa' } });
  // The answer is right, but its session is gone, so the result is the dialog and not the next
  // question.
  await runSteps(page, answer(1, 'blue'));
  await answerDialog('MFA Session expired');

  // All methods are required again, also after going back.
  await choose(page, Id.QUILLON_QUESTIONS);
  await expect(challenge(page).getByLabel('Answer 1:')).toBeVisible();
  // The progress belonged to the expired session. If it stayed, the user would expect one more
  // check where two are needed.
  await expect(progress).toBeHidden();
  await page.getByRole('button', { name: 'Back' }).click();
  await choose(page, Id.QUILLON_QUESTIONS);
  // "Blue" is accepted like "blue" above, so the case of an answer doesn't matter.
  await runSteps(page, [...answer(1, 'Blue'), ...answer(2, 'oslo'), ...answer(3, 'rex')]);
  await expect(page).toHaveURL(`/pm/change/mfa-solver/${Id.GOOGLE_OTP}`);
  const nextProgress = page.getByText('Quillon Questions is done. One more check is needed.');
  await expect(nextProgress).toBeVisible();

  // The last method is complete, even if the list of remaining methods can't be loaded.
  const { path } = (await sentRequests()).findLast((sent) =>
    sent.path.includes('/khAuthSession/'),
  )!;
  // The path contains the token of the current session. Naming GET lets the code itself, a POST,
  // reach the server, so the method is completed and only the list after it fails.
  await forceResponse({ method: 'GET', path, status: 500 });
  await runSteps(page, code('123456'));
  await expect(challenge(page).getByRole('alert')).toHaveText(/Something went wrong/);
  await expect(nextProgress).toBeHidden();
  // No code is typed again: this press just has to get past the failed list.
  await press('Continue')(page);
  await expect(page).toHaveURL('/pm/change/connectors');

  // The request for the change includes the verified session.
  await page.getByRole('button', { name: 'Continue' }).last().click();
  await expect(page).toHaveURL('/pm/change');
  // The verified session has to survive the reload, because the request below must still carry its
  // id.
  await page.reload();
  await page.getByLabel('Old Password:').fill('Harbor!2023');
  await page.getByLabel('New Password:').fill('Blue-Whale-7');
  await page.getByLabel('Confirm:').fill('Blue-Whale-7');
  // Starts listening before the key is pressed, because the request could otherwise be over before
  // the test waits for it.
  const change = page.waitForRequest(/changepassword\?/);
  await page.keyboard.press('Enter');
  expect((await change).url()).toContain('khAuthSessionId=mfa-');
});

for (const id of [Id.QUILLON_OTP, Id.DUO_SMS]) {
  const title = titleOf(id);
  test(`a reload sends a new code by ${title} and says so @once`, async ({ page, signIn }) => {
    await signIn('anna.reed');
    // Leaves one method, so the selector page goes straight to its solver.
    enroll('anna.reed', [id]);
    await page.goto('/pm/unlock/mfa-selector');
    await awaitCode(page);
    const news = challenge(page).getByText('We sent you a new code.');
    // The first code is no news. The message must appear just for the code that the reload caused,
    // because it replaces the one the user may already have.
    await expect(news).toBeHidden();
    await page.reload();
    await expect(news).toBeVisible();
  });
}

test('a caller verifies their identity to the help desk', async ({ page, signIn }) => {
  await signIn('gail.hunt');
  await page.goto('/hd/verify/user-selector');
  await page.getByRole('textbox', { name: 'Enter managed user email' }).fill('hugo.ivy');
  await page.getByRole('button', { name: 'HARBOR\\hugo.ivy' }).click();
  // The code belongs to the caller, hugo.ivy, while gail.hunt stays signed in and types it for
  // him.
  await runSteps(page, code('1234'));
  await expect(page.getByText('Do you want to verify other user?')).toBeVisible();
  await page.getByRole('button', { name: 'No' }).click();
  await expect(page).toHaveURL('/mainmenu');
});
