/*
 * Checks how a session starts, is renewed and ends, across tabs, session links and two
 * deployments. The tokens are in localStorage, which the tabs of one context share, so what one
 * tab does reaches the others. Tests start a session with the signIn fixture or through the form,
 * and end it on the logout page or with the button. Where the order of events matters, they hold
 * or force responses, and they create a wait before the action that triggers it.
 */
import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import type { Page } from '@playwright/test';
import { standIn } from '../../../stand-in/server.ts';
import { expect, holdRequest, test } from '../../fixture';
import { createGroupProperties } from '../../pages/group-people';

const name = (page: Page) => page.getByRole('textbox', { name: 'Username or email' });
const menu = (page: Page) => page.locator('app-main-menu');
/**
 * Reads the storage of the address that is open, so the page must be in the app. Gives null if
 * there is no token.
 */
const storedToken = (page: Page) => page.evaluate(() => localStorage.getItem('accessToken'));

const overlay = (page: Page) => page.getByRole('status', { name: 'Loading' });

/**
 * Returns right after the last click, without waiting for the result, so that a test can act while
 * the sign-in is still going on. Use typeSignIn to wait for the menu.
 */
async function enterPassword(page: Page) {
  await name(page).fill('anna.reed@harborline.test');
  await page.getByRole('button', { name: 'Next' }).click();
  await page.getByRole('textbox', { name: 'Password' }).fill('Harbor!2023');
  await page.getByRole('button', { name: 'Sign In' }).click();
}

async function typeSignIn(page: Page) {
  await enterPassword(page);
  await expect(menu(page).getByText('My Apps')).toBeVisible();
}

/**
 * The text can appear before the token has been removed, so the storage is polled as well. Tests
 * can rely on an empty session afterwards.
 */
async function openLogout(page: Page) {
  await page.goto('/logout');
  await expect(page.getByText('You have successfully logged out')).toBeVisible();
  await expect.poll(() => storedToken(page)).toBeNull();
}

for (const path of ['/requests-count', '/badgecount/refresh']) {
  test(`a token isn't renewed endlessly if ${path} refuses it`, async ({
    page,
    signIn,
    forceResponse,
    sentRequests,
  }) => {
    await signIn('nora.park', { stored: { firebaseToken: 'of-this-device' } });
    await forceResponse({ path, status: 401, times: 0 });
    await forceResponse({ path: '/authorizations', status: 401 });
    await page.goto('/mainmenu');
    // A second request to this path shows that the refusal has been received and acted on. Without
    // this wait, the renewals could be counted before there are any.
    await expect.poll(async () => (await sentRequests(path)).length).toBeGreaterThan(1);

    // The inbox takes several round trips, each of which would renew the token again in an endless
    // loop.
    await menu(page).getByText('Pending Requests').click();
    await expect(page.getByText('VPN Access').first()).toBeVisible();
    // The menu renews the token once. The counts of the menu and of the inbox may each renew it
    // once more.
    expect((await sentRequests('/api/token', 'POST')).filter(isRefresh).length).toBeLessThanOrEqual(
      3,
    );
  });
}

/**
 * Tells renewals from other posts to the same address: a body without a refresh token, or no body,
 * gives false.
 */
function isRefresh({ body }: { body: unknown }) {
  return !!(body as { refreshToken?: string } | undefined)?.refreshToken;
}

test('a signed-out tab follows a sign-in in another tab', async ({ page, context, signIn }) => {
  await signIn('nora.park');
  await openLogout(page);
  // A page of the same context shares localStorage with the first one but has its own
  // sessionStorage.
  const other = await context.newPage();
  await other.goto('/login');
  await typeSignIn(other);

  // Nothing is clicked in this tab after the sign-in, so it has to move on by itself.
  await expect(page).toHaveURL('/mainmenu');
  await expect(menu(page).getByText('My Apps')).toBeVisible();
  expect(await storedToken(other)).not.toBeNull();
});

