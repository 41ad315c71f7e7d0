/*
 * Follows users who sign in without a password, and phones that recognise their owner. The first
 * tests cover push messages and codes, the way back to a password, and a user who lost the
 * enrollment. `annasPhone` then prepares a phone with the fingerprint turned on, and returns the
 * controls with which two tests act as its owner or as somebody else. The last test hands over a
 * token that must be refused.
 */
import type { Page } from '@playwright/test';
import { expect, test } from '../../fixture';

async function enterUserName(page: Page, userId: string) {
  // The full address names the domain as well, so the page doesn't ask for a company.
  await page.getByRole('textbox', { name: 'Username or email' }).fill(`${userId}@harborline.test`);
  await page.getByRole('button', { name: 'Next' }).click();
}

async function signInWithPassword(page: Page, userId: string) {
  await enterUserName(page, userId);
  await page.getByRole('textbox', { name: 'Password' }).fill('Harbor!2023');
  await page.getByRole('button', { name: 'Sign In' }).click();
  // The link may be inside a closed menu on a narrow screen, so it has to exist but needn't be
  // visible.
  await expect(page.getByText('Edit profile')).toBeAttached();
}

const pressContinue = (page: Page) => page.getByRole('button', { name: 'Continue' }).click();

test('a user who must sign in without a password completes several methods', async ({ page }) => {
  await page.goto('/login');
  await enterUserName(page, 'dan.eng');
  await pressContinue(page);
  await page.getByRole('button', { name: 'Verify Push Notification' }).click();

  await expect(page.getByText('Duo Push is done. One more check is needed.')).toBeVisible();
  // The completed method is no longer offered, so one of the two remains.
  await expect(page.getByRole('radio')).toHaveCount(1);
  await pressContinue(page);
  const code = page.getByRole('textbox', { name: 'Enter verification code' });
  // The wrong code must not end the session: the right one is typed into the same field, and the
  // push stays completed.
  await code.fill('9999');
  await pressContinue(page);
  await expect(page.getByRole('alert')).not.toBeEmpty();
  await code.fill('1234');
  await pressContinue(page);
  await expect(page).toHaveURL('/mainmenu');
});

test('a user turns on passwordless sign-in, and can still cancel it to use a password', async ({
  page,
}) => {
  await page.goto('/login');
  await signInWithPassword(page, 'eva.fox');
  await page.goto('/profile');
  await page.getByRole('switch', { name: 'Enable Passwordless' }).click();
  await page.goto('/logout');
  await page.getByText('Login', { exact: true }).click();
  await enterUserName(page, 'eva.fox');
  await expect(page.getByText('To proceed, authenticate')).toBeVisible();
  // Cancelling changes the next attempt: the same user name now leads to the password field,
  // although passwordless sign-in is still turned on.
  await page.getByRole('button', { name: 'Cancel' }).click();
  await enterUserName(page, 'eva.fox');
  await expect(page.getByRole('textbox', { name: 'Password' })).toBeVisible();
});

test(
  'a user who is no longer enrolled sees a message, and signs in with their password',
  { tag: '@once' },
  async ({ page, forceResponse, answerDialog }) => {
    await page.goto('/login');
    // Forced before the user name is entered, because entering it starts the passwordless sign-in.
    await forceResponse({ path: '/passwordless/init', body: { result: { returnCode: 5 } } });
    await enterUserName(page, 'dan.eng');
    await answerDialog('User is not enrolled');
    // The focus has to be in the field after the dialog closes, because the keys below go to
    // whatever has the focus.
    await expect(page.getByRole('textbox', { name: 'Password' })).toBeFocused();
    await page.keyboard.type('Harbor!2023');
    await page.keyboard.press('Enter');
    await expect(page).toHaveURL('/mainmenu');
  },
);

async function chooseInMenu(page: Page, name: string) {
  const choice = page.getByRole('button', { name });
  // `isVisible` answers at once and doesn't wait. If the entry is already displayed, opening the
  // menu is skipped; otherwise the click below waits for the entry to appear.
  if (!(await choice.isVisible())) await page.getByRole('button', { name: 'Menu' }).click();
  await choice.click();
}

