/*
 * Drives the main menu in a browser and checks what the user sees, what is stored and which page
 * opens. The menu is read back as a list of labels in display order, so that one comparison covers
 * both selection and sorting. Forced answers, held scripts and response waits are set up before
 * the action that causes the request, since a request that has already gone out can no longer be
 * caught.
 */
import type { Page } from '@playwright/test';
import { expect, test } from '../../fixture';

/**
 * Reads the labels present at this moment without waiting, and gives an empty list before the rows
 * exist. Callers therefore poll it or wait for a row first.
 */
const titles = (page: Page) => page.locator('app-main-menu ion-label').allTextContents();

test('a user selects and sorts the entries of the main menu', async ({ page, signIn }) => {
  await signIn('anna.reed');
  await page.goto('/mainmenu');
  await page.getByRole('button', { name: 'Edit', exact: true }).click();
  await page.getByRole('button', { name: 'Remove All' }).click();
  await page.getByRole('button', { name: 'Done' }).click();
  await page.getByRole('button', { name: 'Add' }).click();
  await page.getByRole('button', { name: 'Unlock Account' }).click();
  // Selected second, so it starts below "Unlock Account"; one ArrowUp then gives My Apps, Unlock
  // Account.
  await page.getByRole('button', { name: 'Not selected My Apps' }).click();
  await page.getByRole('button', { name: 'Next' }).click();
  await page.getByRole('button', { name: /^Move My Apps/ }).press('ArrowUp');
  await page.getByRole('button', { name: 'Done' }).click();

  await page.reload();
  await expect.poll(() => titles(page)).toEqual(['My Apps', 'Unlock Account']);
  await page.locator('app-main-menu').getByText('Unlock Account').click();
  await expect(page).toHaveURL('/pm/unlock/mfa-selector');
});

test('unsaved changes to the main menu are discarded when the user leaves or goes back', async ({
  page,
  signIn,
}) => {
  await signIn('anna.reed');
  await page.goto('/mainmenu');
  const row = page.locator('app-main-menu ion-item', { hasText: 'Unlock Account' });
  // Waits for the last row, because the rows are rendered a few at a time.
  await expect(page.locator('app-main-menu').getByText('Chat Bramble')).toBeVisible();
  // Both values are taken before editing: the labels to show later that nothing was lost, the
  // height to show that a row keeps its size when editing starts.
  const [before, height] = [await titles(page), (await row.boundingBox())?.height];
  await page.getByRole('button', { name: 'Edit', exact: true }).click();
  await page.getByRole('button', { name: 'Remove My Apps', exact: true }).click();
  expect((await row.boundingBox())?.height).toBe(height);
  await page.getByRole('button', { name: 'Notifications' }).click();
  await page.getByRole('button', { name: 'Home' }).click();
  await expect(page.getByRole('button', { name: 'Edit', exact: true })).toBeVisible();
  await expect.poll(() => titles(page)).toEqual(before);

  // Going back ends editing, and stays on the page.
  await page.getByRole('button', { name: 'Edit', exact: true }).click();
  await page.getByRole('button', { name: 'Remove My Apps', exact: true }).click();
  await page.goBack();
  await expect(page.getByRole('button', { name: 'Edit', exact: true })).toBeVisible();
  await expect.poll(() => titles(page)).toEqual(before);
});

test('refreshing the main menu keeps unsaved changes @once', async ({ page, signIn }) => {
  await signIn('anna.reed');
  await page.goto('/mainmenu');
  await page.getByRole('button', { name: 'Edit', exact: true }).click();
  await page.getByRole('button', { name: 'Remove My Apps', exact: true }).click();
  // Listens before the event is sent and awaits later, because a quick answer could otherwise
  // arrive unnoticed.
  const answered = page.waitForResponse('**/authorizations');
  // Simulates that the user has just pulled down the page to refresh it.
  await page.locator('app-main-menu ion-refresher').dispatchEvent('ionRefresh');
  // The response is available once its headers arrive; finished() also waits for the body, so
  // "Done" is pressed after the refresh has delivered its data.
  await (await answered).finished();
  await page.getByRole('button', { name: 'Done' }).click();
  await expect.poll(() => titles(page)).not.toContain('My Apps');
});

