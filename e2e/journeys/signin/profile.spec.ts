/*
 * Covers the security questions and the profile data of a signed-in user. The answers travel as
 * hashes, so the tests compute the expected ones with `digest` and compare them with the bodies
 * that the page posted. Because loading and saving share one address, the forced responses name
 * their method. The other tests force failures or an empty profile, and follow the export and the
 * way to the profile form.
 */
import { createHash } from 'node:crypto';
import type { Page } from '@playwright/test';
import { accessibilityViolations } from '../../accessibility';
import { expect, test } from '../../fixture';
import { button, exactField } from '../../pages/controls';

/**
 * Hashes the text exactly as typed, with its capitals and accents. A page that changed either
 * before hashing would fail the comparison.
 */
const digest = (text: string) => createHash('sha512').update(text).digest('hex');

const path = '/api/user/questionsandanswers';
type Entries = { answerHash: string }[];

/**
 * Needed after each opening of the questions, because the answers appear after the password is
 * confirmed.
 */
async function confirmPassword(page: Page) {
  await exactField(page, 'Password').fill('Harbor!2023');
  await button(page, 'Confirm').click();
}

test('saving a new security answer keeps the other answers', async ({
  page,
  signIn,
  forceResponse,
  sentRequests,
  answerDialog,
}) => {
  await signIn('ben.cole');
  await page.goto('/profile/security-questions');
  await confirmPassword(page);
  const answer = page.getByLabel('Answer 2', { exact: true });
  const save = page.getByRole('button', { name: 'Save' });
  // The letter outside ASCII also checks that the page hashes the UTF-8 bytes, as Node does by
  // default.
  await answer.fill('Zürich');
  expect(await accessibilityViolations(page)).toEqual([]);

  // After a refusal, the page keeps the typed answer, and doesn't hash it twice.
  await forceResponse({ method: 'POST', path, body: -9 });
  await save.click();
  await answerDialog('There was a problem on trying to update');
  await save.click();
  await answerDialog('You have successfuly created a request');
  await expect(page).toHaveURL('/profile');

  // Anyone could return to the page later, so it asks for the password again.
  await page.goBack();
  await expect(exactField(page, 'Password')).toHaveValue('');
  await expect(answer).toHaveCount(0);

  const saved = await sentRequests<Entries>(path, 'POST');
  const digests = saved.map(({ body }) => body.map(({ answerHash }) => answerHash));
  const expected = ['blue', 'Zürich', 'rex'].map(digest);
  // Both attempts must send the same three digests. A second hashing would put the digest of a
  // digest in the middle, and a lost answer would change the first or the last.
  expect(digests).toEqual([expected, expected]);
});

test('users without security questions have nothing to save', async ({ page, signIn }) => {
  await signIn('cora.diaz');
  await page.goto('/profile/security-questions');
  await confirmPassword(page);
  await expect(page.getByText('No security questions are set up for your account.')).toBeVisible();
  // Saving an empty list could overwrite something, so the button is missing and not just
  // disabled.
  await expect(button(page, 'Save')).toHaveCount(0);
});

