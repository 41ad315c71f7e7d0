import type { Page } from '@playwright/test';
import { MfaProviderId as Id } from '../../../src/app/core/constants/mfa-providers';
import { ReturnCode } from '../../../src/app/core/constants/return-codes';
import { expect, test } from '../../fixture';

/** The tests also set the session's response, so that they know the address of its steps. */
const SESSION = '/khAuthSession';
/**
 * The last segment has to equal the token that `sessionOf` hands out, or the forced steps would
 * match no request.
 */
const STEP = '/khAuthSession/known';
/**
 * Spread first wherever it is used, so the fields of a single step can override it.
 */
const accepted = { returnCode: ReturnCode.SUCCESS, success: true };
/**
 * The pick list holds one method, so the page opens its solver without asking the user to choose.
 * A `times` of 0 keeps the response in force for repeated requests, instead of using it up once.
 */
const sessionOf = (method: Id, times = 1) => ({
  path: SESSION,
  times,
  body: {
    ...accepted,
    authenticationSessionToken: 'known',
    authenticationPickList: { [method]: true },
  },
});
/**
 * Later fields win: `step({ returnCode: ReturnCode.VOND_OTP_PIN_EXPIRED })` still says `success:
 * true`, but carries the code of a failure.
 */
const step = (fields: object) => ({ method: 'POST', path: STEP, body: { ...accepted, ...fields } });
/**
 * The request itself fails here, unlike a step that is answered with a failing return code.
 */
const failedStep = { method: 'POST', path: STEP, status: 500 };

/**
 * During a change of page, two solvers can be in the document. The last one belongs to the page
 * that was opened last.
 */
const solver = (page: Page) => page.locator('app-mfa-solver').last();
const button = (page: Page, name: string) =>
  solver(page).getByRole('button', { name, exact: true });
const error = (page: Page) => solver(page).getByRole('alert');

test.beforeEach(({ signIn }) => signIn('anna.reed'));

// One attempt takes two requests, so the count is 2 after opening and 4 after one press. A higher
// count would mean that the page retries by itself.
test('a method that always fails is tried once per press', async ({
  forceResponse,
  page,
  sentRequests,
}) => {
  await forceResponse(sessionOf(Id.QUILLON_OTP, 0));
  // The failed method is still in the list, as its single entry. A page that opens a single method
  // by itself could therefore start it again without end.
  const neverPassed = {
    returnCode: ReturnCode.UNKNOWN_FAILURE,
    authenticationPickList: { [Id.QUILLON_OTP]: true },
  };
  await forceResponse({ ...step(neverPassed), times: 0 });
  await page.goto('/pm/unlock/mfa-selector');
  await expect(error(page)).toContainText("Verification with this method didn't work");
  expect(await sentRequests(STEP)).toHaveLength(2);

  await button(page, 'Continue').click();
  // The alert has the same text before and after the press, so the number of requests is what
  // shows that the second attempt has run.
  await expect.poll(() => sentRequests(STEP)).toHaveLength(4);
  await expect(error(page)).toContainText("Verification with this method didn't work");
  expect(await sentRequests(STEP)).toHaveLength(4);
});

// Five requests are expected: start, load question 1, send its answer, load question 2 (fails with
// 500), and load question 2 again.
test('a question that failed to load is requested again', async ({
  forceResponse,
  page,
  sentRequests,
}) => {
  await forceResponse(sessionOf(Id.QUILLON_QUESTIONS));
  for (const answer of [
    step({ questionsSessionToken: 'q', questionsNumberOfEnrollmentQuestions: 3 }),
    step({ questionText: 'Which colour?' }),
    step({}),
    failedStep,
    step({ questionText: 'Which town?' }),
  ]) {
    await forceResponse(answer);
  }
  await page.goto('/pm/unlock/mfa-selector');
  await page.getByLabel('Answer 1:').fill('blue');
  await button(page, 'Continue').click();
  await expect(error(page)).toContainText('Something went wrong');
  // The answered question has to disappear, or the user could answer it a second time.
  await expect(page.getByText('Which colour?')).toHaveCount(0);

  await button(page, 'Continue').click();
  await expect(page.getByText('Question 2 of 3: Which town?')).toBeVisible();
  // Of the five requests, these are the fourth and the fifth. Equal bodies prove that the question
  // was requested again, and not the answer sent again.
  const [failed, repeated] = (await sentRequests(STEP)).slice(-2);
  expect(repeated.body).toEqual(failed.body);
});

// Here the 500 hits the answer and not the loading of a question. The page can't know whether the
// answer counted, so it loads a question again and empties the field, still as number 1 because no
// answer was confirmed.
test('a question is asked again if its answer got no response', async ({ forceResponse, page }) => {
  await forceResponse(sessionOf(Id.QUILLON_QUESTIONS));
  for (const answer of [
    step({ questionsSessionToken: 'q', questionsNumberOfEnrollmentQuestions: 3 }),
    step({ questionText: 'Which colour?' }),
    failedStep,
    step({ questionText: 'Which town?' }),
  ]) {
    await forceResponse(answer);
  }
  await page.goto('/pm/unlock/mfa-selector');
  await page.getByLabel('Answer 1:').fill('blue');
  await button(page, 'Continue').click();
  await expect(page.getByText('Which town?').first()).toBeVisible();
  await expect(error(page)).toContainText('Something went wrong');
  await expect(page.getByLabel('Answer 1:')).toHaveValue('');
});

/**
 * The first response for a text message by Duo: it lists the phones, and a second request then
 * names the chosen one.
 */
