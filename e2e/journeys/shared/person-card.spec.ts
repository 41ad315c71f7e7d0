/*
 * Checks the card that describes a user. The first test opens it with a double click and goes
 * through the dialogs it leads to, closing each before the next. The second holds back the
 * requests behind the card and compares its height before and after they are answered.
 */
import { expect, holdRequest, test } from '../../fixture';
import { withTina } from '../../pages/lifecycle';

test("a user's card opens their manager, their groups and their access", async ({
  page,
  signIn,
}) => {
  // Of several open dialogs, the last one in the document is closed.
  const close = () => page.getByRole('button', { name: 'Close' }).last().click();
  await signIn('anna.reed');
  await page.goto('/pm/change/connectors');
  await page.getByRole('main').getByRole('button', { name: 'Anna Reed' }).dblclick();

  await page.getByRole('button', { name: 'Manager' }).click();
  await expect(page.getByRole('link', { name: 'nora.park@harborline.test' })).toBeVisible();
  await close();

  await page.getByRole('button', { name: 'Membership' }).click();
  await expect(page.getByText('Group:')).toHaveCount(4);
  await page.getByRole('button', { name: 'Sort' }).click();
  await expect(page.getByText('Sort Results')).toBeVisible();
  // This may close only the sorting options, as the search below still needs the membership
  // dialog.
  await page.goBack();
  await expect(page.getByText('Sort Results')).toHaveCount(0);
  await page.getByRole('searchbox').fill('no such group');
  await expect(page.getByText('No results match your search.')).toBeVisible();
  // The total doesn't depend on the search, which matches no group here.
  await expect(page.getByText('Group Memberships: (4)')).toBeVisible();
  await close();

  await page.getByRole('button', { name: 'Access' }).click();
  await expect(page.getByText('Expiration: Never').first()).toBeVisible();
  await expect(page.locator('app-user-accesses')).toContainText('Anna Reed (HARBOR/anna.reed)');
  await close();
  // The first click closed the access dialog, this one closes the card. No dialog may remain, so
  // the double click must have opened only one card.
  await close();
  await expect(page.getByRole('dialog')).toHaveCount(0);
});

test("a form doesn't move when the user's card above it loads", async ({ page, signIn }) => {
  await signIn('nora.park', withTina());
  // The interception must be set up before the page loads. The promises are awaited afterwards,
  // when all three requests have been made and none is answered, so that the height is that of the
  // loading state.
  const held = [/\/user-data/, /\/riskProfile/, /\/connectors/].map((address) =>
    holdRequest(page, address),
  );
  await page.goto('/lcm/account-expiration');
  const requests = await Promise.all(held);
  const card = page.locator('app-user-summary');
  const heightWhileLoading = (await card.boundingBox())?.height;
  for (const request of requests) await request.continue();
  await expect(card.getByText('Tina Vale')).toBeVisible();
  await expect(card.getByRole('listitem')).toHaveCount(3);
  expect((await card.boundingBox())?.height).toBe(heightWhileLoading);
});
