/*
 * Checks what a visitor gets in the first moments of a visit: a usable sign-in field, an initial
 * page that matches the later one, a message if storage is blocked, and code that is preloaded for
 * later. Most tests register their routes, init scripts or listeners before `goto`, because those
 * affect only what happens afterwards. Where files are held back, `goto` waits only for `commit`,
 * since the load event might never come.
 */
import type { Page } from '@playwright/test';
import { expect, test } from './fixture';

test.use({ hasIdleMoments: true });

/**
 * Size of the scripts and style sheets in bytes, before compression. The budgets in angular.json
 * follow this limit.
 */
const LIMIT = 850_000;

test('the sign-in field works with only the page and the files that it references', async ({
  page,
  request,
}) => {
  const html = await (await request.get('/')).text();
  // Collects the scripts and style sheets that the page names in double quotes. The added slash
  // turns `main.js` into `/main.js`, the form that `pathname` has below. A file that is named
  // twice counts once.
  const named = new Set(
    Array.from(html.matchAll(/(?:src|href)="([^"]+\.(?:js|css))"/g), ([, file]) => `/${file}`),
  );
  // Further requests would be another round trip, so they never get a response.
  await page.route(
    ({ pathname }) => pathname !== '/' && !named.has(pathname),
    () => undefined,
  );
  await page.goto('/', { waitUntil: 'commit' });
  await expect(page.getByRole('textbox')).toBeFocused();
  // Two characters are too few, so the message below appears only if the application's own code
  // already handles the form.
  await page.keyboard.type('an');
  await page.keyboard.press('Enter');
  await expect(page.getByText('at least 4 characters')).toBeVisible();

  let bytes = html.length;
  // The `request` fixture doesn't go through `page.route`, and `body()` returns decompressed
  // content.
  for (const file of named) bytes += (await (await request.get(file)).body()).length;
  console.log(`The first load has ${Math.round(bytes / 1000)} of ${LIMIT / 1000} kB.`);
  expect(bytes).toBeLessThanOrEqual(LIMIT);
});

test('the initial page shows its toolbar and logo where the application shows them', async ({
  page,
}) => {
  await page.emulateMedia({ colorScheme: 'dark' });
  const release = await holdRequests(page, /\.(js|css)$/);
  await page.goto('/login', { waitUntil: 'commit' });
  const emblem = page.locator('#first-look svg');
  await expect(page.locator('#first-look')).toHaveCSS('background-color', 'rgb(17, 20, 26)');
  // The first paint happens only if the held files don't block it.
  await page.waitForFunction(() => performance.getEntriesByName('first-contentful-paint').length);
  // Text in a fallback font could have another width and shift the logo, so the font must be there
  // before the measurement.
  await page.evaluate(() => document.fonts.load('700 19px "Public Sans"'));
  // Must be measured before the release, because the element is removed once the application
  // starts.
  const before = (await emblem.boundingBox())!;

  release();
  await expect(emblem).toHaveCount(0);
  await expect(page.getByRole('textbox')).toBeVisible();
  const after = (await page.locator('.bar app-menu-icon').boundingBox())!;
  // The distance is diagonal: offsets of 0.5 and 0.5 give about 0.71 and pass, while 0.8 and 0.8
  // give about 1.13 and fail.
  expect(Math.hypot(after.x - before.x, after.y - before.y)).toBeLessThan(1);
});

// Each row stores the opposite of the device's scheme, so a page that followed the device would
// show the wrong color and fail.
for (const [colorScheme, isDarkMode, canvas] of [
  ['light', 'true', 'rgb(17, 20, 26)'],
  ['dark', 'false', 'rgb(244, 246, 248)'],
] as const) {
  test(`the initial page keeps the selected theme on a ${colorScheme} device`, async ({
    page,
    signIn,
  }) => {
    await signIn('anna.reed', { stored: { isDarkMode } });
    await page.emulateMedia({ colorScheme });
    // The release function is ignored on purpose: the main script stays held, so the initial page
    // can't be replaced during the check.
    await holdRequests(page, /main-.*\.js$/);
    await page.goto('/', { waitUntil: 'commit' });
    await expect(page.locator('#first-look')).toHaveCSS('background-color', canvas);
  });
}

test("a browser that blocks site data shows why Passgate can't start", async ({ page }) => {
  await page.addInitScript(() => {
    for (const storage of ['localStorage', 'sessionStorage'])
      Object.defineProperty(window, storage, {
        // Throws as soon as the property is read, before any method such as `getItem` could be
        // called.
        get: () => {
          throw new DOMException('Access is denied for this document.', 'SecurityError');
        },
      });
  });
  await page.goto('/');
  await expect(page.getByText('Allow cookies and site data for this site')).toBeVisible();
});

test('pages and dialogs are preloaded, and the menus load their icons once', async ({
  page,
  signIn,
}) => {
  await signIn('nora.park');
  const fetched: string[] = [];
  page.on('requestfinished', (request) => fetched.push(request.url()));
  const code = new Set<string>();
  page.on('response', (response) => {
    if (response.url().endsWith('.js'))
      void response.text().then(
        (text) => code.add(text),
        () => undefined,
      );
  });
  // Recognizes a component's code by its selector, in double quotes or backticks. It polls because
  // preloading continues after the page is displayed.
  const hasCome = (selector: string) =>
    expect
      .poll(
        () =>
          [...code].some(
            (text) => text.includes(`[["${selector}"]]`) || text.includes(`[[\`${selector}\`]]`),
          ),
        { timeout: 45_000 },
      )
      .toBe(true);

  await page.goto('/mainmenu');
  await hasCome('app-approver-list');
  expect(fetched.filter((url) => /(main|add)-menu\//.test(url))).toEqual([]);
  await page.getByRole('main').getByRole('button', { name: 'Pending Requests' }).click();
  await hasCome('app-approver-action-modal');
  await hasCome('app-approver-filter-modal');
  expect(fetched.filter((url) => url.endsWith('menus.svg'))).toHaveLength(1);
});

/** Holds requests for these files until the test calls the returned function. */
async function holdRequests(page: Page, files: RegExp) {
  // All held requests wait for this one promise. A single call therefore releases them together,
  // and later matches continue at once.
  const { promise, resolve } = Promise.withResolvers<void>();
  await page.route(files, (route) => promise.then(() => route.continue()));
  return resolve;
}
