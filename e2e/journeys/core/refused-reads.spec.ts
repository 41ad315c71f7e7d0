/*
 * Checks what the pages say when the server refuses their requests, once with status 200 and once
 * with status 500. The refusal has the same JSON body both times, so the status decides whether
 * its message or the general error is expected. Routes stay in force across page loads, so a test
 * chooses the moment from which it refuses: before opening the requests, or after the page has
 * loaded what it needs.
 */
import type { Page } from '@playwright/test';
import { expect, test } from '../../fixture';
import { GENERAL_ERROR } from '../../pages/controls';

const answers = [
  { status: 200, text: 'Not today.' },
  { status: 500, text: GENERAL_ERROR },
];

/** Refuses all requests to these addresses of the main server. */
const refuse = (page: Page, addresses: RegExp, status: number) =>
  page.route(addresses, (request) =>
    request.fulfill({ status, json: { responseCode: -1, message: 'Not today.' } }),
  );

for (const { status, text } of answers) {
  test(
    `sections of a request say that they couldn't be loaded (status ${status})`,
    { tag: '@once' },
    async ({ page, signIn }) => {
      // Nine pages are loaded one after the other, which needs more than the usual time limit.
      test.slow();
      await signIn('nora.park');
      // Stores only the ID of the request, like a notification does.
      await page.addInitScript(() => {
        // On /approver/requests/1001 this gives 1001. The script runs before the page's own code
        // at each load, so the stored ID matches the address.
        const id = Number(location.pathname.split('/').pop());
        sessionStorage.setItem('approverDetail', JSON.stringify({ request: { id } }));
      });
      // The pattern needs "api/" right before these names, so the page address
      // /approver/requests/1001 itself still loads.
      await refuse(
        page,
        /api\/(bramble|requests|requesttypes|userprovisioningdata|profiledata|.*workflow-detail|.*connectors|directreports)/,
        status,
      );
      for (const [id, sections] of [
        [1001, ['Privilege:', 'Workflow:', 'Provision Systems:', 'Form Data:', 'SoD Conflicts:']],
        [1002, ['Workflow:', 'Role Privileges:', 'Provision Systems:', 'Form Data:']],
        [1003, ['Workflow:', 'Group Users:', 'Form Data:']],
        [1006, ['Target OU', 'Workflow:', 'Schedule Date:', 'Form Data:']],
        [1007, ['Updated profile fields:', 'Workflow:', 'Schedule Date:', 'Form Data:']],
        [1009, ['Workflows:', 'Workflow:', 'Schedule Date:', 'Form Data:']],
        [1010, ['Expiration', 'Workflow:', 'Schedule Date:', 'Form Data:']],
        [1013, ['Modified Group Data:', 'Workflow:', 'Form Data:']],
      ] as const) {
        await page.goto(`/approver/requests/${id}`);
        // The locator is evaluated anew on each page. A section passes if one block has both its
        // title and an error text.
        const failed = page.locator('.block', { hasText: /Not today|Something went wrong/ });
        for (const section of sections)
          await expect(failed.filter({ hasText: section }).first()).toBeVisible();
      }
      await page.goto('/approver/requests/1008');
      await page.getByRole('button', { name: 'User Direct Reports' }).click();
      await expect(page.locator('app-approver-direct-reports-data')).toContainText(text);
    },
  );

  test(
    `a user's page says what couldn't be loaded (status ${status})`,
    { tag: '@once' },
    async ({ page, signIn, answerDialog }) => {
      await signIn('nora.park', { stored: { approverDetail: { request: { id: 1004 } } } });
      await page.goto('/approver/requests/1004');
      // The refusal below covers the request's own data too, so the page must have loaded it
      // first.
      await page.getByRole('button', { name: /Risk/ }).waitFor();
      await refuse(page, /riskProfile|api\/(v2\/)?requests\/|profiledata/, status);

      await page.getByRole('button', { name: /Risk/ }).click();
      await expect(page.locator('app-risk-mgmt')).toContainText(/Not today|not available/);
      await page.getByRole('button', { name: 'Close' }).last().click();

      await page.getByRole('main').getByRole('button', { name: 'Tina Vale' }).click();
      await answerDialog(text);
      for (const [name, shown] of [
        ['Manager', 'app-users'],
        ['Contact Info', 'app-users'],
        ['Membership', 'app-user-memberships'],
        ['Access', 'app-user-accesses'],
      ]) {
        // Not in the middle, where the previous message had its button.
        await page.getByRole('button', { name }).click({ position: { x: 20, y: 20 } });
        await answerDialog(text);
        await expect(page.locator(shown)).toContainText(text);
        if (shown !== 'app-users') await page.getByRole('button', { name: 'Close' }).last().click();
      }

      // This load starts the app anew with the refusal still in force. The pattern has
      // "profiledata" without hyphens, so it doesn't catch this address.
      await page.goto('/profile/view-profile-data');
      await answerDialog(text);
      await expect(page).toHaveURL('/profile');
    },
  );
}
