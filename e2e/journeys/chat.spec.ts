import { expect, test } from '../fixture';

test('the chat assistant answers', async ({ page, signIn }) => {
  await signIn('anna.reed');
  await page.goto('/mainmenu');
  await page.getByRole('button', { name: 'Chat Bramble' }).last().click();
  await expect(page.getByText('What can I do for you?').first()).toBeVisible({ timeout: 60_000 });
  await page.getByPlaceholder('Type your message').fill('How do I make a group?');
  await page.keyboard.press('Enter');
  await expect(page.getByText('Create Group', { exact: true }).last()).toBeVisible();
});
