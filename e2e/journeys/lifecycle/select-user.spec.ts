/*
 * Checks when a user may be selected for a lifecycle action and which page follows. One test feeds
 * failing, refusing and slow answers into the selection. The other, run for two menu entries,
 * tries to reach the last step while earlier steps are missing. The selected user is kept in the
 * tab under targetLcmUser, which the tests read or fill beforehand.
 */
import { expect, test } from '../../fixture';
import { button, storedInTab } from '../../pages/controls';
import { pressInStep, selectUser, withTargetUser } from '../../pages/lifecycle';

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
    await selectUser(page, 'Walt Zane');
    await answerDialog('Could not find account Information for walt zane');
    await selectUser(page, 'Victor Young');
    await answerDialog("Can't Transfer a User Who Has No Existing Role-Assigned Privileges");
    await forceResponse({ path: '/user-has-privileges-assigned', status: 500 });
    await selectUser(page, 'Tina Vale');
    await answerDialog('Something went wrong. Please try again later.');
    // After three failed attempts nothing may be stored, or later pages would act on a user whose
    // permissions are unknown.
    expect(await storedInTab(page, 'targetLcmUser')).toBeNull();

    const refusal = { responseCode: 5, message: 'No.', response: null };
    // The same refusal doesn't stop a transfer but ends in an error for direct reports below, so
    // this answer matters only to some actions.
    await forceResponse({ path: '/lcm-operation-constraints', body: refusal });
    await selectUser(page, 'Tina Vale');
    await expect(page).toHaveURL('/lcm/transfer/adminaction');

    await page.goto('/lcm/direct-reports/userselection');
    await forceResponse({ path: '/lcm-operation-constraints', body: refusal });
    await selectUser(page, 'Tina Vale');
    await answerDialog('Something went wrong. Please try again later.');
    await selectUser(page, 'Xena Abbot');
    await answerDialog('You do not have permissions to Update Direct Reports.');
    await expect(page).toHaveURL('/mainmenu');

    // The authorization request is held until letThrough is called. The other answer about rights
    // arrives first, so a page that didn't wait for both could store the user without isAdmin.
    const { promise: isLetThrough, resolve: letThrough } = Promise.withResolvers<void>();
    await page.route(/authorization/i, (route) => isLetThrough.then(() => route.continue()));
    await page.goto('/lcm/update-profile/userselection');
    const rights = page.waitForResponse(/api\/users\/(lcm-)?operation/);
    await selectUser(page, 'Xena Abbot');
    await rights;
    letThrough();
    await expect(page).toHaveURL('/lcm/update-profile');
    expect(await storedInTab(page, 'targetLcmUser')).toMatchObject({ isAdmin: true });
  });

  for (const [entry, lastPage, missing] of [
    ['Change Account Expiration', 'account-expiration', 'account-expiration/connectors'],
    ['Rehire', 'rehire/summary-action', 'rehire/user-action'],
  ]) {
    test(`the last page of "${entry}" opens only after its previous steps are completed for this user`, async ({
      page,
      signIn,
    }) => {
      // The tab starts with Ursula West already selected, so the steps must be judged for Victor
      // Young and not for the earlier user.
      await signIn('nora.park', withTargetUser('ursula.west', { isAdmin: true }));
      await page.goto(`/lcm/${lastPage}`);
      await button(page, entry).click();
      await selectUser(page, 'Victor Young');
      await pressInStep(page, 'adminaction', 'No');
      await expect(page).toHaveURL(`/lcm/${missing}`);
      // A typed address would open the page for selecting a user. A reload keeps the selected user.
      await page.evaluate(
        (address) => history.replaceState(history.state, '', address),
        `/lcm/${lastPage}`,
      );
      await page.reload();
      await expect(page.getByRole('heading', { name: entry })).toBeVisible();
      await expect(page).toHaveURL(`/lcm/${missing}`);
    });
  }
});
