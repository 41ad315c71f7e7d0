/*
 * Runs several tabs of one browser context side by side and checks that work in one doesn't
 * disturb what another shows or sends. Playwright pages of the same context share cookies and
 * local storage, while session storage belongs to a single tab, so state kept in the wrong place
 * would show up here. The tests bring the tabs to a chosen step first, act in one of them, and
 * then look at the other. One test needs only a single page: it revisits an address after the tab
 * has moved on to a different item.
 */
import type { Page } from '@playwright/test';
import { knownPerson } from '../../../stand-in/data/people.ts';
import { expect, test } from '../../fixture';
import { createGroupProperties } from '../../pages/group-people';
import { button, field, pressContinue } from '../../pages/controls';

/**
 * Expects the tab to be at the code field already. It checks nothing about the outcome, so callers
 * have to wait for the next screen themselves.
 */
async function verifyIdentity(page: Page) {
  await field(page, 'Enter verification code').fill('1234');
  await pressContinue(page);
}

/**
 * Takes a tab from the login page through identity verification to the list of systems. It stops
 * there with HARBOR checked, so a caller can bring several tabs to this step before any of them
 * continues.
 */
async function chooseSystems(page: Page, userId: string) {
  await page.goto('/login');
  await field(page, 'Username or email').fill(`${userId}@harborline.test`);
  await button(page, 'Next').click();
  await page.getByText('Forgot Password').click();
  // The locator has no name and Playwright clicks only a unique match, so this step relies on the
  // page having one checkbox here.
  await page.getByRole('checkbox').click();
  await verifyIdentity(page);
  await expect(page.getByRole('checkbox', { name: 'HARBOR' })).toBeChecked();
}

test(
  'two users who forgot their passwords reset them in two tabs',
  { tag: '@once' },
  async ({ context, page }) => {
    const others = await context.newPage();
    await chooseSystems(page, 'finn.gray');
    // The second user verifies last, before the first tab continues. If the tabs shared the
    // identity, the first would now go on as the second user.
    await chooseSystems(others, 'anna.reed');
    // A third tab starts the login afresh, which must not reset the two that are under way.
    await (await context.newPage()).goto('/login');

    await pressContinue(page);
    await expect(page.getByRole('heading', { name: 'HARBOR/finn.gray' })).toBeVisible();
    await field(page, 'New Password:').fill('Blue-Whale-7');
    await field(page, 'Confirm:').fill('Blue-Whale-7');
    await pressContinue(page);
    await expect(page.getByRole('row', { name: 'Done HARBOR finn.gray' })).toBeVisible();
    // The page shows only what it claims to have done. The stored passwords tell whether the reset
    // reached the first user and left the second one's alone.
    expect(knownPerson('finn.gray').password).toBe('Blue-Whale-7');
    expect(knownPerson('anna.reed').password).not.toBe('Blue-Whale-7');

    // After a reload, this tab must still resume with its own user, although the other reset has
    // finished in between.
    await others.reload();
    await pressContinue(others);
    await expect(others.getByRole('heading', { name: 'HARBOR/anna.reed' })).toBeVisible();
  },
);

test(
  'an agent acts for the verified caller, even if another tab shows another user',
  { tag: '@once' },
  async ({ context, page, signIn }) => {
    // The escaped backslash is a single one in the button's name, as in `HARBOR\hugo.ivy`. The
    // `page` parameter hides the test's own `page`, so the helper works on whichever tab is
    // passed.
    const pick = async (page: Page, subModule: string, userId: string) => {
      await page.goto(`/hd/${subModule}/user-selector`);
      await field(page, 'Enter managed user email').fill(userId);
      await page.getByRole('button', { name: `HARBOR\\${userId}` }).click();
    };
    await signIn('gail.hunt');
    // For `unenroll`, the choice of a user leads to the code field, while `audit-logs` opens at
    // once. The first tab is left waiting for its code while the second picks someone else.
    await pick(page, 'unenroll', 'hugo.ivy');
    await expect(field(page, 'Enter verification code')).toBeVisible();
    const other = await context.newPage();
    await pick(other, 'audit-logs', 'nora.park');
    await expect(other).toHaveURL('/hd/audit-logs');
    await verifyIdentity(page);
    // The button names the user, so it reveals if the later choice in the other tab replaced the
    // verified one.
    await expect(button(page, 'Unenroll HARBOR/hugo.ivy')).toBeVisible();

    // This user hasn't verified their identity.
    await other.goto('/hd/unenroll');
    // The verification in the first tab was for its own user and doesn't count here, so the tab is
    // sent back to the selector.
    await expect(other).toHaveURL('/hd/unenroll/user-selector');
  },
);

test(
  'an unfinished group is kept when another tab opens the main menu',
  { tag: '@once' },
  async ({ context, page, signIn }) => {
    await signIn('anna.reed', { stored: { createGroupProperties } });
    await page.goto('/gss/create/members');
    const other = await context.newPage();
    await other.goto('/mainmenu');
    // Waits for the menu's content, because an earlier click on Next could pass before the menu
    // had a chance to discard the group.
    await expect(other.locator('app-main-menu')).toContainText('My Apps');
    await button(page, 'Next').click();
    await expect(page).toHaveURL('/gss/create/memberships');
  },
);

