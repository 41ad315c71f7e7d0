/*
 * Checks the chat in normal use, during a short loss of the network, and after refused requests.
 * Each test waits for the assistant's greeting, which shows that a conversation has started. The
 * last test is created once per refused request, and covers both starting a conversation and
 * fetching its messages.
 */
import { expect, test } from '../../fixture';

test('the chat assistant answers a question', async ({ page, signIn }) => {
  await signIn('anna.reed');
  await page.goto('/mainmenu');
  await page.locator('app-main-menu').getByText('Chat Bramble').click();
  await page.getByPlaceholder('Type your message').fill('How do I make a group?');
  await expect(page.getByText('What can I do for you?').first()).toBeVisible();
  await page.keyboard.press('Enter');
  await expect(page.getByText('Create Group', { exact: true }).last()).toBeVisible();

  // Otherwise, the widget would stay in memory after each visit.
  const chat = await page.locator('#webchat').elementHandle();
  await page.getByRole('button', { name: 'Home' }).click();
  // The handle still refers to the element after the page has closed, when a locator would find
  // nothing. Without children, it no longer holds the widget.
  await expect.poll(() => chat.evaluate((element) => element.childElementCount)).toBe(0);
});

test(
  'a short network failure keeps the conversation and the typed message',
  {
    tag: '@once',
  },
  async ({ page, signIn }) => {
    await signIn('anna.reed');
    await page.goto('/bramble/chat');
    await expect(page.getByText('What can I do for you?').first()).toBeVisible();
    const field = page.getByPlaceholder('Type your message');
    await field.fill('How do I make a group?');
    // Listening starts before the network goes off, or the event could be missed.
    const isLost = page.waitForEvent('requestfailed');
    await page.context().setOffline(true);
    await isLost;
    await page.context().setOffline(false);
    // The text isn't entered again, so an answer proves that the field kept it.
    await field.press('Enter');
    await expect(page.getByText('Create Group', { exact: true }).last()).toBeVisible();
  },
);

for (const refusal of [
  { method: 'POST', path: '/directline/conversations', status: 403 },
  { method: 'POST', path: '/directline/conversations', status: 500 },
  { method: 'GET', path: '/activities', status: 403 },
  { method: 'GET', path: '/activities', status: 404 },
  { method: 'GET', path: '/activities', status: 500 },
]) {
  test(`the chat can be retried after ${refusal.path} fails with ${refusal.status}`, async ({
    page,
    forceResponse,
    signIn,
  }) => {
    // Collects errors from two sources. Both listeners must be in place before the page loads,
    // because the refused request is made early.
    const uncaught: string[] = [];
    page.on('pageerror', ({ message }) => uncaught.push(message));
    // Angular logs uncaught errors in this form.
    page.on('console', (line) => line.text().startsWith('ERROR') && uncaught.push(line.text()));
    await signIn('anna.reed');
    // Must be set before the page opens, so that the first attempt fails and "Try again" has
    // something to repair.
    await forceResponse(refusal);
    await page.goto('/bramble/chat');
    await page.getByRole('button', { name: 'Try again' }).click();
    await expect(page.getByText('What can I do for you?').first()).toBeVisible();
    await expect(page.getByRole('button', { name: 'Try again' })).toBeHidden();
    // Checked last, so that it covers the failure as well as the retry.
    expect(uncaught).toEqual([]);
  });
}
