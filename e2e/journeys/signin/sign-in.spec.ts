/*
 * Signs users in with a password, and concentrates on what happens when they type faster than the
 * page changes. A full address leads to the password field, while a plain user name leads to the
 * company first, so text meant as a password can end up in the wrong field. Many steps use
 * `page.keyboard`, which types into whatever has the focus; this tests the page's handling of the
 * focus along with the text. Pauses and delays are part of these cases and can't be shortened
 * freely. Further tests cover signing out and a name typed during the start.
 */
import { expect, waitForSignOut, test } from '../../fixture';
import type { Page } from '@playwright/test';

const name = (page: Page) => page.getByRole('textbox', { name: 'Username or email' });
/**
 * The role matters: the button "Show password" matches the name too, but isn't a textbox.
 */
const password = (page: Page) => page.getByRole('textbox', { name: 'Password' });

test('a user signs in with an email address and a password, by keyboard alone', async ({
  isMobile,
  page,
}) => {
  await page.goto('/login');
  // The test never clicks, so each field has to get the focus by itself before the keys are sent.
  await expect(name(page)).toBeFocused();
  // iPhones zoom in on smaller text, which cuts off the page.
  if (isMobile) await expect(name(page)).toHaveCSS('font-size', '16px');
  await page.keyboard.type('anna.reed@harborline.test');
  await page.keyboard.press('Enter');
  await expect(password(page)).toBeFocused();
  await page.keyboard.type('Harbor!2022');
  await page.keyboard.press('Enter');
  await expect(page.getByRole('alert')).toHaveText('Username or Password is incorrect.');
  // Because the password is masked, users type it again from the beginning.
  await page.keyboard.type('Harbor!2023');
  await page.keyboard.press('Enter');
  await expect(page).toHaveURL('/mainmenu');

  await page.goto('/logout');
  await expect(page.getByText('You have successfully logged out')).toBeVisible();
  // The next address is opened directly. If the sign-out were still running, the page could open
  // with the old session.
  await waitForSignOut(page);
  await page.goto('/mainmenu');
  // A page that needs a session shows the sign-in instead, which proves that the session has
  // ended.
  await expect(name(page)).toBeVisible();
});

test(
  'a password typed right after the user name goes into the password field',
  { tag: '@once' },
  async ({ forceResponse, page }) => {
    await page.goto('/login');
    await name(page).fill('anna.reed@harborline.test');
    // The 11 characters take about 2.2 seconds at 200 ms each, and the check takes 1.5. The field
    // therefore appears in the middle of the password, and the characters typed before that have
    // to be carried over.
    await forceResponse({ path: '/passwordless/check', delayMs: 1500 });
    await name(page).press('Enter');
    // The password field appears while the user is typing.
    await page.keyboard.type('Harbor!2023', { delay: 200 });
    // The exact text shows that none of the early characters were added to the user name.
    await expect(page.getByRole('button', { name: 'Not You?' })).toHaveText(
      'anna.reed@harborline.test Not You?',
    );
    await expect(password(page)).toBeFocused();
    await page.keyboard.press('Enter');
    await expect(page).toHaveURL('/mainmenu');
  },
);

test(
  'after the browser fills in the password, Enter signs in',
  { tag: '@once' },
  async ({ page }) => {
    await page.goto('/login');
    await name(page).fill('anna.reed@harborline.test');
    await name(page).press('Enter');
    // Browsers fill in a password like this, with a key event that names no key.
    await password(page).evaluate((field: HTMLInputElement) => {
      // A plain `Event` has no `key`, so a handler that reads it gets `undefined` and must cope
      // with that.
      const tell = (type: string) => field.dispatchEvent(new Event(type, { bubbles: true }));
      tell('keydown');
      // Setting the value by script fires no event, so the page learns of it from the `input`
      // event that follows.
      field.value = 'Harbor!2023';
      tell('input');
    });
    await page.keyboard.press('Enter');
    await expect(page).toHaveURL('/mainmenu');
  },
);

