import { expect, test } from '../../fixture';

// Playwright hides scrollbars. These options start a separate browser, so they can only apply to a
// whole file.
test.use({
  launchOptions: {
    executablePath: process.env.CHROME_BIN,
    ignoreDefaultArgs: ['--hide-scrollbars'],
  },
});

test('the scrollbar leads to the last row @once', async ({ page, signIn }) => {
  await page.route('**/agsrv/Assignment', async (route) => {
    const { result } = (await (await route.fetch()).json()) as { result: object[] };
    const rows = Array.from({ length: 10 }, () => result).flat();
    await route.fulfill({ json: { result: rows.map((row, id) => ({ ...row, id })) } });
  });
  await signIn('olga.park');
  await page.goto('/ag/v3/assignments');
  await expect(page.getByRole('status', { name: /^\d{3} assignments/ })).toBeVisible();
  const scroller = page.locator('app-list-page .inner-scroll');

  const { x, y, width } = (await scroller.boundingBox())!;
  await page.mouse.move(x + width - 6, y + 20);
  await page.mouse.down();
  await page.mouse.move(x + width - 6, page.viewportSize()!.height - 1, { steps: 40 });
  await page.mouse.up();
  const distanceToEnd = () =>
    scroller.evaluate((it) => it.scrollHeight - it.clientHeight - it.scrollTop);
  await expect.poll(distanceToEnd).toBeLessThan(2);
});
