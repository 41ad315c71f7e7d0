/*
 * Follows an assignment from the list or its address through reading, deciding and returning it.
 * An action in the footer opens a form that asks for comments, and its result appears in a dialog.
 * The tests cover different users, a refusal by the server, a decision still under way when the
 * user leaves, and a conflict check that fails. Where it matters, they also compare the bodies
 * that were sent.
 */
import type { Page } from '@playwright/test';
import { expect, test } from '../../fixture';

const record = (page: Page) => page.locator('app-assignment-detail .record');
/**
 * The footer and the form use the same labels, such as Approve, so buttons are looked up within
 * one or the other.
 */
const footer = (page: Page) => page.locator('app-assignment-detail ion-footer');
const form = (page: Page) => page.locator('app-assignment-decision-modal');

/**
 * Reaches an action behind the More button. The sheet is outside the footer's locator, so the
 * second search covers the whole page.
 */
async function choose(page: Page, action: string) {
  await footer(page).getByRole('button', { name: 'More' }).click();
  await page.getByRole('button', { name: action, exact: true }).click();
}

test("an auditor reads an assignment's details and returns it to the campaign owner", async ({
  page,
  signIn,
  sentRequests,
  answerDialog,
}) => {
  await signIn('rita.shaw');
  await page.goto('/ag/v3/assignments');
  await page.getByRole('button', { name: 'Access Audit' }).first().click();
  await expect(record(page)).toContainText('Last Decision:');
  // Opening the details sends the read mark without any visible sign, so the test polls for it.
  await expect.poll(() => sentRequests('FlagHistory')).toMatchObject([{ body: { read: true } }]);
  await page.getByRole('button', { name: 'Attestation history' }).click();
  const history = page.locator('app-attestation-history');
  await expect(history).toContainText('Left the team');
  await history.getByRole('button', { name: 'Back' }).click();

  await choose(page, 'Return to Campaign Owner');
  await expect(form(page)).toContainText('Owen Park');
  // This first attempt has no comment. The form must stay open and say so, and nothing may be sent
  // yet.
  await form(page).getByRole('button', { name: 'Reassign' }).click();
  await expect(form(page).getByText('Comments are required.')).toBeVisible();
  await form(page).getByRole('textbox', { name: 'Comments' }).fill('Not my team');
  const letter = { name: 'letter.txt', mimeType: 'text/plain', buffer: Buffer.from('Hello') };
  await form(page).locator('input[type=file]').setInputFiles(letter);
  await form(page).getByRole('button', { name: 'Reassign' }).click();
  await answerDialog('Your request was successfully executed.');
  await expect(page).toHaveURL('/ag/v3/assignments');
  // The file's content travels as Base64 text: `Hello` becomes `SGVsbG8=`.
  expect(await sentRequests('/Evidence')).toMatchObject([
    { body: { data: btoa('Hello'), contentType: 'text/plain' } },
  ]);
  // Exactly one decision may exist, so the attempt without a comment must not have reached the
  // server.
  expect(await sentRequests('/Decision')).toMatchObject([
    { body: { decisionType: 6, justification: 'Not my team', reassignToUserId: 'owen.park' } },
  ]);
});

test(
  "a refused decision reports the reason, and a campaign owner rejects a reviewer's decision",
  { tag: '@once' },
  async ({ page, signIn, answerDialog }) => {
    await signIn('paul.quinn');
    await page.goto('/ag/v3/assignments/805');
    await footer(page).getByRole('button', { name: 'Approve' }).click();
    await form(page).getByRole('textbox', { name: 'Comments' }).fill('Yes');
    await form(page).getByRole('button', { name: 'Approve' }).click();
    await answerDialog('This assignment is locked by another auditor.');
    // Even a refused decision takes the user back to the list.
    await expect(page).toHaveURL('/ag/v3/assignments');

    await page.goto('/ag/v3/assignments/806');
    // One button means that neither More nor the reviewer's choices are offered for this
    // assignment.
    await expect(footer(page).getByRole('button')).toHaveCount(1);
    await footer(page).getByRole('button', { name: 'Owner Reject' }).click();
    await form(page).getByRole('textbox', { name: 'Comments' }).fill('Look again');
    await form(page).getByRole('button', { name: 'Owner Reject' }).click();
    await answerDialog('Your request was successfully executed.');
  },
);

test(
  'an assignment leaves the list if the user goes back while its decision is being sent',
  { tag: '@once' },
  async ({ page, signIn, forceResponse, answerDialog }) => {
    await signIn('olga.park');
    await page.goto('/ag/v3/assignments');
    await page.getByRole('button', { name: 'Access Audit' }).first().click();
    await footer(page).getByRole('button', { name: 'Approve' }).click();
    await form(page).getByRole('textbox', { name: 'Comments' }).fill('Yes');
    // Set just before sending, the delay keeps the decision pending while the user goes back.
    await forceResponse({ path: '/Decision', delayMs: 3000 });
    await form(page).getByRole('button', { name: 'Approve' }).click();
    await expect(form(page)).toHaveCount(0);
    await page.goBack();
    const waiting = page.getByRole('status', { name: 'assignments' });
    // The count stays at 29 while the answer is pending and falls to 28 once it has arrived,
    // without a reload.
    await expect(waiting).toHaveText('29');
    await answerDialog('Your request was successfully executed.');
    await expect(waiting).toHaveText('28');
  },
);

test(
  'a failed conflict check doesn\'t look like "no conflicts"',
  { tag: '@once' },
  async ({ page, signIn, forceResponse }) => {
    await forceResponse({ path: 'sodconflicts/request/801', status: 500 });
    await signIn('olga.park');
    await page.goto('/ag/v3/assignments/801');
    await expect(record(page).getByRole('alert')).toContainText('Something went wrong.');
    // The failure stays within its own part: the rest of the record is still shown.
    await expect(record(page)).toContainText('Only until the end of the season.');
  },
);
