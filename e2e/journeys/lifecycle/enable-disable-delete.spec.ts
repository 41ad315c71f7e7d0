/*
 * Walks through disabling, enabling and deleting the accounts of a user, from the user selection
 * over the approval question and the reason to the list of systems. The first test follows the
 * direct way and checks the exact request. The others cover what can go wrong between steps: data
 * left over from another user or request, failed loading, refusals, and going back in the history.
 * Tests that begin in the middle of the journey sign in with a prepared target user, because the
 * later steps depend on the user stored in the tab.
 */
import type { Page } from '@playwright/test';
import { expect, test } from '../../fixture';
import { button, radio, storedInTab } from '../../pages/controls';
import { pressInStep, selectUser, withTargetUser } from '../../pages/lifecycle';

/**
 * Picks a reason in the selection that the button opens. The button then carries the reason as its
 * name, and waiting for that ensures that the choice has arrived before the caller continues.
 */
async function chooseReason(page: Page, reason: string) {
  await button(page, 'Select Action').click();
  await radio(page, reason).click();
  await expect(button(page, reason)).toBeVisible();
}

test.use({ timezoneId: 'Europe/Oslo' });

test('an administrator disables one account, and it is shown as disabled', async ({
  page,
  signIn,
  sentRequests,
  answerDialog,
  request,
}) => {
  // Sent outside the page and before signing in, so that the setting already applies when the app
  // starts.
  await request.post('/__standin/tickets', { data: { on: false } });
  await signIn('nora.park');
  await page.goto('/lcm/disable/userselection');
  await selectUser(page, 'Victor Young');
  // "No" leads to acting directly, without an approval. "Yes" would lead to a request with a
  // schedule and a justification.
  await pressInStep(page, 'adminaction', 'No');
  // Continues without a reason, which must be refused with a message.
  await pressInStep(page, 'user-action', 'Continue');
  await expect(page.getByText('Please select disable reason and action')).toBeVisible();
  await chooseReason(page, 'Layoff');
  await button(page, 'Continue').click();

  // All systems are selected at first, so disabling a single account requires clearing them.
  await expect(page.getByRole('checkbox', { checked: true })).toHaveCount(3);
  await button(page, 'Clear All').click();
  await button(page, 'Continue').click();
  await expect(page.getByText('Select a system.')).toBeVisible();
  await expect(page.getByText('accounts of HARBOR/victor.young')).toHaveCount(0);
  // Presses the cell instead of the checkbox, so the row itself has to react.
  await page.getByRole('cell', { name: 'VICTOR_YOUNG' }).click();
  const summary = '1 account of HARBOR/victor.young will be disabled right away, without approval.';
  await expect(page.getByRole('group', { name: summary })).toBeVisible();
  await button(page, 'Continue').click();
  await answerDialog('So long for now!');
  await expect(page).toHaveURL('/mainmenu');

  // Taking the remaining requests separately proves that there was exactly one, so the attempt
  // without a system sent nothing.
  const [only, ...others] = await sentRequests('/enabedstate');
  expect([only.path, others]).toEqual([expect.stringContaining('/users/victor.young/'), []]);
  expect(only.body).toEqual({
    enable: false,
    disableTypeEnum: 2,
    useAsyncOperation: false,
    scheduledOperation: false,
    scheduledOperationDateTime: '',
    connectorList: ['Oracle OID'],
  });

  // Loads the systems again for the same user. Only the account that was just disabled may be
  // marked, not the other two.
  await page.goto('/lcm/enable/userselection');
  await selectUser(page, 'Victor Young');
  await expect(page.locator('app-systems').getByLabel(/disabled/i)).toHaveCount(1);
});

