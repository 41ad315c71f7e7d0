/*
 * Checks the add-in page that a mail program hosts. The helper replaces the program's library with
 * a stub and opens the page, and the tests then expect either the embedded sign-in frame or the
 * notice for an unsupported engine.
 */
import { expect, test } from '../../fixture';
import type { Page } from '@playwright/test';

/** Simulates the mail program, which starts the page through its library. */
async function openInOutlook(page: Page, email: string) {
  // The route is set before the page opens, because the page asks for the library while it loads.
  // JSON.stringify makes the address a quoted script literal.
  await page.route('**/office.js', (route) =>
    route.fulfill({
      contentType: 'text/javascript',
      body: `window.Office = {
        PlatformType: { OfficeOnline: 'OfficeOnline' },
        context: {
          platform: 'OfficeOnline',
          mailbox: { userProfile: { emailAddress: ${JSON.stringify(email)} } },
        },
      };
      addEventListener('load', () => Office.initialize());`,
    }),
  );
  await page.goto('/assets/Bramble.html');
}

test('the sign-in page opens in the task pane of a mail program', async ({ page }) => {
  // The address contains `+` and `&` on purpose: unescaped, the query would end the value at `&`
  // and read `+` as a space.
  await openInOutlook(page, 'anna+mail&more@harborline.test');
  const frame = page.locator('#iframeApp');
  const address = new URL((await frame.getAttribute('src')) ?? '', page.url());
  expect(address.pathname).toBe('/login/outlook');
  expect(address.searchParams.get('email')).toBe('anna+mail&more@harborline.test');
  await expect(
    frame.contentFrame().getByRole('textbox', { name: 'Username or email' }),
  ).toBeVisible();
});

test("an outdated browser engine shows that the add-in isn't supported", async ({ page }) => {
  await page.addInitScript(() => Object.assign(window, { StyleMedia: {} }));
  await openInOutlook(page, 'anna.reed@harborline.test');
  await expect(page.getByText('This add-in is not supported in this browser.')).toBeVisible();
  await expect(page.getByRole('link')).toHaveAttribute('target', '_blank');
  await expect(page.locator('iframe')).toHaveCount(0);
});