for (const [title, mobileMenuItem, address] of [
  ['My Apps', 1, '/sso/dashboard'],
  ['Modify Group', 23, '/gss/groups'],
] as const) {
  test(`"${title}" opens after the MFA that it requires`, async ({
    page,
    signIn,
    forceResponse,
  }) => {
    await signIn('anna.reed');
    const authorizationEntries = [{ mobileMenuItem, userIsAuthorized: true, isMFARequired: true }];
    await forceResponse({ path: '/authorizations', status: 200, body: { authorizationEntries } });
    await page.goto('/mainmenu');
    await page.locator('app-main-menu').getByText(title).click();
    await expect(page).toHaveURL(/mfa-solver/);
    await page.getByRole('textbox').fill('1234');
    const goOn = page.getByRole('button', { name: 'Continue' });
    // While the next page appears, the previous one still has its button.
    await expect(goOn).toHaveCount(1);
    await goOn.click();
    await expect(page).toHaveURL(address);
  });
}

test('a link can contain a session, but only from a known server', async ({
  page,
  signIn,
  server,
  answerDialog,
}) => {
  await signIn('nora.park');
  // An image from the same origin gives access to the app's localStorage without starting the app.
  await page.goto('/icon.svg');
  const refreshToken = await page.evaluate(() => localStorage.getItem('refreshToken') ?? '');
  await signIn('anna.reed');
  const link = (baseUrl: string, token: string) =>
    `/mainmenu?${new URLSearchParams({ refreshToken: token, baseUrl, menuItems: '[2,1]' })}`;
  // The access token has parts separated by dots; the second one is Base64 and decodes to text
  // that names the user.
  const signedIn = () =>
    page.evaluate(() => atob(localStorage.getItem('accessToken')?.split('.')[1] ?? ''));

  // The same token works with the known server below, so here only the address can be the reason
  // that the session doesn't change.
  await page.goto(link('https://evil.test/vond', refreshToken));
  await expect(page).toHaveURL('/mainmenu');
  expect(await signedIn()).toContain('anna.reed');

  await page.goto(link(`${server}/vond`, refreshToken));
  await answerDialog('continue as HARBOR/nora.park (Nora Park)?', 'Continue');
  await expect.poll(() => titles(page)).toEqual(['Pending Requests', 'My Apps']);
  await expect(page).toHaveURL('/mainmenu');
  expect(await signedIn()).toContain('nora.park');

  await page.goto(link(`${server}/vond`, 'made up'));
  await answerDialog("We couldn't sign you in with this link.");
  expect(await signedIn()).toContain('nora.park');
});

test('a new version shows "What\'s New" once', async ({ page, signIn }) => {
  await signIn('anna.reed');
  await page.goto('/icon.svg');
  await page.evaluate(() => localStorage.setItem('appVersion', '11.0'));
  await page.goto('/mainmenu');
  const news = page.locator('app-news-modal');
  await news.getByRole('button', { name: 'more about My Apps' }).click();
  await expect(news.getByRole('img', { name: 'Screenshot 2' })).toBeAttached();
  await news.getByRole('button', { name: 'Close' }).click();
  await page.reload();
  // A missing element counts as hidden, so the menu must have appeared before the absence of the
  // news means anything.
  await expect(page.getByText('Unlock Account').last()).toBeVisible();
  await expect(news).toBeHidden();
});

test(
  'pressing another menu entry while a page loads opens the last one',
  { tag: '@once' },
  async ({ page, signIn }) => {
    // Two gates order the race: isHeld tells the test that the script of the first page has been
    // caught, and isReleased keeps it back until the second entry has been pressed.
    const { promise: isReleased, resolve: release } = Promise.withResolvers<void>();
    const { promise: isHeld, resolve: held } = Promise.withResolvers<void>();
    await page.route(/chunk-.*\.js$/, async (route) => {
      const response = await route.fetch();
      // The file names don't tell what a script contains, so each one is fetched and searched;
      // those without the text pass straight through.
      if ((await response.text()).includes('[`app-domain-selector`]')) {
        held();
        await isReleased;
      }
      await route.fulfill({ response });
    });
    await signIn('anna.reed');
    await page.goto('/mainmenu');
    const menu = page.locator('app-main-menu');
    await menu.getByText('Change Password').click();
    await isHeld;
    await menu.getByText('Enrollment').click();
    // Lets the second press take effect while the first page is still held, so that the first
    // page's script arrives last.
    await page.waitForTimeout(300);
    release();
    await expect(page).toHaveURL('/pm/enrollment');
    await page.unrouteAll({ behavior: 'ignoreErrors' });
  },
);