/** Simulates a phone on which anna.reed has turned on the fingerprint and signed out. */
async function annasPhone(page: Page) {
  // An object, so that a test can change the value later and the handler below reads the current
  // one for each question.
  const finger = { isOwners: true };
  // The browser's own dialog stands for the fingerprint sensor: accepting it is a match,
  // dismissing it is not. With a listener in place, Playwright leaves every dialog to it, and an
  // unanswered one would block the page.
  page.on('dialog', (question) => (finger.isOwners ? question.accept() : question.dismiss()));
  // Ends on the sign-in page, which asks for the fingerprint right away. A test therefore has to
  // set `isOwners` before it calls this.
  const signOut = async () => {
    await page.getByRole('button', { name: 'Home' }).click();
    await chooseInMenu(page, 'Logout');
    await page.getByText('Login', { exact: true }).click();
  };
  // One press per digit. "25802580" enters a new PIN of four digits and its repetition in one go.
  const tap = async (digits: string) => {
    for (const digit of digits) {
      await page.getByRole('button', { name: digit, exact: true }).click();
    }
  };

  await page.goto('/login?phone');
  await signInWithPassword(page, 'anna.reed');
  await chooseInMenu(page, 'Edit profile');
  await page.getByRole('switch', { name: 'Enable Biometric ID' }).click();
  await signOut();
  // The fingerprint was accepted, but no PIN exists yet, so the digits that come next define one.
  await expect(page.getByText('Enter PIN code')).toBeVisible();
  return { finger, signOut, tap };
}

test('a phone signs its owner in by fingerprint and PIN', async ({ page, answerDialog }) => {
  test.slow();
  const { finger, signOut, tap } = await annasPhone(page);
  await tap('2580');
  await expect(page.getByText('Re-enter PIN code')).toBeVisible();
  // The last digit differs. After that both entries start over, which is why eight digits follow
  // and not four.
  await tap('2581');
  await expect(page.getByRole('alert')).toHaveText("Entries didn't match");
  await tap('25802580');
  await signOut();

  await tap('1111');
  await expect(page.getByRole('alert')).toHaveText('Incorrect PIN');
  await page.getByRole('button', { name: 'Forgot PIN' }).click();
  await answerDialog('To reset your pin');
  await enterUserName(page, 'anna.reed');
  await page.getByRole('textbox', { name: 'Password' }).fill('Harbor!2023');
  await page.getByRole('button', { name: 'Sign In' }).click();
  // Eight digits again, because the reset removed the old PIN. The next sign-in needs "1379" just
  // once.
  await tap('13791379');
  await signOut();

  await tap('1379');
  // The PIN is right on this phone, but without the fingerprint the page asks for a user name
  // instead.
  finger.isOwners = false;
  await signOut();
  await expect(page.getByRole('textbox', { name: 'Username or email' })).toBeVisible();
});

test("another user of the phone needs no PIN, and the owner's settings are kept", async ({
  page,
}) => {
  test.slow();
  const { finger, signOut, tap } = await annasPhone(page);
  await tap('25802580');
  finger.isOwners = false;
  await signOut();
  await signInWithPassword(page, 'nora.park');
  await chooseInMenu(page, 'Edit profile');
  const recognises = page.getByRole('switch', { name: 'Enable Biometric ID' });
  // The setting on the phone belongs to Anna, so it must not appear as Nora's.
  await expect(recognises).not.toBeChecked();
  await page.getByRole('switch', { name: 'Enable Passwordless' }).click();

  finger.isOwners = true;
  await signOut();
  await expect(page.getByText('Anna Reed')).toBeVisible();
  // Anna's PIN from the start of the test still works, although Nora has signed in and changed her
  // own settings since then.
  await tap('2580');
  await page.getByRole('button', { name: 'Home' }).click();
  await chooseInMenu(page, 'Edit profile');
  await expect(page.getByRole('heading', { name: 'Anna Reed' })).toBeVisible();
  await expect(recognises).toBeChecked();
});

test('a token handed over without a known server signs nobody in', async ({ page }) => {
  // Has the three parts of a JSON Web Token, but the header and the signature are empty. Just the
  // middle part, with the user's name and domain, has content.
  const accessToken = `.${btoa('{"UserId":"anna.reed","UserPrimaryDomain":"HARBOR"}')}.`;
  // Runs before the page's own scripts, so the entry is there when the application starts. The
  // text is passed as an argument because the function runs in the browser and can't see the
  // variables of the test.
  await page.addInitScript(
    (handedOver) => sessionStorage.setItem('webAuthnSignIn', handedOver),
    JSON.stringify({ accessToken }),
  );
  await page.goto('/login');
  await expect(page.getByRole('alert')).toContainText("couldn't sign you in automatically");
  // The refused token must not stand in the way of a normal sign-in.
  await signInWithPassword(page, 'anna.reed');
});
