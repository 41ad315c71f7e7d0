/*
 * Checks that choosing a side menu entry starts its task afresh, while going back or reloading
 * keeps what was entered, and that the menu's mark and open groups follow the page and the user.
 * The tests reach pages through menu entries as well as through the browser's history, and compare
 * what they find: step, form value, ticked boxes, pressed button or address. A lost answer is the
 * exception, as the entered group then survives even the menu. Because pages overlap during a
 * transition, some checks first wait until an element exists exactly once.
 */
import type { Page } from '@playwright/test';
import { expect, test, waitForSignOut } from '../../fixture';
import { button } from '../../pages/controls';

const ticked = (page: Page) => page.getByRole('checkbox', { checked: true });

// On a phone, the side menu is hidden.
test.describe('in the side menu', { tag: '@once' }, () => {
  // Opens the module's group first if it is collapsed. The locator matches collapsed groups only,
  // so an open one is left alone; a press would close it. Without a module, the entry has to be
  // visible already.
  async function choose(page: Page, entry: string, module?: string) {
    const menu = page.locator('app-side-menu');
    const group = menu.getByRole('button', { name: module, exact: true, expanded: false });
    if (module && (await group.count())) await group.click();
    await menu.getByRole('button', { name: entry }).click();
  }

  test('"Create Group" starts a new group, except after a lost response', async ({
    forceResponse,
    page,
    signIn,
    answerDialog,
  }) => {
    // Triples the time limit, since the steps are gone through several times.
    test.slow();
    await signIn('anna.reed');
    await page.goto('/gss/create');
    const name = page.getByLabel('Group Name:');
    const step = page.getByRole('list', { name: 'Steps' }).locator('[aria-current=step]');
    const enter = async () => {
      await name.fill('Tug Crew');
      await page.getByLabel('Justification:').fill('A new tug');
      await button(page, /^Group Type:/).click();
      await page.locator('app-pick-list-modal').getByText('Global Security Group').click();
      // The list must have closed before the next press, as it lies over the page.
      await expect(page.locator('app-pick-list-modal')).toHaveCount(0);
    };
    // Waits for each step's name before pressing "Next" again, so that no press hits a step that
    // is about to disappear.
    const goTo = async (...steps: string[]) => {
      for (const next of steps) {
        await button(page, 'Next').click();
        await expect(step).toHaveText([next]);
      }
    };
    await enter();
    await choose(page, 'Create Group');
    await expect(name).toHaveValue('');
    await enter();
    await goTo('Owners');
    await choose(page, 'Modify Group');
    await expect(page).toHaveURL('/gss/groups');
    await page.goBack();
    await expect(step).toHaveText(['Owners']);
    await choose(page, 'Create Group');
    await expect(name).toHaveValue('');

    await enter();
    await goTo('Owners');
    await button(page, 'Ada Abbott').click();
    await goTo('Members', 'Groups', 'Result');
    // With a 504, the user can't know whether the group was created. The entries are therefore
    // kept even when the menu entry is chosen, until an attempt succeeds.
    await forceResponse({ path: '/requestcreategroup', status: 504 });
    await button(page, 'Create').click();
    await answerDialog('check before you try again');
    await choose(page, 'Modify Group');
    await expect(page).toHaveURL('/gss/groups');
    await choose(page, 'Create Group');
    await expect(name).toHaveValue('Tug Crew');
    await goTo('Owners', 'Members', 'Groups', 'Result');
    await button(page, 'Create').click();
    await answerDialog('Your group creation request has been successful.');
    await choose(page, 'Create Group');
    await expect(name).toHaveValue('');
  });

  test('"Change Password" selects all systems again', async ({ page, signIn }) => {
    await signIn('anna.reed');
    await page.goto('/pm/change/connectors');
    await page.getByRole('checkbox', { name: 'Google Apps' }).click();
    // A reload keeps the one box that was cleared: 2 of 3 are ticked, and the menu entry brings
    // back all 3.
    await page.reload();
    await expect(ticked(page)).toHaveCount(2);
    await choose(page, 'Change Password', 'Password Management');
    await expect(ticked(page)).toHaveCount(3);
  });

  test('"Pending Requests" opens the user\'s own requests again, without a search', async ({
    page,
    sentRequests,
    signIn,
  }) => {
    await signIn('paul.quinn');
    const admin = button(page, 'Admin');
    const isPressed = (state: boolean) =>
      expect(admin).toHaveAttribute('aria-pressed', String(state));
    await page.goto('/approver/requests');
    await admin.click();
    await isPressed(true);
    await page.locator('app-approver-list button.open').first().click();
    await expect(page).toHaveURL(/requests\/\d+/);
    await page.goBack();
    await isPressed(true);
    await choose(page, 'Pending Requests');
    await isPressed(false);
    const lists = await sentRequests<{ asAdmin: boolean }>('/approver/requests', 'POST');
    // The button shows only the state of the page, so the last request sent must ask for the
    // user's own list, too.
    expect(lists.at(-1)?.body.asAdmin).toBe(false);

    const openQueue = async () => {
      // During the page transition, the previous page has this button, too.
      await expect(button(page, 'Grantor')).toHaveCount(1);
      await button(page, 'Grantor').click();
      await expect(page.getByRole('status', { name: '46 items' })).toBeVisible();
      // Waits for the end of the transition, so that the press on "Admin" that follows finds one
      // button.
      await expect(admin).toHaveCount(1);
    };
    await openQueue();
    await admin.click();
    await isPressed(true);
    await page.getByRole('searchbox').fill('ledger');
    // Waits until the search has changed the number of items, so that the page is left with the
    // search in effect.
    await expect(page.getByRole('status', { name: '46 items' })).toHaveCount(0);
    await button(page, 'Home').click();
    await expect(page).toHaveURL('/mainmenu');
    await page.goBack();
    await isPressed(true);
    await expect(page.getByRole('searchbox')).toHaveValue('ledger');
    await choose(page, 'Pending Requests');
    await openQueue();
    await isPressed(false);
    await expect(page.getByRole('searchbox')).toHaveValue('');
  });

  test('going back to the page of a previously selected user opens the user selection', async ({
    page,
    signIn,
  }) => {
    const pick = async (name: string) => {
      await page.getByRole('textbox', { name: /user/i }).fill(name);
      await page.locator('app-target-selector').getByRole('button', { name }).click();
    };
    await signIn('nora.park');
    await page.goto('/lcm/remove-access/userselection');
    for (const name of ['Tina Vale', 'Victor Young']) {
      await pick(name);
      await button(page, 'No').click();
      await expect(page).toHaveURL('/lcm/remove-access');
      if (name === 'Tina Vale') await choose(page, 'Remove Access', 'Lifecycle Management');
    }
    // The first two steps back show the second user's pages. The third reaches the first user's
    // page, but that user is no longer selected, so the selection opens in its place.
    for (const address of ['adminaction', 'userselection', 'userselection']) {
      await page.goBack();
      await expect(page).toHaveURL(`/lcm/remove-access/${address}`);
    }
    // Three steps forward undo the three back, and must end at the second user.
    await page.goForward();
    await page.goForward();
    await page.goForward();
    await expect(page).toHaveURL('/lcm/remove-access');
    await expect(page.locator('app-remove-access').last()).toContainText('victor.young');

    await signIn('gail.hunt');
    await page.goto('/hd/reset/user-selector');
    await pick('jon.kane');
    await expect(page).toHaveURL('/hd/reset');
    await choose(page, 'View Account', 'Help Desk');
    await pick('hugo.ivy');
    await expect(page).toHaveURL('/hd/account-info');
    await page.goBack();
    await expect(page).toHaveURL('/hd/account-info/user-selector');
    // This step reaches the reset page of the first user, whose place another user has taken
    // meanwhile, so its user selection opens.
    await page.goBack();
    await expect(page).toHaveURL('/hd/reset/user-selector');
  });
});

