/*
 * Checks how the application behaves when the network or single code files are lost, and how it
 * recovers. The helpers set the starting point: everything preloaded, nothing preloaded, or one
 * code file refused once. Each test then cuts the network or blocks requests, reads the message
 * and usually restores the connection to see whether the same action works. Routes and event
 * waiters are registered before the step that triggers them, because an event that has already
 * passed would be missed.
 */
import type { Page } from '@playwright/test';
import { expect, test } from '../../fixture';

/**
 * Opens a page and waits until everything is preloaded, because preloading fails without a network.
 */
async function openWhole(page: Page, address: string) {
  // Both waiters start before the navigation, since `waitForResponse` only sees responses that
  // arrive after the call.
  const last = [/no-internet\.json$/, /badgecount\/refresh$/].map((url) =>
    page.waitForResponse(url),
  );
  await page.goto(address);
  // A response counts as received once its headers arrive, so `finished` also waits for the body.
  // Going offline earlier could cut off a preload.
  for (const response of await Promise.all(last)) await response.finished();
}

test('without a network, one message appears and the user stays on the page', async ({
  page,
  signIn,
  context,
  answerDialog,
}) => {
  await signIn('nora.park');
  await openWhole(page, '/mainmenu');
  const entry = page.locator('app-main-menu').getByText('Change Password');
  await expect(entry).toBeVisible();

  await context.setOffline(true);
  // The entry asks the server whether MFA is required, in addition to the requests of the page.
  await entry.click();
  // Several requests fail at once here, yet they must share one dialog. A count of exactly 1 fails
  // if each of them opens its own.
  await expect(page.locator('app-page-feedback-alert-modal')).toHaveCount(1);
  await answerDialog('Please check your connection and try again.');
  await expect(page).toHaveURL('/mainmenu');

  await context.setOffline(false);
  await entry.click();
  // The negative lookahead matches an address only if `mainmenu` occurs nowhere in it, so this
  // passes as soon as the entry leads to any other page.
  await expect(page).toHaveURL(/^(?!.*mainmenu)/);
});

test('without a network at the first load, a page waits until the network is back @once', async ({
  page,
  signIn,
  context,
  answerDialog,
}) => {
  await signIn('nora.park');
  // The network goes off after the code file was fetched but before its request is aborted. When
  // the page notices the failure, it is therefore already offline.
  await openWithout(page, 'app-main-menu', '/mainmenu', () => context.setOffline(true));
  await answerDialog('Please check your connection and try again.');
  await expect(page).toHaveURL('/no-internet');
  const retry = page.getByRole('button', { name: 'Retry' });
  await retry.click();
  await answerDialog('The attempt to connect to the server failed.');
  await expect(page).toHaveURL('/no-internet');

  await context.setOffline(false);
  await retry.click();
  await answerDialog('Your connection is back again!');
  await expect(page).toHaveURL('/mainmenu');
});

/** Opens the page, and waits for all its requests. Without idle moments, nothing is preloaded. */
async function openNeverIdle(page: Page, address: string) {
  // The replacement returns a handle but never runs the callback, so work that is scheduled for
  // idle moments doesn't start.
  await page.addInitScript(() => (window.requestIdleCallback = () => 0));
  // This is the last request of the page. On a busy machine, the network may be idle before it.
  const photo = page.waitForResponse(/\/nora\.park\/photo$/);
  await page.goto(address, { waitUntil: 'networkidle' });
  await (await photo).finished();
}

test('losing the network during a decision shows one message, and the list updates when the network is back @once', async ({
  page,
  signIn,
  context,
  answerDialog,
}) => {
  await signIn('nora.park');
  await openNeverIdle(page, '/approver/requests');
  // Until the decision is sent, requests pass normally. From then on `isGone` makes the handler
  // abort every API request, including the decision itself.
  let isGone = false;
  await page.route('/vond/api/**', async (route) => {
    if (route.request().url().includes('/requestdecision')) {
      // `route.fetch` delivers the decision to the server, but its answer is thrown away. The
      // server has decided while the page can't know it, which is the state that this test needs.
      await route.fetch();
      isGone = true;
    }
    if (!isGone) return route.continue();
    // Browsers notice the lost network only when requests fail.
    await route.abort();
    await context.setOffline(true);
  });
  const request = page.locator('app-row-actions', { hasText: 'VPN Access' });
  await request.getByRole('button', { name: /^Actions for/ }).press('Enter');
  await page.getByRole('button', { name: 'Approve', exact: true }).last().click();
  const form = page.locator('app-approver-action-modal');
  await form.getByRole('button', { name: 'Approve' }).click();
  await expect(page.getByText("We couldn't confirm")).toBeVisible();

  // The flag is cleared before the network returns. Otherwise the next API request would be
  // aborted and the handler would switch the network off again.
  isGone = false;
  await context.setOffline(false);
  // The row disappears although the page never received an answer, because the refreshed list
  // comes from a server that did record the decision.
  await expect(request).toHaveCount(0);
  await expect(page.locator('app-page-feedback-alert-modal')).toHaveCount(1);
  await answerDialog("We couldn't confirm");
});

