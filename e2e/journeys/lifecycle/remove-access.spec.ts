/*
 * Walks a signed-in user through the removal of privileges, from an empty selection and a forced
 * server error to success, and then compares the body of the repeated request.
 */
import { expect, test } from '../../fixture';
import { GENERAL_ERROR, button } from '../../pages/controls';
import { LATER, withRequestForTina } from '../../pages/lifecycle';

test('a user requests the removal of access', async ({
  page,
  signIn,
  forceResponse,
  sentRequests,
  answerDialog,
}) => {
  await signIn('otto.quinn', withRequestForTina);
  await page.goto('/lcm/remove-access');
  await button(page, 'Remove').click();
  await answerDialog('Select a privilege.');
  await page.getByText('Submit date: Never').click();
  await page.getByRole('checkbox', { name: 'VPN Access' }).check();
  // The tick must survive a reload, so it can't live only in the memory of the page.
  await page.reload();
  await expect(page.getByRole('checkbox', { name: 'VPN Access' })).toBeChecked();
  await forceResponse({ path: '/lcm/removeaccess', status: 500 });
  await button(page, 'Remove').click();
  await answerDialog(GENERAL_ERROR);
  await button(page, 'Remove').click();
  await answerDialog('Success');
  await expect(page).toHaveURL('/mainmenu');
  // Index 1 is the attempt after the forced 500, so the body proves that a failed attempt loses
  // nothing.
  expect((await sentRequests('/lcm/removeaccess'))[1].body).toEqual({
    privilegeItems: [
      { privilegeID: 901, requestID: 2_100_901, selfRevoke: true },
      { privilegeID: 911, requestID: 2_100_911, selfRevoke: true },
    ],
    ...{ justification: 'New post', updateDateTime: LATER, isAdmin: false },
    ...{ targetDomain: 'HARBOR', targetUserId: 'tina.vale' },
  });
});