test('the toolbar and the side menu match the current page', async ({ page, signIn }) => {
  // Wide enough for the side menu to show, whatever screen size the test would otherwise run with.
  await page.setViewportSize({ width: 1280, height: 800 });
  await signIn('nora.park');
  const bar = page.locator('app-modules-header ion-toolbar');
  const mark = page.locator('app-side-menu .chosen');
  await page.goto('/sso/dashboard');
  await expect(mark).toHaveText('My Apps');
  await page.getByRole('button', { name: 'Edit profile' }).click();
  await expect(page).toHaveURL('/profile');
  await expect(bar).toHaveAttribute('data-module', 'profile');
  await page.goBack();
  await expect(bar).toHaveAttribute('data-module', 'sso');
  await expect(mark).toHaveText('My Apps');
});

test('an entry outside the groups of the side menu leaves the open group open @once', async ({
  page,
  signIn,
}) => {
  await page.setViewportSize({ width: 1280, height: 800 });
  await signIn('gail.hunt');
  await page.goto('/mainmenu');
  await page.locator('app-main-menu').getByText('Verify User').click();
  const menu = page.locator('app-side-menu');
  // Matches whichever group is open. A text check on it fails if two match, so it also shows that
  // no second group is open.
  const group = menu.locator('[aria-expanded=true]');
  await expect(group).toHaveText('Help Desk');
  await menu.getByRole('button', { name: 'My Apps' }).click();
  await expect(page).toHaveURL('/sso/dashboard');
  await expect(group).toHaveText('Help Desk');
  await menu.getByRole('button', { name: 'Password Management' }).click();
  await menu.getByRole('button', { name: 'Change Password' }).click();
  await expect(group).toHaveText('Password Management');
});

test('the groups of the side menu are collapsed for the next user @once', async ({
  page,
  signIn,
}) => {
  await page.setViewportSize({ width: 1280, height: 800 });
  await signIn('nora.park');
  await page.goto('/mainmenu');
  const group = page.locator('app-side-menu').getByRole('button', { name: 'Group Management' });
  await group.click();
  await page.getByRole('button', { name: 'Logout' }).click();
  // While the session still exists, "Login" returns to the menu.
  await waitForSignOut(page);
  await page.getByRole('button', { name: 'Login' }).click();
  // Signs in through the form instead of the fixture, without loading a page from the test, so
  // that the menu's old state would still show if it had survived.
  await page.getByRole('textbox', { name: 'Username or email' }).fill('olga.park@harborline.test');
  await page.getByRole('button', { name: 'Next' }).click();
  await page.getByRole('textbox', { name: 'Password' }).fill('Harbor!2023');
  await page.getByRole('button', { name: 'Sign In' }).click();
  await expect(group).toHaveAttribute('aria-expanded', 'false');
});