const devices = step({ mobileDevicePickList: { Phone: ['sms'] } });

for (const [name, method, caption] of [
  ['questions', Id.QUILLON_QUESTIONS, 'Continue'],
  ['a push by Duo', Id.DUO_PUSH, 'Send Push Notification'],
  ["Duo's choice", Id.DUO_MULTI, 'Continue'],
] as const) {
  test(`the failed first request of ${name} is repeated`, async ({
    forceResponse,
    page,
    sentRequests,
  }) => {
    await forceResponse(sessionOf(method));
    // Both requests fail, so the list of requests ends with the one that the press caused.
    await forceResponse({ ...failedStep, times: 0 });
    await page.goto('/pm/unlock/mfa-selector');
    await expect(error(page)).toContainText('Something went wrong');
    await expect(button(page, caption)).toBeEnabled();
    await button(page, caption).click();
    // A failed start must leave no trace: the second body holds the method and nothing else,
    // exactly like the first.
    const first = { AuthenticationTypeInt: method };
    await expect
      .poll(async () => (await sentRequests(STEP)).map(({ body }) => body))
      .toEqual([first, first]);
  });
}

// The requests are, by index: 0 devices, 1 send, 2 the typed code (expired), 3 devices, 4 send
// again. The user presses once, and the page makes the last two requests by itself.
test('an expired Duo code is sent again, and the error stays until the user types', async ({
  forceResponse,
  page,
  sentRequests,
}) => {
  await forceResponse(sessionOf(Id.DUO_SMS));
  const expired = step({ returnCode: ReturnCode.VOND_OTP_PIN_EXPIRED });
  for (const answer of [devices, step({}), expired, devices, step({})]) await forceResponse(answer);
  await page.goto('/pm/unlock/mfa-selector');
  await expect.poll(() => sentRequests(STEP)).toHaveLength(2);
  await page.getByLabel('Enter verification code').fill('0000');
  await button(page, 'Continue').click();
  await expect.poll(() => sentRequests(STEP)).toHaveLength(5);
  // Waits until the fifth response is processed, because the error must still be there after it.
  await expect(button(page, 'Continue')).toBeEnabled();
  expect((await sentRequests(STEP))[4].body).toEqual({
    AuthenticationTypeInt: Id.DUO_SMS,
    TargetMobileDevice: 'Phone',
  });
  await expect(error(page)).toContainText('expired');
  await page.getByLabel('Enter verification code').fill('1');
  await expect(error(page)).toBeHidden();
});

test("an MFA session without a completed method isn't reused", async ({ page, request }) => {
  // "Continue" is enabled once the code was sent, so the session exists on the server before the
  // test goes on.
  const open = async (name: string) => {
    await page.getByRole('main').getByRole('button', { name }).click();
    await expect(page.getByLabel('Enter verification code')).toBeVisible();
    await expect(button(page, 'Continue')).toBeEnabled();
  };
  await page.goto('/mainmenu');
  await open('Unlock Account');
  await page.getByRole('button', { name: 'Home' }).click();
  await expect(page).toHaveURL('/mainmenu');
  // The first session is now invalid on the server. If "Forgot Password" took it over, the message
  // about the expired session would appear.
  await request.post('/__standin/expire', { data: { what: 'mfa' } });
  await open('Forgot Password');
  await expect(page.getByText('MFA Session expired')).toHaveCount(0);
  await page.getByLabel('Enter verification code').fill('1234');
  await button(page, 'Continue').click();
  await expect(page).toHaveURL('/pm/forgot/connectors');
});

// Goes through a refusal with a message and a user who isn't enrolled. Neither brings a list of
// methods, so the loading state has to end without one.
test('every response ends the loading of the methods', async ({ forceResponse, page }) => {
  const selector = page.locator('app-mfa-selector');
  await forceResponse({
    path: SESSION,
    body: { returnCode: 11, resultMessage: 'Too many attempts.' },
  });
  await page.goto('/pm/unlock/mfa-selector');
  await expect(selector.getByRole('alert')).toContainText('Too many attempts.');

  await forceResponse({ path: SESSION, body: { returnCode: ReturnCode.USER_NOT_ENROLLED } });
  await selector.getByRole('button', { name: 'Try again' }).click();
  await expect(page.getByText('You will be redirected.')).toBeVisible();
  await expect(selector.locator('[aria-busy=true]')).toHaveCount(0);
});

test("an MFA session that ended with an empty list doesn't block the next one", async ({
  forceResponse,
  page,
}) => {
  await forceResponse(sessionOf(Id.GOOGLE_OTP));
  await forceResponse(step({}));
  // `method` comes after the spread and replaces POST. This is the request for the remaining
  // methods, and an empty list means that none is left.
  await forceResponse({ ...step({ authenticationPickList: {} }), method: 'GET' });
  // The connectors stay in loading for 30 seconds, so the user leaves that page before it has its
  // data.
  await forceResponse({ path: '/khconnectors', delayMs: 30_000 });
  await page.goto('/pm/unlock/mfa-selector');
  await page.getByLabel('Enter verification code').fill('1234');
  await button(page, 'Continue').click();
  await expect(page).toHaveURL('/pm/unlock/connectors');
  await page.getByRole('button', { name: 'Home' }).click();
  await page.getByRole('main').getByRole('button', { name: 'Forgot Password' }).click();
  // The pattern leaves the method open, because the forced session is used up and the server
  // chooses the methods of this one.
  await expect(page).toHaveURL(/forgot\/mfa-solver/);
});