test(
  'a group renamed in one tab keeps its new name when another tab changes its expiration',
  { tag: '@once' },
  async ({ context, page, sentRequests, signIn }) => {
    await signIn('nora.park');
    const other = await context.newPage();
    // Runs a group action from its menu to the closing OK. `fillIn` runs between No and Confirm;
    // without it, the form is confirmed as it stands. The last check keeps the next step from
    // starting under an open dialog.
    const change = async (tab: Page, action: string, fillIn?: () => Promise<void>) => {
      for (const name of ['Actions', action, 'No']) await button(tab, name).click();
      await fillIn?.();
      for (const name of ['Confirm', 'OK']) await button(tab, name).click();
      await expect(button(tab, 'OK')).toHaveCount(0);
    };
    // Both tabs open the group before anything changes, so the first still holds the old name when
    // it changes the expiration later.
    for (const tab of [page, other]) {
      await tab.goto('/gss/groups');
      await button(tab, /^Crane Club/).click();
      await expect(button(tab, 'Actions')).toBeVisible();
    }
    await change(other, 'Rename', () => other.locator('ion-modal input').fill('Owls'));
    await expect(button(other, /^Owls/)).toBeVisible();
    await change(page, 'Change Expiration');
    expect(await sentRequests('/changegroupexpiration/505')).toHaveLength(1);
    // Leaving the group and going back makes the tab show it anew, which would expose a name that
    // had been reverted.
    await button(other, /^Dock Workers/).click();
    await expect(button(other, 'Actions')).toBeVisible();
    await other.goBack();
    await expect(button(other, /^Owls/)).toBeVisible();
  },
);

test(
  "the address of a work item doesn't open another item of the same request",
  { tag: '@once' },
  async ({ page, signIn }) => {
    const open = (name: string) =>
      page
        .locator('app-grantor-list app-row-actions', { hasText: name })
        .locator('button.open')
        .click();
    await signIn('olga.park');
    await page.goto('/grantor/list');
    await open('Locker');
    await expect(page.locator('app-grantor-detail')).toContainText('Locker');
    const address = page.url();
    await page.goto('/grantor/list');
    await open('Ledger Login');
    await expect(page.locator('app-grantor-detail')).toContainText('Ledger Login');
    await page.reload();
    await expect(page.locator('app-grantor-detail')).toContainText('Ledger Login');

    // The tab last showed the other item of this request. The address must lead to the list and
    // not pass that item off as the first one.
    await page.goto(address);
    await expect(page).toHaveURL(/grantor\/list/);
  },
);

test(
  "a request decided in one tab can't be decided in another",
  { tag: '@once' },
  async ({ context, page, signIn, answerDialog }) => {
    await signIn('olga.park');
    const other = await context.newPage();
    for (const tab of [page, other]) {
      await tab.goto('/approver/requests');
      const row = tab.locator('app-approver-list-item', { hasText: 'VPN Access' });
      await row.locator('button.open').click();
      await expect(button(tab, 'Approve')).toBeVisible();
    }
    await button(page, 'Approve').click();
    const form = page.locator('app-approver-action-modal');
    await field(page, 'Comments').fill('As discussed');
    await button(page, 'Approve').click();
    await expect(form).toHaveCount(0);
    await answerDialog('Approved');
    // No reload comes before this check: the open tab has to notice the decision by itself.
    await expect(other.getByText('This no longer needs your decision.')).toBeVisible();
    await expect(button(other, 'Approve')).toHaveCount(0);
    await other.reload();
    await expect(other).toHaveURL('/approver/requests');
  },
);

test(
  'an assignment decided in one tab leaves the selection in another',
  { tag: '@once' },
  async ({ context, page, sentRequests, signIn, answerDialog }) => {
    await signIn('olga.park');
    await page.goto('/ag/v3/assignments');
    await button(page, 'Edit').click();
    await button(page, 'Autumn Access').click();
    const many = page.locator('app-assignment-multi-decision-list');
    await many.getByRole('button', { name: 'Access Review - Ledger Reader' }).click();
    await button(page, 'Select All').click();
    await expect(many.getByRole('heading', { level: 1 })).toHaveText('2 Selected');

    const other = await context.newPage();
    await other.goto('/ag/v3/assignments/803');
    await button(other, 'Accept').click();
    await field(other, 'Comments').fill('As discussed');
    await other.locator('ion-modal').getByRole('button', { name: 'Accept' }).click();
    // The selection held 803 and 804. Accepting 803 in the other tab must lower the count from 2
    // to 1 without a reload.
    await expect(many.getByRole('heading', { level: 1 })).toHaveText('1 Selected');

    await many.getByRole('button', { name: 'Accept' }).click();
    await page.locator('ion-modal').getByRole('button', { name: 'Accept' }).click();
    await answerDialog('Success! Requests decision queued.');
    // Arrays must match in length, so this proves a single request that carries 804 and no longer
    // 803.
    expect(await sentRequests('/multi-decision')).toMatchObject([
      { body: { IdAssignments: [804] } },
    ]);
  },
);
