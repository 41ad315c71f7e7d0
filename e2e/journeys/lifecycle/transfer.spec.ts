/*
 * Transfers a user to another role, from a summary page opened with no role selected to the
 * request and the cleared selection.
 */
import { expect, test } from '../../fixture';
import { button, radio, storedInTab } from '../../pages/controls';
import { pressInStep, withTargetUser } from '../../pages/lifecycle';

test.use({ timezoneId: 'Europe/Oslo' });

test('a user is transferred to a role, starting from the summary page', async ({
  page,
  signIn,
  sentRequests,
  answerDialog,
}) => {
  await signIn('nora.park', withTargetUser('tina.vale', { isAdmin: true }));
  await page.goto('/lcm/transfer/summary-action');
  await pressInStep(page, 'user-role-list', 'Next');
  await answerDialog('Please, select a role to continue');
  // The role may only come into view after further scrolling, so scrolling and looking are
  // repeated together. The short timeout keeps a failed look from using up the time for the next
  // scroll.
  await expect(async () => {
    await page.getByRole('radio').last().scrollIntoViewIfNeeded();
    await expect(radio(page, 'Warehouse Lead')).toBeVisible({ timeout: 500 });
  }).toPass();
  await radio(page, 'Warehouse Lead').click();
  await button(page, 'Next').click();

  await button(page, /^Role Info/).click();
  await button(page, 'Show assigned Privileges').click();
  await expect(page.getByText('Warehouse Lead Desk')).toBeVisible();
  await page.locator('ion-modal').getByRole('button', { name: 'Back' }).click();
  await button(page, 'Export').click();
  // The wait starts before the click, since a download that begins earlier would be missed.
  const download = page.waitForEvent('download');
  await button(page, 'Download PDF').click();
  expect((await download).suggestedFilename()).toBe('transfer_user_summary.pdf');

  await button(page, 'Submit Request').click();
  await answerDialog('Submit request to transfer user?');
  await answerDialog('Success');
  expect(
    (await sentRequests('/transfer/domain/HARBOR/user/tina.vale')).map(({ body }) => body),
  ).toEqual([{ roleId: 2023, justification: '', enableDate: null, endDate: null, isAdmin: true }]);
  // The selected role must not outlive the request it was chosen for.
  expect(await storedInTab(page, 'transferUserSelectedRole')).toBeNull();
});