test('a tab that has missed a sign-in keeps the new token', async ({ page, context }) => {
  // This listener is added before those of the app and keeps them from being called, so the tab
  // isn't told about changes in other tabs. The storage itself is still shared. It has to be set
  // up before the page is loaded.
  await page.addInitScript(() => addEventListener('storage', (e) => e.stopImmediatePropagation()));
  await openLogout(page);
  const other = await context.newPage();
  await other.goto('/login');
  await typeSignIn(other);

  // The form isn't filled in here: the tab has to find the token of the other tab instead of
  // removing it.
  await page.getByRole('button', { name: 'Login' }).click();
  await expect(menu(page).getByText('My Apps')).toBeVisible();
  expect(await storedToken(other)).not.toBeNull();
});

test('a tab that has missed a sign-out keeps nothing of the old session', async ({
  page,
  context,
  signIn,
}) => {
  await signIn('nora.park', { stored: { createGroupProperties } });
  await page.goto('/gss/create/members');
  // Shows that the stored properties are enough to stay on this page. Otherwise the redirect at
  // the end would prove nothing.
  await expect(page).toHaveURL('/gss/create/members');
  // Unloads the app, so none of its code runs in this tab during the sign-out. The tab's
  // sessionStorage for the app remains and is there again on return.
  await page.goto('about:blank');
  const other = await context.newPage();
  await openLogout(other);
  await other.goto('/login');
  await typeSignIn(other);

  await page.goto('/gss/create/members');
  await expect(page).toHaveURL('/gss/create/properties');
});

test(
  "a token renewed during a sign-out in another tab doesn't restore the session",
  { tag: '@once' },
  async ({ page, context, forceResponse, signIn }) => {
    await signIn('nora.park');
    await page.goto('/mainmenu');
    const other = await context.newPage();
    await other.goto('/mainmenu');
    await expect(menu(other).getByText('Pending Requests')).toBeVisible();
    // The response arrives after the sign-out, but before the next page of the other tab, as on any
    // slow network.
    const signedOut = page.waitForFunction(() => !localStorage.getItem('refreshToken'));
    // Resolves with the first renewal's response. The navigation route below uses it too, so it
    // must exist before that route can run.
    const renewed = other.waitForResponse('**/api/token');
    await other.route('**/api/token', async (route) => {
      // Keeps the renewal waiting until the first tab has removed the refresh token.
      await signedOut;
      await route.continue();
    });
    await other.route(/\/(mainmenu|login|requests)/, async (route) => {
      // Leaving the page earlier would cancel the renewal, and its late response would go
      // untested. Other requests pass at once: the list of requests matches this pattern too, and
      // its refusal is what starts the renewal.
      if (route.request().isNavigationRequest()) await (await renewed).finished();
      await route.continue();
    });
    await forceResponse({ path: '/api/approver/requests', status: 401 });
    const renewing = other.waitForRequest('**/api/token');
    await menu(other).getByText('Pending Requests').click();
    // The sign-out must not begin earlier, or there might be no refresh token left to renew with.
    await renewing;

    await page.getByRole('button', { name: 'Logout' }).click();
    await expect(other).toHaveURL(/\/login/);
    await expect(page.getByText('You have successfully logged out')).toBeVisible();
    expect(await storedToken(page)).toBeNull();
  },
);

// One way stays in the page and clicks, the other loads the address anew.
for (const [way, leave] of Object.entries({
  button: (page: Page) => page.getByText('Login', { exact: true }).click(),
  address: (page: Page) => page.goto('/login'),
})) {
  test(`going back doesn't end a new session started by ${way}`, async ({ page, signIn }) => {
    await signIn('nora.park');
    await page.goto('/profile');
    await openLogout(page);
    await leave(page);
    await typeSignIn(page);

    // Several steps back may be needed, and the app may redirect in between. Each round goes back
    // only while the address isn't /profile, so it doesn't go past that page, and checks the
    // address again once the new user's email is there.
    await expect(async () => {
      if (!page.url().endsWith('/profile')) await page.goBack();
      await expect(page.getByText('anna.reed@').last()).toBeAttached({ timeout: 3000 });
      expect(page.url()).toMatch(/\/profile$/);
    }).toPass({ timeout: 30_000, intervals: [0] });
    expect(await storedToken(page)).not.toBeNull();
  });
}