test("without a network, a dialog that isn't loaded yet shows why it can't open", async ({
  page,
  signIn,
  context,
}) => {
  await signIn('nora.park');
  await openNeverIdle(page, '/approver/requests');
  await expect(page.getByText('VPN Access').first()).toBeVisible();
  await context.setOffline(true);
  await page.getByRole('button', { name: 'Filter' }).click();
  await expect(page.getByText('Please check your connection and try again.')).toBeVisible();
});

/** Simulates a browser that doesn't request code again after a failure until the page reloads. */
async function rememberFailedCode(page: Page) {
  // The set holds the addresses of failed requests. Code files in it are aborted even when the
  // network is back, and a request for a new main script empties it.
  const failed = new Set<string>();
  page.on('requestfailed', (request) => failed.add(request.url()));
  // Only a new page requests this file. While the file loads, the previous page still fails.
  page.on('request', (request) => /\/main-\w+\.js$/.test(request.url()) && failed.clear());
  // `fallback` hands the request to handlers that were registered earlier, whereas `continue`
  // would send it to the network at once and skip them.
  await page.route('**/*.js', (route) =>
    failed.has(route.request().url()) ? route.abort() : route.fallback(),
  );
}

/** Disconnects the network before the application has preloaded anything. */
async function loseNetworkEarly(page: Page) {
  await rememberFailedCode(page);
  // A pending request would report the lost network by itself.
  await openNeverIdle(page, '/mainmenu');
  await expect(page.locator('app-main-menu').getByText('Pending Requests')).toBeVisible();
  await page.context().setOffline(true);
}

test('losing the network in the first seconds is reported, and the page opens once the network is back', async ({
  page,
  signIn,
  context,
  answerDialog,
}) => {
  await signIn('nora.park');
  await loseNetworkEarly(page);
  const entry = page.locator('app-main-menu').getByText('Pending Requests');
  // The network is lost twice, so the message must also appear for a repeated failure and not just
  // for the first. Each round ends online.
  for (let loss = 1; loss <= 2; loss++) {
    await context.setOffline(true);
    await entry.click();
    await answerDialog('Please check your connection and try again.');
    await context.setOffline(false);
  }
  // The network is back, but the simulated browser still refuses the failed code. Waiting for
  // `load` proves that the press caused a full page load and not just a change of view.
  await Promise.all([page.waitForEvent('load'), entry.click()]);
  await expect(page.getByText('VPN Access').first()).toBeVisible();
});

/** Opens the page while the code of one part fails to load, once. */
async function openWithout(
  page: Page,
  part: string,
  address: string,
  justBefore = () => Promise.resolve(),
) {
  // Only the first matching file is refused. After that, every code file passes, so a retry or a
  // reload can succeed.
  let isLost = false;
  await page.route('**/chunk-*.js', async (route) => {
    // Later requests may still be pending when the test ends.
    if (isLost) return route.continue();
    const response = await route.fetch();
    // File names say nothing about their content, so the file is recognized by its text. For
    // `app-side-menu`, the pattern finds `[["app-side-menu"]]`, with double quotes or backticks
    // around the name.
    if (!new RegExp(`\\[\\[["\`]${part}["\`]\\]\\]`).test(await response.text())) {
      return route.fulfill({ response });
    }
    // The flag is set before `justBefore` runs, so that code files requested during that step
    // already pass.
    isLost = true;
    await justBefore();
    await route.abort();
  });
  // The helper returns only after a code file has failed and the page has loaded. If no file
  // contains the part, the wait times out instead of letting the test pass without a failure.
  const failed = page.waitForEvent('requestfailed', (one) => one.url().includes('/chunk-'));
  await Promise.all([failed, page.goto(address)]);
}

test('a reload opens the requested page after its code failed to load @once', async ({
  page,
  signIn,
  answerDialog,
}) => {
  await signIn('nora.park');
  await openWithout(page, 'app-approver-list', '/approver/requests');
  // The offered reload is declined, so that the reload in the next line is the one being tested.
  await answerDialog("We couldn't load this.", 'Cancel');
  await page.reload();
  await expect(page.getByText('VPN Access').first()).toBeVisible();
});

/**
 * Accepts the reload that the page may offer at any time. Some browsers, such as Chromium 150,
 * never request code again after a failure, so that only a reload helps. `open` shows the menu
 * again after the reload.
 */
async function acceptReload(page: Page, open = () => Promise.resolve()) {
  const reload = page.getByRole('button', { name: 'Reload', exact: true });
  // Playwright runs this handler when the button shows up while a later action or assertion is
  // waiting. It does nothing if no reload is offered, so a browser that does request the code
  // again passes too.
  await page.addLocatorHandler(reload, async () => {
    await Promise.all([page.waitForEvent('load'), reload.click()]);
    await open();
  });
}

