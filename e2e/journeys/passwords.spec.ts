/*
 * Walks through unlocking, resetting, changing and enrolling in a real browser, and checks both
 * what the pages show and what stays behind in fields, addresses and local storage. Tests with the
 * signIn fixture start with a session, while the locked-out person and the one who forgot a
 * password begin at /login. In the reset and change flows, Continue leads from the choice of
 * systems to the new password and on to a result per system. The steps of a test build on each
 * other and can't be reordered.
 */
import type { Page } from '@playwright/test';
import { expect, test } from '../fixture';

/** The one on top: pages stay below the next one for a moment. */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).last();
/**
 * The name matches as a part of the label, in any case. Unlike button, this takes no last match,
 * so an action fails if two text boxes on the page fit the name.
 */
const field = (page: Page, name: string) => page.getByRole('textbox', { name });

/**
 * Waits until the dialog is gone, because the next button call takes the last match on the page
 * and could otherwise meet one that belongs to the dialog.
 */
async function closeDialog(page: Page) {
  await button(page, 'OK').click();
  await expect(page.getByRole('alertdialog')).toBeHidden();
}

/** What stands in fields, also on the pages that wait below the one on show. */
function typed(page: Page) {
  // Reads the live values once, without waiting, so callers first assert that the page they mean
  // has arrived. Empty fields are dropped, which makes an empty array mean that no input holds
  // anything.
  return page
    .locator('input')
    .evaluateAll((fields) =>
      fields.map((field) => (field as HTMLInputElement).value).filter(Boolean),
    );
}

/** Opens an entry as the menus do, and proves by SMS who this is. */
async function open(page: Page, address: string) {
  // The pattern checks just the end of the address, so the helper fits each flow that goes on to
  // its own connectors page, such as /pm/forgot/connectors.
  await page.goto(address);
  await field(page, 'Enter verification code').fill('1234');
  await button(page, 'Continue').click();
  await expect(page).toHaveURL(/\/connectors$/);
}

async function typeTwice(page: Page, password: string) {
  await field(page, 'New Password:').fill(password);
  await field(page, 'Confirm:').fill(password);
}

test('a locked-out person works again, but for the system that refuses', async ({ page }) => {
  // Triples the time limit, as this test signs in twice and goes through the unlock flow in
  // between.
  test.slow();
  // Runs twice with the same password: first it meets the lock, and after the unlock it must reach
  // the main menu. That shows the unlock has left the password as it was.
  const signIn = async () => {
    await field(page, 'User name or email').fill('finn.gray@harborline.test');
    await button(page, 'Next').click();
    await field(page, 'Password').fill('Harbor!2023');
    await button(page, 'Sign In').click();
  };
  await page.goto('/login');
  await signIn();
  await expect(page.getByRole('alert')).toHaveText('Your account is locked.');
  await button(page, 'Unlock Account').click();
  await page.getByRole('checkbox').click();
  await field(page, 'Enter verification code').fill('1234');
  await button(page, 'Continue').click();
  await expect(page).toHaveURL('/pm/unlock/connectors');
  await button(page, 'Continue').click();
  await expect(page.getByRole('alert')).toContainText('Google Apps');

  // What is unlocked stays so on the screen, whatever is tried next.
  await page.getByRole('checkbox', { name: 'HARBOR' }).click();
  await button(page, 'Continue').click();
  await expect(page.getByRole('alert')).toContainText('Google Apps');
  // The second try ended in the same alert about Google Apps, yet the row of HARBOR must still
  // show its success.
  await expect(page.getByRole('row', { name: 'HARBOR system' })).toContainText('Unlocked');

  await page.getByRole('checkbox', { name: 'Google Apps' }).click();
  await button(page, 'Continue').click();
  await expect(page.getByText('Working again!')).toBeVisible();
  await closeDialog(page);
  await signIn();
  await expect(page).toHaveURL('/mainmenu');
});