test('a link with an incomplete session opens the sign-in page', async ({ page, server }) => {
  for (const query of [`refreshToken=&baseUrl=${server}/vond`, 'refreshToken=a&baseUrl=']) {
    await page.goto(`/mainmenu?${query}`);
    await expect(name(page)).toBeVisible();
    await expect(page).toHaveURL('/login/chrome');
  }
});

test('a link with an expired session opens the sign-in page without a menu', async ({
  page,
  server,
}) => {
  await page.goto(`/mainmenu?refreshToken=over&baseUrl=${server}/vond`);
  // Waiting for the message first matters, because the check for a hidden menu also passes on a
  // page that is still empty.
  await expect(page.getByText("couldn't sign you in")).toBeVisible();
  await expect(page).toHaveURL('/login');
  await expect(page.locator('nav[aria-label=Menu]')).toBeHidden();
});

test(
  'a session link works once, and asks a user who is already signed in',
  { tag: '@once' },
  async ({ context, page, signIn, answerDialog }) => {
    await signIn('otto.quinn');
    await page.goto('/mainmenu');
    // Kept for the end of this part, where no entry of the storage may contain it any more.
    const token = await page.evaluate(() => localStorage.getItem('refreshToken'));
    // The menu entries are stored once they are displayed. The first one opens after the switch.
    await expect(menu(page).getByText('My Apps')).toBeVisible();
    const handedOver = page.waitForRequest(/refreshToken=/);
    await page.getByRole('button', { name: 'Beta' }).click();
    const link = (await handedOver).url();
    await expect(page).toHaveURL('/sso/dashboard');

    // The link doesn't work again without its time either, nor with a new time after a sign-out.
    const byMail = link.replace(/&time=.*/, '');
    await openLogout(page);
    // The link as it was sent, without its time, and with the current time: all three must lead to
    // the form.
    for (const address of [link, byMail, `${byMail}&time=${Date.now()}`]) {
      await page.goto(address);
      await expect(name(page)).toBeVisible();
    }
    expect(await page.evaluate(() => JSON.stringify(localStorage))).not.toContain(token);

    // This link hasn't been used in this browser yet.
    await signIn('gail.hunt');
    await page.goto(byMail);
    await answerDialog(
      "You're signed in as HARBOR/gail.hunt (Gail Hunt). Sign out and continue as HARBOR/otto.quinn (Otto Quinn)?",
      'Cancel',
    );
    await expect(page.getByText('gail.hunt@').last()).toBeAttached();
    // The question was answered with "Cancel" before. This time the menu has to appear without an
    // answer from the test.
    await page.goto(byMail);
    await expect(menu(page).getByText('My Apps')).toBeVisible();
    await context.clearCookies({ name: 'run' });
  },
);

test(
  'after switching deployments, "Logout" signs the user out of both',
  { tag: '@once' },
  async ({ page, server, signIn }) => {
    // Another port is another site with its own storage.
    const second = createServer((...call) => void standIn.emit('request', ...call));
    await once(second.listen(0, 'localhost'), 'listening');
    const other = `http://localhost:${(second.address() as AddressInfo).port}`;
    const encoded = encodeURIComponent;
    // The development build has one address for all deployments.
    await page.route(/refreshToken=/, async (route) => {
      const link = route.request().url();
      // Swaps the two deployments. With ports 4000 and 5000, a link to 4000 is sent to 5000, and
      // the other way round. The address occurs plainly at the start and encoded in the query,
      // hence two replacements.
      const [here, there] = link.startsWith(server) ? [server, other] : [other, server];
      const location = link.replace(here, there).replace(encoded(here), encoded(there));
      // The route isn't called again for the redirected request, which would otherwise be swapped
      // back.
      await route.fulfill({ status: 302, headers: { location } });
    });
    await signIn('otto.quinn');
    await page.goto('/mainmenu');
    // Goes to the second deployment, back to the first and to the second again, so "Logout" is
    // clicked in the second one after both have been used.
    for (const address of [other, server, other]) {
      await page.getByRole('button', { name: 'Beta' }).click();
      await expect(page.getByText("You're signed in as HARBOR/otto.quinn")).toBeVisible();
      await page.goto(`${address}/mainmenu`);
    }
    await page.getByRole('button', { name: 'Logout' }).click();
    await expect(page.getByText('You have successfully logged out')).toBeVisible();
    for (const address of [other, server]) {
      await page.goto(`${address}/mainmenu`);
      await expect(name(page)).toBeVisible();
    }
    second.close();
  },
);

