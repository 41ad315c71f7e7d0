/*
 * Drives the OU move from the delay fields through the destination search to the POST, and
 * compares what the user sees with what was sent. The first two tests fix the clock and start from
 * a stored target user, so that the scheduled time can be stated exactly. The last one starts at
 * user selection and leaves the page while the answer is pending. Forced answers are registered
 * before the step that requests them.
 */
import { expect, test } from '../../fixture';
import { button, storedInTab } from '../../pages/controls';
import {
  delayField,
  pressInStep,
  selectUser,
  waitForPage,
  withTargetUser,
} from '../../pages/lifecycle';

test.use({ timezoneId: 'Europe/Oslo' });

test('a move to another OU is scheduled across a clock change', async ({
  page,
  signIn,
  forceResponse,
  sentRequests,
  answerDialog,
}) => {
  // It is 12:00 in Oslo, on the day before the clocks go forward. One day and five minutes later
  // is 12:05 at +02:00, while 24 elapsed hours and five minutes would give 13:05.
  await page.clock.setFixedTime('2027-03-27T11:00:00Z');
  await signIn('otto.quinn', withTargetUser('tina.vale', { justification: 'New desk' }));
  await page.goto('/lcm/move-ou/user-action');
  await delayField(page, 'Hours').fill('24');
  await expect(delayField(page, 'Days')).toHaveValue('1');
  await expect(delayField(page, 'Hours')).toHaveValue('0');
  await delayField(page, 'Minutes').fill('5');
  await button(page, 'Continue').click();

  const field = page.getByRole('textbox', { name: 'Destination OU' });
  await waitForPage(page, 'app-move-ou');
  await field.fill('Night Shift');
  // Shortening the text and typing on must leave just what was typed, without the earlier ending
  // coming back.
  await field.fill('Night ');
  await field.pressSequentially('Watch');
  await expect(field).toHaveValue('Night Watch');
  await forceResponse({ path: '/search/fin', status: 500 });
  await field.fill('fin');
  await button(page, 'Try again').click();
  await expect(button(page, 'harbor.test/Finance')).toBeVisible();
  await button(page, 'Continue').click();
  // Typed in another letter case and not picked from the list, yet the request must carry the
  // listed spelling, OU=Finance.
  await field.fill('HARBOR.test/finance');
  const path = '/ou/domain/HARBOR/user/tina.vale';
  await forceResponse({
    method: 'POST',
    path,
    body: { responseCode: -3, message: 'It is protected.' },
  });
  await button(page, 'Continue').click();
  await answerDialog('It is protected.');
  // The full name of an OU is typed before the OU is listed.
  await field.fill('harbor.test/sales');
  await expect(page.locator('ion-item[aria-current]')).toHaveText('harbor.test/Sales');
  await button(page, 'Continue').click();
  await answerDialog('Success');

  const move = {
    newOU: 'OU=Finance,DC=harbor,DC=test',
    justification: 'New desk',
    updateTime: '2027-03-28T12:05:00+02:00',
    isAdmin: false,
  };
  // The refused move is recorded too, so both bodies appear in order and differ in newOU alone.
  expect((await sentRequests(path, 'POST')).map(({ body }) => body)).toEqual([
    move,
    { ...move, newOU: 'OU=Sales,DC=harbor,DC=test' },
  ]);
});

test('a number corrected on a second visit is used, even if its field keeps the focus', async ({
  page,
  signIn,
}) => {
  await page.clock.setFixedTime('2027-06-01T08:00:00Z');
  await signIn('otto.quinn', withTargetUser('tina.vale', { justification: 'New desk' }));
  await page.goto('/lcm/move-ou/user-action');
  await delayField(page, 'Days').fill('3');
  await button(page, 'Continue').click();
  await waitForPage(page, 'app-move-ou');
  await page.goBack();
  await waitForPage(page, 'app-user-action');
  // The first visit stored three days. With 0 days and 90 minutes, 10:00 in Oslo becomes 11:30 on
  // the same day.
  await delayField(page, 'Days').fill('0');
  await delayField(page, 'Minutes').fill('90');
  // On some phones, tapping a button doesn't move the focus.
  const options = page.locator('app-user-action');
  await button(options, 'Continue').evaluate((element) => (element as HTMLElement).click());
  await expect(options).toBeHidden();
  // The fields normalize their numbers one second after the last keystroke.
  await page.waitForTimeout(1500);
  // Read after the delayed normalization is due, so a late write from the hidden page would show
  // up here.
  expect(await storedInTab(page, 'targetLcmUser')).toMatchObject({
    mainSchDateTime: '2027-06-01T11:30:00+02:00',
    passed: ['user-action'],
  });
});

test.describe('failures and interruptions', { tag: '@once' }, () => {
  test("a user who leaves the page sees the result, isn't brought back, and can't send the change again", async ({
    page,
    signIn,
    forceResponse,
    sentRequests,
    answerDialog,
  }) => {
    test.slow();
    await signIn('nora.park');
    await page.goto('/lcm/move-ou/userselection');
    await selectUser(page, 'Tina Vale');
    await pressInStep(page, 'adminaction', 'No');
    await waitForPage(page, 'app-move-ou');
    await page.getByRole('textbox', { name: 'Destination OU' }).fill('fin');
    await button(page, 'harbor.test/Finance').click();
    const path = '/ou/domain/HARBOR/user/tina.vale';
    // The two seconds keep the answer pending while the user leaves the page.
    await forceResponse({ method: 'POST', path, delayMs: 2000 });
    await button(page, 'Continue').click();
    await page.getByRole('button', { name: 'Edit profile' }).click();
    await answerDialog(/HARBOR\/tina.vale\s*Success/);
    await expect(page).toHaveURL('/profile');
    expect(await sentRequests(path, 'POST')).toHaveLength(1);
    // The OU page must be gone from the history, so that going back doesn't reach a form ready to
    // send.
    await page.goBack();
    await expect(page).toHaveURL('/lcm/move-ou/userselection');
  });
});
