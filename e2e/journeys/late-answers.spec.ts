/*
 * Checks what happens when the server answers after the user has moved on, or only after a long
 * wait. Requests are either delayed with force or caught with hold and released later, which fixes
 * the order of leaving and answering. The first two groups of tests are built from tables, works
 * and refused, whose entries supply an address, a path to slow down and a begin function that
 * starts the change. After an answer, the tests check that the user is told what they need to
 * know, isn't moved to another page and sees no dialog that no longer concerns them.
 */
import type { Page } from '@playwright/test';
import { press, works, type Work } from '../changes';
import { expect, hold, test } from '../fixture';
import { handedGroup } from '../pages/group-people';

for (const [name, work] of Object.entries<Work>(works)) {
  // Whatever isn't named here is gathered in end, which is used for the text of the closing dialog
  // and the button that answers it.
  const { userId, stored, address, begin, slow, ...end } = work;
  test(
    `who goes elsewhere during ${name} is told of its end, and stays there`,
    { tag: '@once' },
    async ({ page, signIn, force, sent, answerDialog }) => {
      await signIn(userId, { stored });
      await page.goto(address);
      // The delay is set only after the page has been opened, and before begin sends the request
      // that it is meant for.
      await force({ path: slow, delayMs: 2000 });
      await begin(page);
      // Whoever leaves while a new password is still being checked changes nothing.
      await expect.poll(() => sent(slow)).not.toEqual([]);
      await page.getByRole('button', { name: 'Edit profile' }).click();
      await expect(page).toHaveURL('/profile');
      // Work that announces its end is awaited through its dialog. For work without one, the last
      // answer on the slow path has to be a 200, otherwise the URL would be checked before
      // anything had come back.
      if (end.told) await answerDialog(end.told, end.button);
      else await expect.poll(async () => (await sent(slow)).at(-1)?.status).toBe(200);
      // Long enough to be led away.
      await page.waitForTimeout(500);
      await expect(page).toHaveURL('/profile');
    },
  );
}

const refused: Record<string, { address: string; path: string; begin: (page: Page) => unknown }> = {
  'new properties': {
    address: '/gss/groups/501/properties',
    path: '/501/owners',
    async begin(page) {
      await page.getByRole('textbox', { name: 'Description' }).fill('All who sell');
      await press(page, 'Save');
    },
  },
  'a nested group': {
    address: '/gss/groups/501/group-memberships/add',
    path: '/501/groupMembers',
    async begin(page) {
      // The presses must run one after the other, since each name belongs to what the previous
      // press has opened.
      for (const name of ['Select Crane Leads', 'Save', 'OK']) await press(page, name);
    },
  },
  'a new name': {
    address: '/gss/groups/rename',
    path: '/renamegroup/501',
    async begin(page) {
      await page.getByRole('button', { name: /^Sales Team West/ }).click();
      for (const name of ['Continue', 'No']) await press(page, name);
      await page.getByRole('textbox', { name: 'Group Name' }).fill('Sales West');
      await press(page, 'Confirm');
    },
  },
};

for (const [name, { address, path, begin }] of Object.entries(refused)) {
  test(
    `who has gone elsewhere when ${name} is refused reads of which group`,
    { tag: '@once' },
    async ({ page, signIn, force, sent, answerDialog }) => {
      await signIn('nora.park', handedGroup('501', 'Sales Team West'));
      await page.goto(address);
      const body = { responseCode: -550, message: 'The directory says no.' };
      // The table gives only a path, not the method of the change, so the refusal is set up for
      // both PATCH and POST.
      await force({ path, method: 'PATCH', delayMs: 2000, body });
      await force({ path, method: 'POST', delayMs: 2000, body });
      await begin(page);
      // Leaving before the change has been sent would test nothing. Reads of the same path don't
      // count, so only a request other than GET ends the wait.
      await expect
        .poll(async () => (await sent(path)).some((each) => each.method !== 'GET'))
        .toBe(true);
      await page.getByRole('button', { name: 'Edit profile' }).click();
      await expect(page).toHaveURL('/profile');
      // The s flag lets the dot match line breaks, so the group's name and the server's message
      // may stand on separate lines of the dialog.
      await answerDialog(/Sales Team West.*The directory says no/s);
    },
  );
}