test(
  'with a remembered user name, the password can be typed at once',
  { tag: '@once' },
  async ({ page }) => {
    await page.goto('/login');
    await page.evaluate(() => localStorage.setItem('memoUsername', 'anna.reed@harborline.test'));
    // The stored name is read when the page starts, so it takes effect after a reload.
    await page.reload();
    const next = page.getByRole('button', { name: 'Next' });
    // The focus is on the button and not in a field. The first typed character has to bring up the
    // password field and must still end up in it.
    await expect(next).toBeFocused();
    // In some browsers, this shortcut moves the focus to the address bar.
    await page.keyboard.press('Alt+d');
    await expect(next).toBeFocused();
    await page.keyboard.type('Harbor!2023', { delay: 100 });
    // Neither the first character is lost nor the "d" of the shortcut added.
    await expect(password(page)).toHaveValue('Harbor!2023');
    await page.keyboard.press('Enter');
    await expect(page).toHaveURL('/mainmenu');
  },
);

test(
  'a password typed right after the user name is never readable',
  { tag: '@once' },
  async ({ page }) => {
    await page.goto('/login');
    // Without a domain, the page asks for the company, so the password that follows lands in a
    // field that normally shows its text.
    await name(page).fill('anna.reed');
    await name(page).press('Enter');
    await page.keyboard.type('Harbor!2023', { delay: 100 });
    const company = page.getByRole('textbox', { name: 'Company name' });
    // This style shows dots in a field that isn't a password field.
    await expect(company).toHaveCSS('-webkit-text-security', 'disc');
    await expect(page.getByText('not recognized')).toBeVisible();
    // No company has this name, so the text is treated as a password typed by mistake, and is
    // removed.
    await expect(company).toHaveValue('');
    // The field is cleared only once, even if the user pauses then.
    await page.keyboard.type('Harbor', { delay: 100 });
    // This response makes the pause long enough for a second clearing. "Harbor" and "line" give
    // the known name "Harborline" only if the first half is still there.
    await page.waitForResponse(/get-domains/);
    await page.keyboard.type('line', { delay: 100 });
    await expect(company).toHaveCSS('-webkit-text-security', 'disc');
    await expect(page.getByRole('button', { name: 'Next' })).toBeVisible();
    // The dots are removed once the company is recognised, because the text is then clearly not a
    // password.
    await expect(company).toHaveCSS('-webkit-text-security', 'none');
    // A password typed right after the company name isn't readable either.
    await company.fill('Harborline');
    await company.press('Enter');
    await page.keyboard.type('Harbor!2023', { delay: 100 });
    await expect(page.getByText('not recognized')).toBeVisible();
    await expect(company).toHaveCSS('-webkit-text-security', 'disc');
  },
);

test(
  'in the company field, only text typed right after Enter is treated as a password',
  { tag: '@once' },
  async ({ page }) => {
    await page.goto('/login');
    await name(page).fill('anna.reed');
    await name(page).press('Enter');
    const company = page.getByRole('textbox', { name: 'Company name' });
    await expect(company).toBeFocused();
    // Longer than the time in which typing counts as a continuation of the Enter before it. What
    // follows is therefore an ordinary company name, displayed in the clear.
    await page.waitForTimeout(800);
    await company.pressSequentially('Harborlin');
    await company.press('Enter');
    await expect(company).toHaveCSS('-webkit-text-security', 'none');
    await expect(page.getByText('not recognized')).toBeVisible();
    // Unlike a mistyped password, an unknown name stays in the field, so that one more letter can
    // complete it.
    await expect(company).toHaveValue('Harborlin');
    await page.waitForTimeout(800);
    await page.keyboard.type('e');
    await page.keyboard.press('Enter');
    // No delay here, so the text counts as a password. It is hidden and then dropped, and the
    // field is back at "Harborline".
    await page.keyboard.type('Harbor!2023');
    await expect(company).toHaveCSS('-webkit-text-security', 'disc');
    await expect(company).toHaveValue('Harborline');
    await expect(page.getByRole('button', { name: 'Next' })).toBeVisible();
  },
);

