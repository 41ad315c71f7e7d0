/*
 * Runs an enrollment page in a browser and checks the path from signing in, through the offered
 * methods, to a screen that says whether the user is enrolled. Six journeys share a few helpers
 * that build forced server responses and fill in the security questions. Each journey signs in
 * before it opens the page, and responses needed during loading are forced before that. Responses
 * forced later affect only the steps after them.
 */
import type { Page } from '@playwright/test';
import { expect, test } from '../../fixture';
import { field, radio, topmostButton } from '../../pages/controls';

const factor = (page: Page, name: string) =>
  page.getByRole('heading', { name: `${name} Enrollment` });

/** Response to the start of a session that offers these methods and requires none. */
const offering = (...ids: number[]) => ({
  path: '/begin',
  body: {
    returnCode: 0,
    authenticationPickList_Offered: ids,
    authenticationPickList_Required: null,
  },
});
/**
 * The given body is spread last, so it can add fields or replace the default returnCode. For
 * example, answering('initiate') answers '/KEYHOLD/initiate' with just returnCode 0.
 */
const answering = (step: string, body: object = {}) => ({
  path: `/KEYHOLD/${step}`,
  body: { returnCode: 0, ...body },
  times: 0,
});

/**
 * The question can be a fragment, because getByText matches substrings and ignores case, but it
 * must match a single entry in the list.
 */
async function selectQuestion(page: Page, number: number, question: string) {
  await page.getByRole('button', { name: `Question ${number}` }).click();
  await page.locator('app-pick-list-modal').getByText(question).click();
  // Waits until the modal has left the DOM, so that the next step doesn't run while it still
  // covers the page.
  await expect(page.locator('app-pick-list-modal')).toHaveCount(0);
}

/**
 * Also submits the answers, so callers continue with whatever the server's reply brings up and
 * don't click again.
 */
async function answerQuestions(page: Page) {
  const answers = { 'favorite color': 'blue', 'city were you born': 'oslo', 'first pet': 'rex' };
  // The outer entries() adds a zero-based index to each pair, while the labels count from 1: index
  // 1 gives 'city were you born', so "Question 2" is selected and "Answer 2" gets 'oslo'.
  for (const [index, [question, answer]] of Object.entries(answers).entries()) {
    await selectQuestion(page, index + 1, question);
    await field(page, `Answer ${index + 1}`).fill(answer);
  }
  await topmostButton(page, 'Continue').click();
}

test('a new user enrolls in the required methods and skips the others', async ({
  forceResponse,
  page,
  sentRequests,
  signIn,
  answerDialog,
}) => {
  test.slow();
  await signIn('cora.diaz');
  await page.goto('/pm/enrollment');
  await expect(page.getByRole('heading', { name: 'Quillon Questions Enrollment' })).toBeVisible();
  // Continue with nothing filled in is an attempt to skip, which a required method refuses.
  await topmostButton(page, 'Continue').click();
  await answerDialog('This step is required.');

  // Error messages disappear when the user selects or types something.
  const error = page.locator('app-enrollment-mfa').getByRole('alert');
  await field(page, 'Answer 1').fill('blue');
  await topmostButton(page, 'Continue').click();
  await expect(error).toHaveText('Please choose a question for each answer.');
  await selectQuestion(page, 1, 'favorite color');
  await expect(error).toBeHidden();
  // Choosing a question must not clear an answer that was typed before it.
  await expect(field(page, 'Answer 1')).toHaveValue('blue');
  await answerQuestions(page);
  await expect(page.getByRole('heading', { name: 'Quillon SMS Enrollment' })).toBeVisible();
  await field(page, 'Mobile').fill('+47 555 0101');
  await topmostButton(page, 'Send me a SMS').click();
  await field(page, 'Code').fill('9999');
  await topmostButton(page, 'Continue').click();
  await expect(error).toHaveText('This code is wrong.');
  await field(page, 'Code').fill('1234');
  await expect(error).toBeHidden();
  await topmostButton(page, 'Continue').click();

  await expect(page.getByRole('heading', { name: 'Ping ID Push Enrollment' })).toBeVisible();
  await field(page, 'Security code').fill('000000');
  await topmostButton(page, 'Continue').click();
  await answerDialog('This code is wrong.');
  // The wrong code has to be emptied first: with an empty field, Continue skips this optional
  // method instead of submitting the code again.
  await field(page, 'Security code').fill('');
  await topmostButton(page, 'Continue').click();

  await expect(
    page.getByRole('heading', { name: 'Google Authenticator Enrollment' }),
  ).toBeVisible();
  // Completed enrollments stay saved, whatever the server responds later.
  await forceResponse({ path: '/khAuthSession', status: 500 });
  await topmostButton(page, 'Continue').click();
  await expect(page.getByText('You have successfully enrolled')).toBeVisible();
  // The wrong codes and skipped steps all belong to one session. This is counted before the
  // reload, which loads the page anew.
  expect(await sentRequests('/begin')).toHaveLength(1);

  // From now on, the page asks for the password first.
  await page.reload();
  await field(page, 'Password').fill('wrong');
  await page.keyboard.press('Enter');
  await expect(page.getByRole('alert')).toHaveText('Your password is incorrect. Please try again.');
  await field(page, 'Password').fill('Harbor!2023');
  await page.keyboard.press('Enter');
  await expect(page.getByRole('heading', { name: 'Quillon Questions Enrollment' })).toBeVisible();
  // The saved answer 'blue' has 4 characters but shows as 14 asterisks, so the mask doesn't reveal
  // its length.
  await expect(field(page, 'Answer 1')).toHaveValue('*'.repeat(14));
});