test(
  'who leaves a group before it is asked how to change it is not asked when they are back',
  { tag: '@once' },
  async ({ page, signIn }) => {
    await signIn('nora.park');
    await page.goto('/gss/groups');
    const group = page.getByRole('button', { name: /Night Shift/ });
    await group.click();
    await press(page, 'Actions');
    // The hold is in place before Rename is pressed; set up afterwards, it could miss the request.
    const held = hold(page, /\/isAdmin/);
    await press(page, 'Rename');
    const question = await held;
    await page.goBack();
    await group.click();
    await expect(page.getByRole('button', { name: 'Actions' })).toBeEnabled();
    // The answer is released only once the group is open again, when a late question would wrongly
    // find a page to appear on.
    await question.continue();
    // Long enough for the question to come.
    await page.waitForTimeout(700);
    await expect(page.locator('ion-modal')).toHaveCount(0);
  },
);

for (const [address, name, opened] of [
  ['/approver/requests', 'VPN Access', 'app-approver-detail'],
  ['/grantor/list', 'Locker', 'app-grantor-detail'],
  ['/ag/v2/assignments', 'Load Plans', 'app-ag-detail'],
  ['/ag/v3/assignments', 'Access Audit - Ledger Admin', 'app-assignment-detail'],
])
  test(
    `nobody waits for the mark of a row in ${address}, nor hears that it had no answer`,
    { tag: '@once' },
    async ({ page, signIn }) => {
      await signIn('olga.park');
      await page.goto(address);
      // Opening a row sends the request that marks it, and the pattern covers the different
      // addresses that the four lists use for this.
      const held = hold(page, /\/read\/|FlagHistory/);
      const row = page.locator('app-row-actions', { hasText: name }).first();
      await row.locator('button.open').click();
      const marking = await held;
      await page.locator(`${opened} ion-footer`).getByRole('button').first().click();
      const dialog = page.locator('ion-modal', { has: page.locator('app-decision-fields') });
      await expect(dialog).toBeVisible();
      // The mark is cut off without an answer while the decision dialog is open. A complaint about
      // it would be a second modal, so the count must stay at one.
      await marking.abort();
      await page.waitForTimeout(500);
      await expect(page.locator('ion-modal')).toHaveCount(1);
    },
  );

test(
  'who gets no answer for a minute is told so, and lists show what was done once it comes',
  { tag: '@once' },
  async ({ page, signIn, answerDialog }) => {
    const row = page.locator('app-row-actions', { hasText: 'VPN Access' });
    const form = page.locator('app-approver-action-modal');
    // The clock has to be replaced before the app loads, so that timers started by the app can be
    // moved forward later.
    await page.clock.install();
    await signIn('olga.park');
    await page.goto('/approver/requests');
    await row.getByRole('button', { name: /^Actions for/ }).press('Enter');
    await press(page, 'Approve');
    const held = hold(page, /\/requestdecision/);
    await form.getByRole('button', { name: 'Approve' }).click();
    const decision = await held;
    await expect(form).toHaveCount(0);
    // One second more than a minute passes at once, while the decision is still held back.
    await page.clock.fastForward(61_000);
    await answerDialog('No answer came.');
    await expect(page.getByRole('status', { name: 'Loading' })).toHaveCount(0);
    // Without an answer the outcome is unknown, so the row has to stay in the list. It leaves only
    // after the decision is released below.
    await expect(row).toBeVisible();

    await decision.continue();
    await expect(row).toHaveCount(0);
    // The late success changes the list silently: the user has already closed one dialog and gets
    // no second one.
    await expect(page.locator('ion-modal')).toHaveCount(0);
  },
);