test.describe('failures and interruptions', { tag: '@once' }, () => {
  test('deleting an account uses nothing of the previously selected user, even if the systems fail to load', async ({
    page,
    signIn,
    forceResponse,
    sentRequests,
    answerDialog,
  }) => {
    // Triples the timeout, because the test goes through the journey twice.
    test.slow();
    await signIn('nora.park');
    await page.goto('/lcm/delete/userselection');
    await selectUser(page, 'Tina Vale');
    // The first pass fills in as much as possible for Tina Vale: a schedule, another reason and a
    // justification. None of it may show up in the deletion of the second user.
    await pressInStep(page, 'adminaction', 'Yes');
    await chooseReason(page, 'Termination');
    await radio(page, 'Schedule').first().click();
    await button(page, 'Continue').click();
    await page.getByRole('textbox', { name: 'Justification' }).fill('Left');
    await button(page, 'Continue').click();
    // A scheduled disabling is refused here: deletion continues only with "Disable Now".
    await expect(page.getByText('you have to select disable account now')).toBeVisible();
    await radio(page, 'Disable Now').click();
    await button(page, 'Continue').click();
    await answerDialog('permenantly', 'Continue');
    await expect(page.getByRole('cell', { name: 'TINA_VALE' })).toBeVisible();

    await button(page, 'Back').click();
    await expect(button(page, 'Termination')).toBeVisible();
    // The menu clears the selected user. Otherwise, an entry that requires MFA would open for that
    // user.
    await button(page, 'Delete Account').click();
    await expect(page).toHaveURL('/lcm/delete/userselection');
    expect(await storedInTab(page, 'targetLcmUser')).toBeNull();

    await selectUser(page, 'Xena Abbot');
    await pressInStep(page, 'adminaction', 'No');
    await chooseReason(page, 'Layoff');
    // The forced response is set up after the systems of this step are displayed, so that it meets
    // the loading started by Continue and not an earlier one.
    await expect(page.locator('app-systems:visible')).toBeVisible();
    await forceResponse({ path: '/xena.abbot/connectors', body: { response: null } });
    await button(page, 'Continue').click();
    await answerDialog('permenantly', 'Continue');
    await expect(button(page, 'Try again')).toBeVisible();
    // After the failed loading, the systems of Tina Vale must not remain, since they could
    // otherwise be sent for Xena Abbot.
    await expect(page.getByRole('checkbox')).toHaveCount(0);
    await expect(button(page.locator('app-user-selection-for'), 'Continue')).toBeDisabled();
    await button(page, 'Try again').click();
    // Everything is selected after loading, so this press removes HARBOR. The request at the end
    // lists the other two systems.
    await page.getByRole('checkbox', { name: 'HARBOR' }).click();

    // A negative response code in the body counts as a refusal. The exact comparison below shows
    // that the message appears without its tags.
    await forceResponse({
      path: '/account',
      body: { responseCode: -1, message: '<b>In use.</b>' },
    });
    await button(page, 'Continue').click();
    await expect(page.getByRole('alert')).toHaveText('In use.');
    await forceResponse({ path: '/account', status: 500 });
    await button(page, 'Continue').click();
    await expect(page.getByRole('alert')).toContainText('Something went wrong.');
    await button(page, 'Continue').click();
    await answerDialog('Hasta la vista baby!');
    // The two failed attempts were recorded as well, so the last request is the one that
    // succeeded. Its reason is the one chosen for Xena Abbot, Layoff, and not Termination.
    expect((await sentRequests('/account')).at(-1)).toMatchObject({
      path: expect.stringContaining('xena.abbot'),
      body: { disableTypeEnum: 2, connectorList: ['Oracle OID', 'Google Apps'] },
    });
  });

  test("a system without a name is reported, because the server can't be told to change it", async ({
    forceResponse,
    page,
    signIn,
    sentRequests,
    answerDialog,
  }) => {
    // The second system has an ID but no name. The request identifies systems by name, so the ID
    // doesn't help.
    const systemConnectors = ['HARBOR', null].map((connectorName, at) => ({
      connectorId: at + 4,
      connectorName,
    }));
    await signIn('nora.park', withTargetUser('ursula.west', { isAdmin: true }));
    const path = '/ursula.west/connectors';
    await forceResponse({ path, body: { response: { systemConnectors } }, times: 0 });
    await page.goto('/lcm/enable/connectors');
    await button(page, 'Continue').click();
    await expect(page.getByRole('alert')).toContainText('has no name');
    // Clears the system without a name, which is the last one. The remaining selection can be
    // sent.
    await page.getByRole('checkbox').last().click();
    await button(page, 'Continue').click();
    await answerDialog('Back in action!');
    // A single body in the list shows that the press answered with the alert sent nothing.
    expect((await sentRequests('/enabedstate')).map(({ body }) => body)).toMatchObject([
      { connectorList: ['HARBOR'] },
    ]);
  });

  test('acting directly discards the date and the justification of a request', async ({
    page,
    signIn,
    sentRequests,
    answerDialog,
  }) => {
    // These values belong to a request with approval. If they survived the answer "No", the
    // accounts would be enabled at the old date instead of right away.
    const ofRequest = { mainSchDateTime: '2031-01-01T09:00:00Z', justification: 'Back' };
    await signIn('nora.park', withTargetUser('ursula.west', ofRequest));
    await page.goto('/lcm/enable/adminaction');
    await button(page, 'No').click();
    // Waits for the systems, so that the stored user is read after the answer has been processed.
    await expect(page.getByRole('checkbox')).toHaveCount(3);
    expect(await storedInTab(page, 'targetLcmUser')).toMatchObject({ justification: '' });
    await button(page, 'Continue').click();
    await answerDialog('Back in action!');
    const [{ body }] = await sentRequests('/enabedstate');
    expect(body).toMatchObject({ scheduledOperation: false, scheduledOperationDateTime: '' });
  });

  test("going back doesn't open the deletion of another user", async ({ page, signIn }) => {
    test.slow();
    // Covers starting the same operation again and switching to another one. Signing in on each
    // pass restores Tina Vale as the prepared user, with a reason already chosen.
    for (const entry of ['Delete Account', 'Enable Account']) {
      await signIn('nora.park', withTargetUser('tina.vale', { isAdmin: true, reasonId: 0 }));
      await page.goto('/lcm/delete/user-action');
      await button(page, 'Continue').click();
      await page.locator('ion-modal').getByRole('button', { name: 'Continue' }).click();
      await expect(page).toHaveURL('/lcm/delete/connectors');
      await button(page, entry).click();
      await selectUser(page, 'Xena Abbot');
      await pressInStep(page, 'adminaction', 'No');
      await expect(page).not.toHaveURL(/adminaction/);
      // The user may already be on the page where going back ends. Opening another page first
      // prevents the test from passing too early.
      await page.getByRole('button', { name: 'Edit profile' }).click();
      await expect(page).toHaveURL('/profile');
      // The number depends on how many history entries the steps above create. Adding a navigation
      // to the test or the app requires counting again.
      await page.evaluate(() => history.go(-4));
      await expect(page.getByRole('heading', { name: 'Delete Account' })).toBeVisible();
      // Arriving at the user selection means that neither the deletion of Tina Vale nor one of
      // Xena Abbot is offered.
      await expect(page).toHaveURL('/lcm/delete/userselection');
    }
  });

  test('a refusal is reported even if the user has gone back', async ({
    page,
    signIn,
    answerDialog,
  }) => {
    await signIn('nora.park', withTargetUser('tina.vale', { isAdmin: true, reasonId: 0 }));
    await page.goto('/lcm/disable/user-action');
    await button(page, 'Continue').click();
    await expect(page.getByRole('checkbox')).toHaveCount(3);
    // Holds the response back until the browser has returned to the previous step, recognized by
    // its reason button. The refusal thus arrives when the page that sent the request is no longer
    // displayed.
    await page.route(/enabedstate/, async (route) => {
      await page.goBack();
      await expect(button(page, 'Termination')).toBeVisible();
      await route.fulfill({ json: { responseCode: -1, message: 'In use.' } });
    });
    await button(page.locator('app-user-selection-for'), 'Continue').click();
    // The dialog names the account, because the user no longer sees the page to which the message
    // belongs.
    await answerDialog(/HARBOR\/tina.vale\s*In use./);
  });
});
