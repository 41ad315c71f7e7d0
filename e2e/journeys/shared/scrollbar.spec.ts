/*
 * Checks scrolling in long lists with a real mouse. The first test drags the visible scrollbar to
 * the end of a list that is made ten times longer. The others turn the wheel while the page has
 * seen a mouse button go down but not up, and check that a row moves by exactly the distance of
 * the wheel.
 */
import type { Mouse } from '@playwright/test';
import { expect, test } from '../../fixture';

// Playwright hides scrollbars. These options start a separate browser, so they can only apply to a
// whole file.
test.use({
  launchOptions: {
    executablePath: process.env.CHROME_BIN,
    ignoreDefaultArgs: ['--hide-scrollbars'],
  },
});

test('the scrollbar leads to the last row, and no toolbar moves it @once', async ({
  page,
  signIn,
}) => {
  await page.route('**/agsrv/Assignment', async (route) => {
    const { result } = (await (await route.fetch()).json()) as { result: object[] };
    // Repeats the rows of the real response and numbers them anew, because copies would share
    // their ids. For example, 29 rows become 290, with the ids 0 to 289.
    const rows = Array.from({ length: 10 }, () => result).flat();
    await route.fulfill({ json: { result: rows.map((row, id) => ({ ...row, id })) } });
  });
  await signIn('olga.park');
  await page.goto('/ag/v3/assignments');
  await expect(page.getByRole('status', { name: /^\d{3} assignments/ })).toBeVisible();
  const scroller = page.locator('app-list-page .inner-scroll');

  const { x, y, width, height } = (await scroller.boundingBox())!;
  // Six pixels inside the right edge is on the scrollbar, and near the top is its handle while the
  // list is at the start.
  await page.mouse.move(x + width - 6, y + 20);
  await page.mouse.down();
  await page.mouse.move(x + width - 6, page.viewportSize()!.height - 1, { steps: 40 });
  // Gives 0 at the very end: with a content height of 5000 and a visible height of 700, that is a
  // scroll position of 4300. The limit of 2 allows for rounding.
  const distanceToEnd = () =>
    scroller.evaluate((it) => it.scrollHeight - it.clientHeight - it.scrollTop);
  await expect.poll(distanceToEnd).toBeLessThan(2);
  // A toolbar that appeared or disappeared during the drag would change this height.
  expect((await scroller.boundingBox())!.height).toBe(height);
  await page.mouse.up();
  // Releasing the button must not move the list away from its end.
  await expect.poll(distanceToEnd).toBeLessThan(2);
});

/**
 * Each action leaves a button pressed, and the test never sends the release.
 */
const pressesBesideRows: [string, (mouse: Mouse, x: number, y: number) => Promise<void>][] = [
  // The browser's menu prevents the event for the release of the button.
  ['after a context menu', (mouse) => mouse.down({ button: 'right' })],
  [
    'while the user selects text',
    async (mouse, x, y) => {
      await mouse.down();
      await mouse.move(x + 10, y + 10);
    },
  ],
];
for (const [when, press] of pressesBesideRows) {
  test(`rows scroll evenly ${when} @once`, async ({ page, signIn }) => {
    await signIn('nora.park');
    await page.goto('/approver/requests');
    await expect(page.getByRole('status', { name: /^45 / })).toBeVisible();
    const scroller = page.locator('app-list-page .inner-scroll');
    const { x, y } = (await scroller.boundingBox())!;
    await page.mouse.move(x + 20, y + 200);
    await press(page.mouse, x + 20, y + 200);

    await page.mouse.wheel(0, 500);
    await expect.poll(() => scroller.evaluate((it) => it.scrollTop)).toBeGreaterThan(400);
    // Finds the row by its position in the whole list, so that both measurements concern the same
    // row.
    const row = page.locator('[aria-posinset="10"]');
    const top = async () => Math.round((await row.boundingBox())!.y);
    const before = await top();
    await page.mouse.wheel(0, 200);
    // A row at 300 must end at 100. If rows above it changed their height while scrolling, it
    // would land elsewhere.
    await expect.poll(top).toBe(before - 200);
  });
}
