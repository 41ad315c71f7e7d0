/*
 * Covers the ways on from the login page for users who forgot their password or have no account:
 * the captcha and code that lead to a reset, and the form that asks for an account. A lost
 * network, refused answers and a late location are produced at set moments, to check that the page
 * goes on, shows an error or sends nothing. Listeners and replaced browser functions have to be in
 * place before the page loads.
 */
import type { Page } from '@playwright/test';
import { expect, test } from '../../fixture';

/**
 * Waits until the page has preloaded the code that contains this text, and all code requested
 * before it.
 */
async function codeWith(page: Page, text: string) {
  const isCode = (url: string) => url.includes('/chunk-');
  const asked: string[] = [];
  // Runs at the call itself, before the first await, so calling this function before goto records
  // the requests from the start.
  page.on('request', (request) => asked.push(request.url()));
  await page.waitForResponse(
    async (response) => isCode(response.url()) && (await response.text()).includes(text),
  );
  // An import resolves only after its own imports have loaded.
  await page.evaluate(async (urls) => {
    // A module that is already loaded is not fetched again by import; this just waits until it and
    // what it imports are ready to use offline.
    await Promise.all(urls.map((url) => import(url)));
  }, asked.filter(isCode));
}

test('a user who forgot their password verifies their identity after the captcha', async ({
  context,
  forceResponse,
  page,
}) => {
  // Not awaited yet: it has to listen while the page loads, and is awaited just before the network
  // is cut.
  const laterSteps = codeWith(page, 'Forgot my password');
  await page.goto('/login');
  await page.getByRole('textbox', { name: 'Username or email' }).fill('anna.reed@harborline.test');
  await page.getByRole('button', { name: 'Next' }).click();
  await expect(page.getByRole('button', { name: 'Forgot Password' })).toBeVisible();
  await laterSteps;
  await context.setOffline(true);
  await page.getByRole('button', { name: 'Forgot Password' }).click();
  await expect(page.getByText('Forgot my password')).toBeVisible();
  await context.setOffline(false);
  // Refuses one token request. The same checkbox must then work at the second press.
  await forceResponse({ path: '/anon-token', status: 400 });
  await page.getByRole('checkbox', { name: "I'm not a robot" }).click();
  await expect(page.getByRole('alert')).toContainText('Check your username');
  await page.getByRole('checkbox', { name: "I'm not a robot" }).click();

  await page.getByRole('textbox', { name: 'Enter verification code' }).fill('1234');
  await page.locator('app-mfa-solver').getByRole('button', { name: 'Continue' }).click();
  await expect(page).toHaveURL('/pm/forgot/connectors');
});

test('an unknown user requests an account', async ({ forceResponse, page, sentRequests }) => {
  await page.goto('/login');
  await page.getByRole('textbox', { name: 'Username or email' }).fill('stranger@nowhere.test');
  await page.getByRole('button', { name: 'Next' }).click();
  await page.getByRole('textbox', { name: 'Password' }).fill('whatever');
  await page.getByRole('button', { name: 'Sign In' }).click();

  await page.getByRole('textbox', { name: 'Name:' }).fill('Sam Stranger');
  const email = page.getByRole('textbox', { name: 'Email:' });
  // Tests find the page a moment before it fills in the address.
  await expect(email).toHaveValue('stranger@nowhere.test');
  await email.fill('stranger');
  await page.keyboard.press('Enter');
  await expect(page.getByRole('alert')).toHaveText('Please Enter a valid email');
  await email.fill('stranger@nowhere.test');
  // No error status is forced, yet the body reports failure; the user gets a general message
  // instead of the server's text. The next press is answered normally.
  await forceResponse({ path: '/notify-sales', body: { success: false, error: 'Not now.' } });
  await page.getByRole('button', { name: 'Submit' }).click();
  await expect(page.getByRole('alert')).toHaveText('Unexpected Error. Please try again later.');
  await page.getByRole('button', { name: 'Submit' }).click();
  await expect(page.getByText('We will contact you in 24 hours.')).toBeVisible();
  expect((await sentRequests('/notify-sales')).at(-1)?.body).toMatchObject({
    email: 'stranger@nowhere.test',
    captured_data: { 'Device Type': 'Desktop', Name: 'Sam Stranger' },
  });
});

test('canceling the registration while the browser asks for the location sends nothing', async ({
  page,
  sentRequests,
}) => {
  await page.addInitScript(() => {
    // Keeps the callback until an "allowed" event arrives, so the test decides when the location
    // is known; the mark on the body tells that it was asked for.
    navigator.geolocation.getCurrentPosition = (tell) => {
      const position = { coords: { latitude: 1, longitude: 2 } } as GeolocationPosition;
      addEventListener('allowed', () => tell(position));
      document.body.dataset['asked'] = '';
    };
  });
  await page.goto('/login');
  await page.getByRole('textbox', { name: 'Username or email' }).fill('stranger@nowhere.test');
  await page.keyboard.press('Enter');
  await page.getByRole('textbox', { name: 'Password' }).fill('Harbor!2023');
  await page.keyboard.press('Enter');
  await expect(page.getByRole('alert')).toContainText("We don't recognize this email address.");
  await page.getByRole('textbox', { name: 'Name:' }).fill('Sam Stranger');
  await page.getByRole('button', { name: 'Submit' }).click();
  await expect(page.locator('body[data-asked]')).toBeAttached();
  await page.getByText('Cancel').click();
  const name = page.getByRole('textbox', { name: 'Username or email' });
  await name.fill('anna.reed@harborline.test');

  // The location arrives after the cancellation and while a new name is entered, which must
  // neither send the request nor disturb the sign-in.
  await page.evaluate(() => dispatchEvent(new Event('allowed')));
  await name.press('Enter');
  await expect(page.getByRole('button', { name: 'Forgot Password' })).toBeVisible();
  expect(await sentRequests('/notify-sales')).toEqual([]);
});