test('a forgotten password is replaced, and the new one signs in', async ({ page, signIn }) => {
  await signIn('anna.reed');
  await open(page, '/pm/forgot/mfa-selector');
  await button(page, 'Continue').click();
  await field(page, 'New Password:').fill('Blue-Whale-7');
  await expect(page.getByText('At least 8 characters')).toBeVisible();
  // Confirm is still empty here, so Continue must ask for it instead of sending the password.
  await button(page, 'Continue').click();
  await expect(page.getByRole('alert')).toHaveText('Enter the confirm password.');
  await field(page, 'Confirm:').fill('Blue-Whale-7');
  // The fill before this leaves the focus in Confirm, so Enter submits from there and covers the
  // way without the button.
  await page.keyboard.press('Enter');
  // Three systems are reset when the choice of systems is left as it opens. Waiting for these
  // cells also makes sure that the result is on show before typed reads the fields.
  await expect(page.getByRole('cell', { name: 'Password Reset' })).toHaveCount(3);
  expect(await typed(page)).toEqual([]);

  await button(page, 'Continue').click();
  await closeDialog(page);
  // The reset ends at the sign-in form even though the test began with a session, so the new
  // password has to prove itself in a full sign-in.
  await field(page, 'User name or email').fill('anna.reed@harborline.test');
  await button(page, 'Next').click();
  await field(page, 'Password').fill('Blue-Whale-7');
  await button(page, 'Sign In').click();
  await expect(page).toHaveURL('/mainmenu');
  expect(await typed(page)).toEqual([]);
});

test('who cannot sign in gets a new password, and leaves nothing on the device', async ({
  page,
}) => {
  await page.goto('/login');
  await field(page, 'User name or email').fill('anna.reed@harborline.test');
  await button(page, 'Next').click();
  await page.getByText('Forgot Password').click();
  await page.getByRole('checkbox').click();
  await field(page, 'Enter verification code').fill('1234');
  await button(page, 'Continue').click();
  // This click takes Google Apps out of the reset: the result below counts two systems, against
  // three in the test that leaves the choice alone.
  await page.getByRole('checkbox', { name: 'Google Apps' }).click();
  await button(page, 'Continue').click();

  // The trailing space is deliberate. The passwords differ by it alone, so the alert proves that
  // spaces count and aren't trimmed before the comparison.
  await typeTwice(page, 'Blue-Whale-7 ');
  await field(page, 'Confirm:').fill('Blue-Whale-7');
  await button(page, 'Continue').click();
  await expect(page.getByRole('alert')).toHaveText(
    'The confirm password must match the new password.',
  );
  // Only the first field is corrected. Confirm must have kept its text through the refusal, or
  // this Continue would fail.
  await field(page, 'New Password:').fill('Blue-Whale-7');
  await button(page, 'Continue').click();
  await expect(page.getByRole('cell', { name: 'Password Reset' })).toHaveCount(2);
  await button(page, 'Continue').click();
  await closeDialog(page);

  // Local storage is read once, without a retry, so the sign-in form has to be there first.
  await expect(field(page, 'User name or email')).toBeVisible();
  const left = await page.evaluate(() => Object.keys(localStorage));
  // Compares whole key names, so other keys may stay on the device; just these four must be gone.
  for (const key of ['accessToken', 'anonPmToken', 'anonUserData', 'pmSessionId']) {
    expect(left).not.toContain(key);
  }
});

test('the rules guide a new password, and each system tells how it took it', async ({
  page,
  request,
  signIn,
}) => {
  await signIn('finn.gray');
  await page.goto('/pm/change/connectors');
  await button(page, 'Continue').click();

  // This old password is wrong on purpose and stays in place through the first two tries. The
  // broken rules are reported first, and the wrong old password only once the new one fits them.
  await field(page, 'Old Password:').fill('Harbor!2022');
  // Has no digit, which leaves that rule at "Not met".
  await typeTwice(page, 'finn-gray');
  const rule = page.getByRole('listitem').filter({ hasText: 'At least one digit' });
  await expect(rule.getByRole('img', { name: 'Not met' })).toBeVisible();
  await button(page, 'Continue').click();
  await expect(page.getByText('make sure all password policies')).toBeVisible();
  await closeDialog(page);

  await typeTwice(page, 'Blue-Whale-7');
  await button(page, 'Continue').click();
  await expect(page.getByRole('alert')).toHaveText('The old password is wrong.');
  // Only the old password is typed again, so the new one must have survived the refusal in both
  // fields.
  await field(page, 'Old Password:').fill('Harbor!2023');
  await button(page, 'Continue').click();
  await expect(page.getByRole('row', { name: 'Refused Google Apps' })).toBeVisible();
  await expect(page.getByRole('row', { name: 'Done HARBOR' })).toBeVisible();

  // Looks at the addresses of the requests alone: the new password may travel in a body, but not
  // in a URL.
  const log = (await (await request.get('/__standin/requests')).json()) as { url: string }[];
  expect(log.filter(({ url }) => url.includes('Whale'))).toEqual([]);
  // Puts the stored keys and values and the current address into one string, so that a single
  // search covers them all.
  const stored = await page.evaluate(() => JSON.stringify([{ ...localStorage }, location.href]));
  expect(stored).not.toContain('Whale');
});