test(
  'after a click on "Sign In", typing replaces a refused password',
  { tag: '@once' },
  async ({ page }) => {
    await page.goto('/login');
    await name(page).fill('anna.reed@harborline.test');
    await name(page).press('Enter');
    await expect(password(page)).toBeFocused();
    await page.keyboard.type('Harbor!');
    // The click must not cost the cursor position: the digits that follow have to be added to
    // "Harbor!".
    await page.getByRole('button', { name: 'Show password' }).click();
    await page.keyboard.type('2022');
    await page.getByRole('button', { name: 'Sign In' }).click();
    await expect(page.getByRole('alert')).toHaveText('Username or Password is incorrect.');
    await page.keyboard.type('Harbor!2023');
    // The mouse has moved the focus away from the field, and still the first key goes there and
    // replaces the refused password as a whole.
    await expect(password(page)).toHaveValue('Harbor!2023');
  },
);

test('a user signs in with a user name, a company and its domain', async ({ page }) => {
  await page.goto('/login');
  // Windows displays user names in this format.
  await name(page).fill('DOCKS\\rosa.stone');
  // Measured before the click, because the button may be gone afterwards and the second press
  // needs its old position.
  const next = await page.getByRole('button', { name: 'Next' }).boundingBox();
  await page.getByRole('button', { name: 'Next' }).click();
  const company = page.getByRole('textbox', { name: 'Company name' });
  await expect(company).toBeFocused();
  // A second press hits nothing, and leaves the focus in the field.
  await page.mouse.click(next!.x + next!.width / 2, next!.y + next!.height / 2);
  await expect(company).toBeFocused();
  await company.fill('Nowhere');
  await expect(page.getByText('not recognized')).toBeVisible();
  await company.fill('Harborline');
  await page.getByRole('button', { name: 'Next' }).click();
  // The backslash of the input is displayed as a slash, which shows that the name was split into
  // domain and user.
  await expect(page.getByText('DOCKS/rosa.stone')).toBeVisible();
  await password(page).fill('Harbor!2022');
  await page.goBack();
  await company.fill('Harborline');
  await company.press('Enter');
  await expect(page.getByRole('button', { name: 'Next' })).toBeVisible();
  // Enter works as soon as the button is displayed.
  await company.press('Enter');
  // A password typed before going back must not be there when the user returns, possibly under
  // another name.
  await expect(password(page)).toHaveValue('');
  await password(page).fill('Harbor!2022');
  await page.keyboard.press('Enter');
  await expect(page.getByRole('alert')).toHaveText('Username or Password is incorrect.');
  // The field already has the focus, but many users click into it before they type again.
  await password(page).click();
  await page.keyboard.type('Harbor!2023');
  await page.keyboard.press('Enter');
  await expect(page).toHaveURL('/mainmenu');
});

test('signing out ends the session in every tab', async ({ page, context, signIn }) => {
  await signIn('nora.park');
  await page.goto('/approver/requests');
  await expect(page.getByText('VPN Access')).toBeVisible();
  // A tab of the same context shares cookies and storage with the first one, but each tab keeps
  // its own page in memory.
  const other = await context.newPage();
  await other.goto('/logout');
  // On a busy machine, each tab takes seconds to start.
  await expect(other.getByText('You have successfully logged out')).toBeVisible();
  // Nothing is done in the first tab: it has to notice the sign-out by itself, and remove the
  // requests that it displayed.
  await expect(name(page)).toBeVisible();
  await expect(page.getByText('VPN Access')).toHaveCount(0);
});

test(
  'a user name typed while the page is still opening is kept',
  { tag: '@once' },
  async ({ page }) => {
    // Imitates a user who is faster than the application, by sending the field's input event at
    // the moment when the page is about to open.
    await page.addInitScript(() => {
      const type = () =>
        document
          .querySelector('#login-username')
          ?.dispatchEvent(new CustomEvent('ionInput', { detail: { value: 'anna.reed' } }));
      // Capturing makes the document receive the event before the handlers of the page itself, so
      // the name arrives as early as possible.
      document.addEventListener('ionViewWillEnter', type, { capture: true });
    });
    await page.goto('/login');
    await page.getByRole('button', { name: 'Next' }).click();
    // The company is asked for after a user name without a domain. Reaching it proves that the
    // early name was kept.
    await expect(page.locator('app-company')).toBeVisible();
  },
);
