import type { Page } from '@playwright/test';
import { expect, test } from '../../fixture';

const button = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true });
const ticked = (page: Page) => page.getByRole('checkbox', { checked: true });

test('a nested group selected by mistake is kept when going forward, but not when "Add" is opened again', async ({
  page,
  signIn,
  sentRequests,
  answerDialog,
}) => {
  await signIn('anna.reed');
  await page.goto('/gss/groups');
  await button(page, /^Night Shift( members|$)/).click();
  await button(page, /^Nested Groups/).click();
  await button(page, 'Add').click();
  await page.getByRole('searchbox').fill('team 043');
  await button(page, /^Select .*Team 043/).click();
  await button(page, 'Back').click();
  await expect(button(page, 'Save')).toHaveCount(0);
  await page.goForward();
  await expect(page.getByText('1 Selected')).toBeVisible();
  await button(page, 'Back').click();
  await expect(button(page, 'Save')).toHaveCount(0);

  await button(page, 'Add').click();
  await page.getByRole('searchbox').fill('interns');
  await button(page, 'Select Sales Interns').click();
  await button(page, 'Save').click();
  await answerDialog('add 1 group membership');
  await answerDialog('successfully added');
  const [{ body }] = await sentRequests<{ listGroupsToAdd: unknown[] }>('/groupMembers', 'PATCH');
  expect(body.listGroupsToAdd).toHaveLength(1);
});

// On a phone, the side menu is hidden.
test.describe('in the side menu', { tag: '@once' }, () => {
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
      await expect(page.locator('app-pick-list-modal')).toHaveCount(0);
    };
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
    await forceResponse({ path: '/requestcreategroup', status: 504 });
    await button(page, 'Create').click();
    await answerDialog('look before you try again');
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
    expect(lists.at(-1)?.body.asAdmin).toBe(false);

    const openQueue = async () => {
      await button(page, 'Grantor').click();
      await expect(page.getByRole('status', { name: '46 items' })).toBeVisible();
      await expect(admin).toHaveCount(1);
    };
    await openQueue();
    await admin.click();
    await isPressed(true);
    await page.getByRole('searchbox').fill('ledger');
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
    for (const address of ['adminaction', 'userselection', 'userselection']) {
      await page.goBack();
      await expect(page).toHaveURL(`/lcm/remove-access/${address}`);
    }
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
    await page.goBack();
    await expect(page).toHaveURL('/hd/reset/user-selector');
  });
});
