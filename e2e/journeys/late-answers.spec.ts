import { works, type Work } from '../changes';
import { expect, test } from '../fixture';

for (const [name, work] of Object.entries<Work>(works)) {
  const { userId, stored, address, begin, slow, ...end } = work;
  test(
    `who goes elsewhere during ${name} is told of its end, and stays there`,
    { tag: '@once' },
    async ({ page, signIn, force, sent, told }) => {
      await signIn(userId, { stored });
      await page.goto(address);
      await force({ path: slow, delayMs: 2000 });
      await begin(page);
      await page.getByRole('button', { name: 'Edit profile' }).click();
      await expect(page).toHaveURL('/profile');
      if (end.told) await told(end.told, end.button);
      else await expect.poll(async () => (await sent(slow)).at(-1)?.status).toBe(200);
      // Long enough to be led away.
      await page.waitForTimeout(500);
      await expect(page).toHaveURL('/profile');
    },
  );
}
