/*
 * Serves the production build in place of the application's files, signs in and walks from the
 * main menu to a request, while collecting each page request that goes to another origin.
 */
import { expect, test } from '../fixture';
import { addresses } from '../../stand-in/addresses.ts';
import { appFile } from '../../stand-in/app-files.ts';
import { folder } from './build';

// Requests that a service worker handles can bypass `page.route`, so the worker is blocked.
test.use({ hasIdleMoments: true, serviceWorkers: 'block' });

test("without a cloud project, the browser sends requests only to the company's server", async ({
  page,
  server,
  signIn,
}) => {
  const outside: string[] = [];
  page.on('request', (request) => {
    const { origin, protocol } = new URL(request.url());
    // Leaves out `data:` and `blob:` addresses, which don't use the network.
    if (protocol.startsWith('http') && origin !== server) outside.push(request.url());
  });
  await page.route(
    ({ origin, pathname }) =>
      origin === server && !addresses.some((address) => pathname.startsWith(address)),
    async (route) => {
      const { pathname } = new URL(route.request().url());
      // A path without a file, such as `/mainmenu`, gets `index.html`, so that the application can
      // show the page itself.
      const file =
        (await appFile(pathname, {}, folder)) ?? (await appFile('/index.html', {}, folder))!;
      await route.fulfill({
        body: Buffer.from(await file.arrayBuffer()),
        headers: Object.fromEntries(file.headers),
      });
    },
  );

  await signIn('nora.park');
  await page.goto('/mainmenu');
  const menu = page.locator('app-main-menu');
  // Waits for the menu first, because a count of 0 would also pass on a page that is still empty.
  await expect(menu.getByRole('button', { name: 'Pending Requests' })).toBeVisible();
  await expect(page.getByRole('button', { name: 'Notifications' })).toHaveCount(0);
  await expect(page.getByRole('button', { name: 'Logout' })).toBeVisible();
  await expect(page.getByRole('button', { name: "What's New" })).toHaveCount(0);

  await menu.getByRole('button', { name: 'Pending Requests' }).click();
  await page.locator('app-approver-list .open').first().click();
  await expect(page.getByRole('button', { name: 'Approve', exact: true })).toBeVisible();
  // Gives late requests time to reach `outside` before it is compared.
  await page.waitForLoadState('networkidle');
  expect(outside).toEqual([]);
});
