/*
 * Checks what the profile pages send, download and hand over to another page. The first test
 * compares the digests in the logged requests with ones computed here, and the second follows the
 * export and the Edit button, whose target page finds the user in local storage.
 */
import { createHash } from 'node:crypto';
import { expect, test } from '../fixture';

/**
 * Strings are hashed as UTF-8, so the ü in 'Zürich' also tests that the page encodes text the same
 * way before it digests it.
 */
const digest = (text: string) => createHash('sha512').update(text).digest('hex');

test('a new answer counts from the next proof on, and the others stay', async ({
  page,
  request,
  signIn,
}) => {
  await signIn('ben.cole');
  await page.goto('/profile/security-questions');
  const answer = page.getByLabel('Answer 2', { exact: true });
  const save = page.getByRole('button', { name: 'Save' });
  await answer.fill('Zürich');

  // A refusal keeps what was typed, and doesn't digest it twice.
  const path = '/api/user/questionsandanswers';
  // Has to be set before the click, as it decides the answer to the first save. The second save
  // then succeeds with nothing typed again.
  await request.post('/__standin/next', { data: { method: 'POST', path, body: -9 } });
  await save.click();
  await expect(page.getByText('There was a problem on trying to update')).toBeVisible();
  await page.getByRole('button', { name: 'OK' }).click();
  await save.click();
  await expect(page.getByText('You have successfuly created a request')).toBeVisible();
  await page.getByRole('button', { name: 'OK' }).click();
  await expect(page).toHaveURL('/profile');

  const log = (await (await request.get('/__standin/requests')).json()) as {
    method: string;
    path: string;
    body: { answerHash: string }[];
  }[];
  const saved = log.filter((entry) => entry.method === 'POST' && entry.path.endsWith(path));
  const digests = saved.map(({ body }) => body.map(({ answerHash }) => answerHash));
  const expected = ['blue', 'Zürich', 'rex'].map(digest);
  // The refused request is logged too, so two equal lists are expected. A digest of a digest would
  // make the second one differ.
  expect(digests).toEqual([expected, expected]);
});

test('the profile goes into a workbook, and is edited elsewhere', async ({ page, signIn }) => {
  await signIn('nora.park');
  await page.goto('/profile');
  await page.getByText('Personal Info').click();
  await expect(page.getByLabel('Email Address')).toHaveValue('nora.park@harborline.test');
  // A count of zero also holds on a page that is still loading, so the e-mail address is awaited
  // first.
  await expect(page.getByLabel('Badge Number')).toHaveCount(0);

  await page.getByRole('button', { name: 'Export' }).click();
  // The wait begins before the click, or a fast download could be missed.
  const download = page.waitForEvent('download');
  await page.getByRole('button', { name: 'Reports (Excel)' }).click();
  expect((await download).suggestedFilename()).toBe('profiledata.xlsx');

  await page.getByRole('button', { name: 'Edit', exact: true }).click();
  await expect(page).toHaveURL(/\/lcm\/update-profile/);
  // Without the key, the empty object fails the comparison below with a readable difference.
  const target = await page.evaluate(() => localStorage.getItem('targetLcmUser') ?? '{}');
  expect(JSON.parse(target)).toMatchObject({
    isAdmin: true,
    domain: 'HARBOR',
    userId: 'nora.park',
  });
});