test("the first edit replaces a saved answer, but moving the cursor doesn't", async ({
  page,
  signIn,
  forceResponse,
  sentRequests,
  answerDialog,
}) => {
  await signIn('ben.cole');
  // The saved answers are known by their hashes alone, so the page can't show their text. Indexes
  // start at 1, and the `null` in front of the list below puts each answer at the position of its
  // index.
  const onFile = ['a', 'b', 'c', 'd', 'e'].map((text, at) => ({
    questionIndex: at + 1,
    answerHash: digest(text),
  }));
  // The page loads the answers again before it saves them.
  await forceResponse({ method: 'GET', path, body: [null, ...onFile], times: 2 });
  await forceResponse({ method: 'POST', path, body: 0 });
  await page.goto('/profile/security-questions');
  await confirmPassword(page);
  const answer = (number: number) => page.getByLabel(`Answer ${number}`, { exact: true });

  // Five fields, five cases: 1 is pasted over, 2 is emptied by one Backspace, 3 is typed in two
  // parts, 4 is just visited, and 5 is changed without an event.
  await answer(1).click();
  // Simulates pasting, which presses no key.
  await page.keyboard.insertText('Bergen');
  await answer(2).click();
  await page.keyboard.press('Backspace');
  // Moving the cursor isn't an edit, so the "Re" that follows still replaces the saved answer as a
  // whole.
  await answer(3).press('ArrowLeft');
  await answer(3).pressSequentially('Re');
  await answer(4).press('ArrowLeft');
  // The field was left and entered again. It now holds typed text, so the "x" is added to it and
  // gives "Rex".
  await answer(3).press('End');
  await answer(3).press('x');
  await answer(5).click();
  // Simulates a browser extension, which inserts text without announcing it by an event.
  await page.evaluate("document.execCommand('insertText', false, 'Oslo')");
  await expect(answer(5)).toHaveValue('Oslo');
  // Eight characters stand for a saved answer, whatever its length. They must not be hashed as if
  // they were the answer.
  await expect(answer(4)).toHaveValue(/^.{8}$/);
  await answer(4).press('Enter');

  await answerDialog('You have successfuly created a request');
  const [{ body }] = await sentRequests<Entries>(path, 'POST');
  // The emptied answer is sent as an empty text and not as the hash of one, and the fourth keeps
  // the hash that was loaded.
  expect(body.map(({ answerHash }) => answerHash)).toEqual([
    digest('Bergen'),
    '',
    digest('Rex'),
    digest('d'),
    digest('Oslo'),
  ]);
});

for (const [status, text] of [
  [403, 'you do not have permissions to update profile'],
  [500, 'Something went wrong.'],
] as const) {
  test(`a profile that fails with ${status} shows: ${text}`, async ({
    page,
    signIn,
    forceResponse,
    answerDialog,
  }) => {
    await signIn('nora.park');
    // Forced before the page opens, because opening it loads the profile.
    await forceResponse({ path: '/api/profiledata', status });
    await page.goto('/profile/view-profile-data');
    await answerDialog(text);
    await expect(page).toHaveURL('/profile');
  });
}

test(
  'a profile without attributes is displayed without an error',
  { tag: '@once' },
  async ({ page, signIn, forceResponse }) => {
    await signIn('nora.park');
    await forceResponse({ path: '/api/profiledata', body: {} });
    await page.goto('/profile/view-profile-data');
    await expect(page.getByRole('region', { name: 'Profile data' })).toHaveText('Personal Info');
    // The address is checked as well, because a failed profile would send the user back to
    // "/profile".
    await expect(page).toHaveURL('/profile/view-profile-data');
  },
);

test('the profile can be exported to a workbook, and "Edit" opens the profile form', async ({
  page,
  signIn,
}) => {
  await signIn('nora.park');
  await page.goto('/profile');
  await page.getByText('Personal Info').click();
  await expect(page.getByRole('region', { name: 'Profile data' })).toContainText(
    'nora.park@harborline.test',
  );
  await expect(page.getByText('Badge Number')).toHaveCount(0);

  await page.getByRole('button', { name: 'Export' }).click();
  // Waits for the download before the click that causes it, so that a fast one isn't missed.
  const download = page.waitForEvent('download');
  await page.getByRole('button', { name: 'Reports (Excel)' }).click();
  expect((await download).suggestedFilename()).toBe('profiledata.xlsx');

  await page.getByRole('button', { name: 'Edit', exact: true }).click();
  await expect(page).toHaveURL(/\/lcm\/update-profile/);
  // The form learns from this entry whom to edit. Without an entry, the empty object makes the
  // comparison below fail and show which fields are absent.
  const target = await page.evaluate(() => sessionStorage.getItem('targetLcmUser') ?? '{}');
  expect(JSON.parse(target)).toMatchObject({
    isAdmin: true,
    domain: 'HARBOR',
    userId: 'nora.park',
  });
});