test('a password that no system accepts changes nothing', async ({ page, signIn }) => {
  await signIn('leo.moss');
  await page.goto('/pm/change/connectors');
  await button(page, 'Continue').click();
  await field(page, 'Old Password:').fill('Harbor!2023');
  await typeTwice(page, 'Blue-Whale-7');
  await button(page, 'Continue').click();
  // All three systems refuse, so the flow ends with "Nothing has changed." and returns to the
  // choice of systems.
  await expect(page.getByText('This system refuses the new password.')).toHaveCount(3);
  await button(page, 'Continue').click();
  await expect(page.getByText('Nothing has changed.')).toBeVisible();
  await closeDialog(page);
  await expect(page).toHaveURL('/pm/change/connectors');
});

test('a newcomer enrolls what is required, and passes over the rest', async ({ page, signIn }) => {
  test.slow();
  await signIn('cora.diaz');
  await page.goto('/pm/enrollment');
  await expect(page.getByRole('heading', { name: 'Quillon Questions Enrollment' })).toBeVisible();
  await button(page, 'Continue').click();
  await expect(page.getByText('This step is required.')).toBeVisible();
  await closeDialog(page);

  // Each key is a part of a question's text, and its position gives the number: 'first pet' has
  // index 2, so it goes to Question 3 and Answer 3.
  const answers = { 'favorite color': 'blue', 'city were you born': 'oslo', 'first pet': 'rex' };
  for (const [index, [question, answer]] of Object.entries(answers).entries()) {
    await page.getByRole('button', { name: `Question ${index + 1}` }).click();
    await page.getByText(question).click();
    await field(page, `Answer ${index + 1}`).fill(answer);
  }
  await button(page, 'Continue').click();

  await expect(page.getByRole('heading', { name: 'Quillon SMS Enrollment' })).toBeVisible();
  await field(page, 'Mobile').fill('+47 555 0101');
  await button(page, 'Send me a SMS').click();
  await field(page, 'Code').fill('1234');
  await button(page, 'Continue').click();

  await expect(page.getByRole('heading', { name: 'Ping ID Push Enrollment' })).toBeVisible();
  // A wrong code holds the newcomer up, but an emptied field lets them pass: the step is optional,
  // yet what is typed in it must be right.
  await field(page, 'Security code').fill('000000');
  await button(page, 'Continue').click();
  await expect(page.getByText('This code is wrong.')).toBeVisible();
  await closeDialog(page);
  await field(page, 'Security code').fill('');
  await button(page, 'Continue').click();

  await expect(
    page.getByRole('heading', { name: 'Google Authenticator Enrollment' }),
  ).toBeVisible();
  await button(page, 'Continue').click();
  await expect(page.getByText('You have successfully enrolled')).toBeVisible();

  // From now on a password is asked for first.
  await page.reload();
  await field(page, 'Password').fill('wrong');
  await page.keyboard.press('Enter');
  await expect(page.getByRole('alert')).toHaveText('Your password is incorrect. Please try again.');
  await field(page, 'Password').fill('Harbor!2023');
  await page.keyboard.press('Enter');
  await expect(page.getByRole('heading', { name: 'Quillon Questions Enrollment' })).toBeVisible();
  // The mask has 14 characters although the answer 'blue' has four, so it doesn't give away the
  // length.
  await expect(field(page, 'Answer 1')).toHaveValue('*'.repeat(14));
});
