import { expect, test } from '../../fixture';
import { button } from '../../pages/controls';
import { withTina } from '../../pages/lifecycle';

// These options start a separate browser, so they can only apply to a whole file.
test.use({
  launchOptions: {
    executablePath: process.env.CHROME_BIN,
    args: ['--disable-smooth-scrolling'],
  },
});

test('without animations, "Next month" advances by one month, and its days can be selected', async ({
  page,
  signIn,
}) => {
  // The page suggests a date one month later, in January.
  await page.clock.setFixedTime('2036-12-28T10:30:00Z');
  await signIn('nora.park', withTina());
  await page.goto('/lcm/account-expiration');
  const date = button(page, /^Date and time of expiration/);
  await date.click();
  await button(page, 'Next month').click();
  // Leaves time to detect a calendar that continues to further months by itself.
  await page.waitForTimeout(1000);
  await button(page, /^Tuesday, February 10/).click();
  await button(page, 'OK').click();
  await expect(date).toContainText('Feb 10, 2037');
});
