import { expect, test } from '../../fixture';

test("a user's card opens their manager, their groups and their access", async ({
  page,
  signIn,
}) => {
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
  await page.goBack();
  await expect(page.getByText('Sort Results')).toHaveCount(0);
  await page.getByRole('searchbox').fill('no such group');
  await expect(page.getByText('No results match your search.')).toBeVisible();
  await expect(page.getByText('Group Memberships: (4)')).toBeVisible();
  await close();

  await page.getByRole('button', { name: 'Access' }).click();
  await expect(page.getByText('Expiration: Never').first()).toBeVisible();
  await close();
  await close();
  await expect(page.getByRole('dialog')).toHaveCount(0);
});
