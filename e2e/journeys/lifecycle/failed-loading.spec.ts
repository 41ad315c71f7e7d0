/*
 * Breaks the loading of four lifecycle pages in turn and checks that each shows the general error
 * with its action disabled, then recovers through Try again. The last page is then taken further,
 * to a failure in its review step.
 */
import { expect, test } from '../../fixture';
import { GENERAL_ERROR, button } from '../../pages/controls';
import { WORKFLOWS, withTina } from '../../pages/lifecycle';

test(
  'if data fails to load, the page reports it and nothing can be sent',
  { tag: '@once' },
  async ({ page, signIn, forceResponse }) => {
    await signIn('nora.park', withTina());
    // A row without a fourth element answers with null, so update-profile meets both an empty
    // object and null.
    for (const [address, path, action, body = 'null'] of [
      ['update-profile', '/profiledata', 'Save', '{}'],
      ['update-profile', '/profiledata', 'Save'],
      ['remove-access', '/assignedPrivileges', 'Remove'],
      ['workflow-participation', WORKFLOWS, 'Export'],
      ['direct-reports', '/directreports', 'Review'],
    ]) {
      await forceResponse({ path, body });
      await page.goto(`/lcm/${address}`);
      await expect(page.getByText(GENERAL_ERROR)).toBeVisible();
      await expect(button(page, action)).toBeDisabled();
      await button(page, 'Try again').click();
      await expect(button(page, action)).toBeEnabled();
    }

    // Still on direct-reports: without a change to the list, Review would have nothing to load.
    await button(page, 'Remove').click();
    await button(page, 'Walt Zane').click();
    await button(page, 'Remove').click();
    await forceResponse({ path: '/usersByGuid', status: 500 });
    await button(page, 'Review').click();
    await expect(page.getByText(GENERAL_ERROR)).toBeVisible();
    await expect(button(page, 'Confirm')).toBeDisabled();
  },
);