test('an email address with non-ASCII letters is left to the server to validate', async ({
  forceResponse,
  page,
  signIn,
}) => {
  await signIn('cora.diaz');
  await forceResponse(offering(2));
  await forceResponse(
    answering('initiate', { isEnrolled: true, existingValues: { email: 'zoë@harborline.test' } }),
  );
  await page.goto('/pm/enrollment');
  await expect(field(page, 'Email Address')).toHaveValue('zoë@harborline.test');
  // Forced only after the field is filled, so that it affects the end of the journey and not the
  // loading of the page.
  await forceResponse({ path: '/khAuthSession', status: 504 });
  await topmostButton(page, 'Continue').click();
  // Nothing was saved, so the user isn't enrolled, even if the server can't confirm this.
  await expect(page.getByText('You must first Enroll')).toBeVisible();
});

test('a double click skips one method, but not the confirmation after it', async ({
  forceResponse,
  page,
  signIn,
  answerDialog,
}) => {
  await signIn('cora.diaz');
  await forceResponse(offering(1, 2));
  await forceResponse(answering('initiate', { existingValues: { value: 'cora@docks.test' } }));
  await page.goto('/pm/enrollment');
  await expect(field(page, 'Mobile')).toHaveValue('cora@docks.test');

  const goOn = topmostButton(page, 'Continue');
  // The delay is the time in milliseconds between pressing and releasing the button, so the second
  // click comes late enough to meet the next step. If it counted there, the email method would be
  // skipped too.
  await goOn.dblclick({ delay: 120 });
  await expect(factor(page, 'Quillon Email')).toBeVisible();
  await field(page, 'Email Address').fill('cora@harborline.test');

  await goOn.click();
  await answerDialog(/To save cora@harborline.test, request a code/, 'No');
  // Goes back to the address that the server already holds, so there is nothing to save and
  // Continue no longer asks for a code.
  await field(page, 'Email Address').fill('cora@docks.test');
  await goOn.dblclick({ delay: 120 });
  // Continue on this screen would start the enrollment again, so the text stays only if the second
  // click is ignored.
  await expect(page.getByText('You must first Enroll')).toBeVisible();
  await expect(page).toHaveURL('/pm/enrollment');
});

test('a failed start can be retried, and a user who cancels can start again', async ({
  forceResponse,
  page,
  signIn,
}) => {
  await signIn('cora.diaz');
  await forceResponse({ path: '/begin', status: 500 });
  await page.goto('/pm/enrollment');
  await expect(page.getByRole('alert')).toHaveText('Error establishing enrollment session');
  // Relies on the forced failure being used up by the first request, so that the retry gets a
  // normal response.
  await topmostButton(page, 'Retry').click();
  await expect(factor(page, 'Quillon Questions')).toBeVisible();

  await topmostButton(page, 'Cancel').click();
  await expect(page.getByRole('heading', { name: 'You must first Enroll' })).toBeVisible();
  await topmostButton(page, 'Continue').click();
  await expect(factor(page, 'Quillon Questions')).toBeVisible();
});

test('a new user starts again after the session has expired, and cancels the optional steps', async ({
  answerDialog,
  forceResponse,
  page,
  signIn,
}) => {
  test.slow();
  await signIn('cora.diaz');
  await forceResponse({
    path: '/khAuthSession',
    status: 404,
    body: { returnCode: 5 },
    times: 2,
  });
  await forceResponse({ path: '/validatequestions', body: { returnCode: 7 } });
  await page.goto('/pm/enrollment');
  await topmostButton(page, 'Continue').click();
  await answerQuestions(page);
  await answerDialog('Something went wrong.');

  await topmostButton(page, 'Continue').click();
  await answerQuestions(page);
  await expect(factor(page, 'Quillon SMS')).toBeVisible();
  // The required questions are done by now, so cancelling ends in success. Cancelling at the
  // questions themselves leads to "You must first Enroll" instead.
  await topmostButton(page, 'Cancel').click();
  await expect(page.getByText('You have successfully enrolled')).toBeVisible();
});

test('"VIP Access" waits for the network, and its choices stay in place', async ({
  answerDialog,
  context,
  forceResponse,
  page,
  signIn,
}) => {
  await signIn('cora.diaz');
  await forceResponse(offering(1, 14, 16));
  await forceResponse(answering('initiate'));
  await page.goto('/pm/enrollment');
  await expect(factor(page, 'Quillon SMS')).toBeVisible();
  // Goes offline only after the first method is shown, since loading it needs the network.
  await context.setOffline(true);
  await topmostButton(page, 'Continue').click();
  await answerDialog('Please check your connection and try again.');

  await context.setOffline(false);
  await topmostButton(page, 'Continue').click();
  const software = radio(page, 'Software');
  const place = await software.boundingBox();
  await radio(page, 'SMS').check();
  // Waits for the field that the SMS choice reveals. Measuring earlier could compare the layout
  // before it had a chance to shift.
  await expect(field(page, 'Phone number')).toBeVisible();
  // Compares position and size once, without retrying.
  expect(await software.boundingBox()).toEqual(place);
});
