/*
 * Types a question, waits for the assistant's greeting before sending it with Enter, and expects a
 * reply that offers "Create Group".
 */
import { expect, test } from '../fixture';

test('the chat assistant answers', async ({ page, signIn }) => {
  await signIn('anna.reed');
  await page.goto('/bramble/chat');
  await page.getByPlaceholder('Type your message').fill('How do I make a group?');
  await expect(page.getByText('What can I do for you?').first()).toBeVisible();
  await page.keyboard.press('Enter');
  await expect(page.getByText('Create Group', { exact: true }).last()).toBeVisible();
});
