import type { Locator, Page } from '@playwright/test';
import { expect, test } from '../../fixture';

/**
 * If the previous page has a button of the same name, pass the next page's element, because the previous page exists
 * a moment longer.
 */
const button = (place: Page | Locator, name: string | RegExp) =>
  place.getByRole('button', { name, exact: true });
const targetOf = (userId: string, more: object = {}) => ({
  stored: { targetLcmUser: { domain: 'HARBOR', userId, connectors: [4], ...more } },
});
const storedIn = (page: Page, key: string) =>
  page.evaluate((key) => JSON.parse(sessionStorage.getItem(key) ?? 'null') as unknown, key);

async function pick(page: Page, name: string) {
  await page.getByRole('textbox', { name: /user/i }).fill(name);
  await page.getByRole('button', { name }).click();
}

/** Waits for the step before pressing its button, because the next step has its button in the same place. */
async function press(page: Page, step: string, name: string) {
  await expect(page).toHaveURL(new RegExp(`/${step}$`));
  await button(page, name).click();
}

test.use({ timezoneId: 'Europe/Oslo' });

test.describe('failures and interruptions', { tag: '@once' }, () => {
  test("a user can't be selected if their permissions are unknown, and slow permissions are awaited", async ({
    page,
    signIn,
    forceResponse,
    answerDialog,
  }) => {
    test.slow();
    await signIn('nora.park');
    await page.goto('/lcm/transfer/userselection');
    await pick(page, 'Walt Zane');
    await answerDialog('Could not find account Information for walt zane');
    await pick(page, 'Victor Young');
    await answerDialog("Can't Transfer a User Who Has No Existing Role-Assigned Privileges");
    await forceResponse({ path: '/user-has-privileges-assigned', status: 500 });
    await pick(page, 'Tina Vale');
    await answerDialog('Something went wrong. Please try again later.');
    expect(await storedIn(page, 'targetLcmUser')).toBeNull();

    await page.goto('/lcm/direct-reports/userselection');
    await pick(page, 'Xena Abbot');
    await answerDialog('You do not have permissions to Update Direct Reports.');
    await expect(page).toHaveURL('/mainmenu');

    const { promise: isLetThrough, resolve: letThrough } = Promise.withResolvers<void>();
    await page.route(/authorization/i, (route) => isLetThrough.then(() => route.continue()));
    await page.goto('/lcm/update-profile/userselection');
    const rights = page.waitForResponse(/api\/users\/(lcm-)?operation/);
    await pick(page, 'Xena Abbot');
    await rights;
    letThrough();
    await expect(page).toHaveURL('/lcm/update-profile');
    expect(await storedIn(page, 'targetLcmUser')).toMatchObject({ isAdmin: true });
  });

  for (const [entry, lastPage, missing] of [
    ['Change Account Expiration', 'account-expiration', 'account-expiration/connectors'],
    ['Rehire', 'rehire/summary-action', 'rehire/user-action'],
  ]) {
    test(`the last page of "${entry}" opens only after its previous steps are completed for this user`, async ({
      page,
      signIn,
    }) => {
      await signIn('nora.park', targetOf('ursula.west', { isAdmin: true }));
      await page.goto(`/lcm/${lastPage}`);
      await button(page, entry).click();
      await pick(page, 'Victor Young');
      await press(page, 'adminaction', 'No');
      await expect(page).toHaveURL(`/lcm/${missing}`);
      await page.goto(`/lcm/${lastPage}`);
      await expect(page.getByRole('heading', { name: entry })).toBeVisible();
      await expect(page).toHaveURL(`/lcm/${missing}`);
    });
  }
});
