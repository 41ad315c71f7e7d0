import { expect, test } from '../../fixture';
import { button } from '../../pages/controls';
import { withTina } from '../../pages/lifecycle';

// Applies to the whole file, because it needs a browser of its own.
test.use({
  launchOptions: {
    executablePath: process.env.CHROME_BIN,
    args: ['--disable-smooth-scrolling'],
  },
});

test('without animations, "Next month" shows the next month, and its days can be selected', async ({
  page,
  signIn,
}) => {
  await page.clock.setFixedTime('2036-12-28T10:30:00Z');
  await signIn('nora.park', withTina());
  await page.goto('/lcm/account-expiration');
  const date = button(page, /^Date and time of expiration/);
  await date.click();
  await button(page, 'Next month').click();
  // In this time, a press that repeats itself would show several more months.
  await page.waitForTimeout(1000);
  await button(page, /^Tuesday, February 10/).click();
  await button(page, 'OK').click();
  await expect(date).toContainText('Feb 10, 2037');
});
