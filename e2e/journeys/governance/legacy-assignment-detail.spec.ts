/*
 * Follows an auditor through the v2 details page of an assignment: its conflicts, earlier
 * decisions, attached letter and PDF report, then a new decision. The first test takes the path
 * that succeeds and ends by checking the request and the shortened list. The second sets a flag,
 * has two decisions refused, and returns to the list to see that the row and its flag are still
 * there.
 */
import { expect, test } from '../../fixture';

test('an auditor reads previous decisions on an assignment and decides it again', async ({
  page,
  request,
  sentRequests,
  signIn,
  answerDialog,
}) => {
  await signIn('rita.shaw');
  await page.goto('/ag/v2/assignments');
  await expect(page.getByRole('status', { name: '4 requests' })).toBeVisible();
  await page.getByRole('button', { name: /^Access Audit- Payroll Admin/ }).click();
  const detail = page.locator('app-ag-detail');
  await expect(detail.getByRole('heading', { name: 'SoD Conflicts:' })).toBeVisible();
  await expect(detail.getByText('Changes salaries and bank accounts.')).toBeVisible();
  await expect(page).toHaveTitle(/Assignment/);

  await detail.getByRole('button', { name: 'Attestation history' }).click();
  const history = page.locator('app-ag-detail-history');
  await expect(history.getByRole('heading', { name: 'Audit: Rita Shaw' })).toHaveCount(2);
  const letter = await history.getByRole('link', { name: 'letter.pdf' }).getAttribute('href');
  // Requests the link directly instead of opening it, so the test doesn't depend on how the
  // browser displays a PDF.
  expect((await request.get(letter!)).headers()['content-type']).toBe('application/pdf');
  await history.getByRole('button', { name: 'Generate report' }).click();
  // Waits for the download from before the click, because the event could otherwise be missed.
  const file = page.waitForEvent('download');
  await page.getByRole('button', { name: 'Download PDF' }).click();
  expect((await file).suggestedFilename()).toBe('campaign_history.pdf');
  await history.getByRole('button', { name: 'Back' }).click();

  await detail.getByRole('button', { name: 'More' }).click();
  await page.getByRole('button', { name: 'Reassign' }).click();
  const form = page.locator('app-confirm-action-modal');
  // Confirms without having chosen a user. The form must refuse and stay open, so that it can be
  // cancelled before the same form is opened for the approval.
  await form.getByRole('button', { name: 'Reassign', exact: true }).click();
  await answerDialog('Select a user to reassign to confirm this action.');
  await form.getByRole('button', { name: 'Cancel' }).click();

  await detail.getByRole('button', { name: 'Approve' }).click();
  await form.getByRole('textbox', { name: 'Comments' }).fill('Still runs the payroll');
  await form.getByRole('button', { name: 'Approve', exact: true }).click();
  await answerDialog('Your request was successfully executed.');
  // The spread objects merge into one flat body. They just group the expected properties by line.
  expect(await sentRequests('/651/requestdecision')).toMatchObject([
    {
      query: { ticketed: 'true', cc: 'true' },
      body: {
        ...{ requestId: 651, decision: 'approve', comment: 'Still runs the payroll' },
        ...{ isAuditorAssignment: true, approverDomain: 'HARBOR', approverName: 'rita.shaw' },
      },
    },
  ]);
  await expect(page.getByRole('status', { name: '3 requests' })).toBeVisible();
  // The count fell from 4 to 3, and this shows that the decided assignment is the one that went.
  await expect(page.getByText('Payroll Admin')).toHaveCount(0);
});

test(
  'a flag set on the details page appears in the list, and a refused decision keeps the assignment',
  { tag: '@once' },
  async ({ page, forceResponse, signIn, answerDialog }) => {
    await signIn('rita.shaw');
    await page.goto('/ag/v2/assignments');
    await page.getByRole('button', { name: /^Access Audit- Bank Login/ }).click();
    const detail = page.locator('app-ag-detail');
    await detail.getByRole('button', { name: 'More' }).click();
    await page.getByRole('button', { name: 'Flag' }).click();
    await expect(detail.getByRole('img', { name: 'Flagged' })).toBeVisible();

    // Runs twice. The first refusal comes with its own message, the second is a forced status 500
    // and must show the general text.
    const revoke = async () => {
      await detail.getByRole('button', { name: 'Revoke' }).click();
      const form = page.locator('app-confirm-action-modal');
      await form.getByRole('button', { name: 'Revoke', exact: true }).click();
    };
    await revoke();
    await answerDialog('Already decided.');
    await forceResponse({ path: '/654/requestdecision', status: 500 });
    await revoke();
    await answerDialog('Something went wrong. Please try again later.(13)');

    await page.getByRole('banner').getByRole('button', { name: 'Back' }).click();
    // Finding the row proves that neither refusal removed it, and its icon proves that the flag
    // reached the list without a reload.
    const row = page.locator('app-ag-list app-ag-list-item', { hasText: 'Bank Login' });
    await expect(row.getByRole('img', { name: 'Flagged' })).toBeVisible();
  },
);
