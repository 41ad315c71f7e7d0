import type { Page } from '@playwright/test';
import { expect, test } from '../../fixture';

const FAILED = 'Something went wrong. Please try again later.';
const LATER = '2031-05-01T08:00:00+00:00';

const target = (more: object = {}) => ({
  stored: {
    targetLcmUser: {
      domain: 'HARBOR',
      userId: 'tina.vale',
      isAdmin: true,
      connectors: [4, 1],
      ...more,
    },
  },
});
const byRequest = target({ isAdmin: false, justification: 'New post', mainSchDateTime: LATER });
const button = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true });

test('a user requests the removal of access', async ({
  page,
  signIn,
  forceResponse,
  sentRequests,
  answerDialog,
}) => {
  await signIn('otto.quinn', byRequest);
  await page.goto('/lcm/remove-access');
  await button(page, 'Remove').click();
  await answerDialog('Choose a privilege.');
  await page.getByText('Submit date: Never').click();
  await page.getByRole('checkbox', { name: 'VPN Access' }).check();
  await page.reload();
  await expect(page.getByRole('checkbox', { name: 'VPN Access' })).toBeChecked();
  await forceResponse({ path: '/lcm/removeaccess', status: 500 });
  await button(page, 'Remove').click();
  await answerDialog(FAILED);
  await button(page, 'Remove').click();
  await answerDialog('Success');
  await expect(page).toHaveURL('/mainmenu');
  expect((await sentRequests('/lcm/removeaccess'))[1].body).toEqual({
    privilegeItems: [
      { privilegeID: 901, requestID: 2_100_901, selfRevoke: true },
      { privilegeID: 911, requestID: 2_100_911, selfRevoke: true },
    ],
    ...{ justification: 'New post', updateDateTime: LATER, isAdmin: false },
    ...{ targetDomain: 'HARBOR', targetUserId: 'tina.vale' },
  });
});