test('on a phone, opening the side menu loads it again after it failed to load @once', async ({
  page,
  signIn,
}) => {
  await signIn('nora.park');
  await page.setViewportSize({ width: 390, height: 800 });
  await openWithout(page, 'app-side-menu', '/mainmenu');
  const menu = page.getByRole('button', { name: 'Menu', exact: true });
  await menu.click();
  await acceptReload(page, () => menu.click());
  await expect(page.getByRole('button', { name: 'Logout' })).toBeVisible();
});

test('on a phone, the side menu opens even if it is pressed just as it fails to load @once', async ({
  page,
  signIn,
}) => {
  await signIn('nora.park');
  await page.setViewportSize({ width: 390, height: 800 });
  const menu = page.getByRole('button', { name: 'Menu', exact: true });
  // The press happens while the code file is held back, between its download and its abort, so the
  // menu is requested before the failure is known.
  await openWithout(page, 'app-side-menu', '/mainmenu', () => menu.click());
  await acceptReload(page, () => menu.click());
  await expect(page.getByRole('button', { name: 'Logout' })).toBeVisible();
});

test('a side menu that failed to load appears with the next page @once', async ({
  page,
  signIn,
  answerDialog,
}) => {
  await signIn('nora.park');
  await page.setViewportSize({ width: 1280, height: 800 });
  // This page is left with a press on Retry, which moves to another page within the application.
  // The menu has to appear there.
  await openWithout(page, 'app-side-menu', '/no-internet');
  await acceptReload(page);
  await page.getByRole('button', { name: 'Retry' }).click();
  await answerDialog('Your connection is back again!');
  await expect(page.getByRole('button', { name: 'Logout' })).toBeVisible();
});

test('a user can sign out without a network, and the server is notified later', async ({
  page,
  signIn,
  isMobile,
  sentRequests,
}) => {
  await signIn('nora.park');
  await loseNetworkEarly(page);
  if (isMobile) await page.getByRole('button', { name: 'Menu', exact: true }).click();
  // Offline requests fail almost immediately, so the waiter is created before the press.
  const refused = page.waitForEvent('requestfailed', (one) => one.url().includes('svc/logout'));
  await page.getByRole('button', { name: 'Logout' }).click();
  await refused;
  await expect(page.getByRole('heading', { name: 'Thank you for visiting' })).toBeVisible();
  // The token must be gone from the phone or computer even though the server couldn't be told
  // about the sign-out.
  expect(await page.evaluate(() => localStorage.getItem('refreshToken'))).toBeNull();
  await expect(page.locator('ion-modal')).toHaveCount(0);
  await page.context().setOffline(false);
  // The count must reach exactly 1 after the network returns: the notice to the server is neither
  // lost nor sent twice.
  await expect.poll(async () => (await sentRequests('/logout')).length).toBe(1);
});

test('a dialog whose code failed to load opens after the offered reload', async ({
  page,
  signIn,
  context,
  answerDialog,
}) => {
  await page.setViewportSize({ width: 1280, height: 800 });
  await signIn('nora.park');
  await loseNetworkEarly(page);
  const news = page.getByRole('button', { name: "What's New" });
  await news.click();
  await answerDialog('Please check your connection and try again.');
  await context.setOffline(false);
  await news.click();
  await Promise.all([
    page.waitForEvent('load'),
    answerDialog('Your connection was interrupted.', 'Reload'),
  ]);
  // The reload discards the press that led to it, so the user presses again.
  await news.click();
  await expect(page.locator('app-news-modal')).toBeVisible();
});

test('if code is missing, a reload is offered, and a newer version is mentioned only if one exists', async ({
  page,
  signIn,
  answerDialog,
}) => {
  const newer = 'A new version of Passgate is available. Reload the page to continue.';
  await page.setViewportSize({ width: 1280, height: 800 });
  await signIn('nora.park');
  await openNeverIdle(page, '/approver/requests');
  await expect(page.getByText('VPN Access').first()).toBeVisible();
  // The page itself has already loaded, so this affects only code that it requests from now on.
  await page.route('**/*.js', (route) => route.fulfill({ status: 404 }));
  const news = page.getByRole('button', { name: "What's New" });
  await news.click();
  await answerDialog("We couldn't load this.", 'Cancel');
  // The new build is deployed, and the files of the previous one are gone.
  await page.route('/?ngsw-bypass', (route) =>
    route.fulfill({ body: '<script src="main-NEW.js">' }),
  );
  // The start page now names a different main script, so the same press leads to the message about
  // a newer version.
  await news.click();
  await answerDialog(newer, 'Cancel');
  await page.getByRole('button', { name: 'Export' }).click();
  await page.getByRole('button', { name: 'Download PDF' }).click();
  await answerDialog(newer, 'Cancel');
  await page.getByRole('button', { name: 'My Apps' }).first().click();
  await expect(page.getByText(newer)).toBeVisible();
  // The block is lifted before the reload, because the reloaded page needs its own scripts.
  await page.unroute('**/*.js');
  await Promise.all([page.waitForEvent('load'), answerDialog(newer, 'Reload')]);
  // The reload opens the page that the user had chosen, not the list where the code was missing.
  await expect(page).toHaveURL('/sso/dashboard');
});