test('until the first page is displayed, the loading overlay stays, and Back does nothing @once', async ({
  page,
}) => {
  await page.goto('/login');
  // Has to follow the page load, since the storage belongs to the address that is open.
  await page.evaluate(() => localStorage.setItem('harbor/anna.reed_mainMenuItems', '[1]'));
  const authorizations = holdRequest(page, '**/authorizations');
  await enterPassword(page);
  const route = await authorizations;
  await page.goBack();
  // The event goes straight to the button. A normal click would wait for as long as the overlay
  // covers it.
  await page.getByRole('button', { name: 'Not You?' }).dispatchEvent('click');
  const { promise: released, resolve: release } = Promise.withResolvers<void>();
  // Holds the scripts of the next page until release is called, which gives the checks below a
  // fixed moment between the sign-in and the first page.
  await page.route(/\.js$/, (script) => released.then(() => script.continue()));
  const pageCode = page.waitForRequest(/\.js$/);
  await route.continue();
  // From here on, the authorizations have been answered and the next page is waiting for its code.
  // The overlay must still be there, and the password field shows that neither Back nor "Not You?"
  // had an effect.
  await pageCode;
  await expect(overlay(page)).toBeVisible();
  await expect(page.getByRole('textbox', { name: 'Password' })).toBeVisible();
  release();
  await expect(page).toHaveURL('/sso/dashboard');
  await expect(overlay(page)).toBeHidden();
});

test('"Beta" shows the loading overlay until a decision has been sent @once', async ({
  page,
  signIn,
}) => {
  await signIn('nora.park');
  await page.goto('/approver/requests');
  const item = page.locator('app-row-actions').filter({ hasText: 'VPN Access' });
  await item.getByRole('button', { name: /^Actions for/ }).press('Enter');
  await page.getByRole('button', { name: 'Approve', exact: true }).last().click();
  const decision = holdRequest(page, /requestdecision/);
  await page.locator('app-approver-action-modal').getByRole('button', { name: 'Approve' }).click();
  // The decision has been sent but not answered while "Home" and "Beta" are clicked.
  const route = await decision;
  await page.getByRole('button', { name: 'Home' }).click();
  await page.getByRole('button', { name: 'Beta' }).click();
  await expect(overlay(page)).toBeVisible();
  await expect(menu(page)).toBeHidden();
  // Created only now, this wait misses a link opened before the decision went through, and the
  // test would then fail at its end.
  const handedOver = page.waitForRequest(/refreshToken=/);
  await route.continue();
  await handedOver;
});

test(
  "a session link doesn't sign anyone in after a later sign-out",
  { tag: '@once' },
  async ({ page, signIn }) => {
    await signIn('anna.reed');
    await page.goto('/mainmenu');
    const token = await page.evaluate(() => localStorage.getItem('refreshToken'));
    // Replaces the first user's session, whose refresh token is kept for the link below.
    await signIn('ben.cole');
    // Must come before the page load, so that the app uses the clock that is changed later.
    await page.clock.install();
    await page.goto(`/login?refreshToken=${token}`);
    await expect(page).toHaveURL('/mainmenu');
    // Moves the page's time ahead by 3,600,000 ms, one hour, without running its timers, so the
    // sign-out comes long after the link was opened.
    await page.clock.setSystemTime(Date.now() + 3_600_000);
    await page.getByRole('button', { name: 'Logout' }).click();
    await page.getByRole('button', { name: 'Login' }).click();
    await expect(name(page)).toBeVisible();
    // A sign-in that must not happen can't be waited for, so a late one gets a second to show
    // itself before the token is checked.
    await page.waitForTimeout(1000);
    expect(await storedToken(page)).toBeNull();
  },
);
