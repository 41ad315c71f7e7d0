/*
 * Checks that what a user enters in the steps of a lifecycle action survives leaving the page, and
 * that it ends with the action or with the choice of another user. Tests go from selecting a user
 * through the steps to the dialogs, then compare the request body or the page with what was
 * entered. openPageForUser starts a draft, openCalendar fills in its dates, and waysToLeave
 * supplies the interruptions. Dates depend on the Oslo time zone and, in three tests, on a fixed
 * browser clock.
 */
import type { Page } from '@playwright/test';
import { expect, test } from '../../fixture';
import { button, pressContinue, radio } from '../../pages/controls';

const systems = (page: Page) => page.getByRole('checkbox', { checked: true });

/**
 * Selects a user, chooses to act directly instead of sending a request, and waits for the next
 * page.
 */
async function openPageForUser(page: Page, entry: string, name: string, next: string) {
  await page.goto(`/lcm/${entry}/userselection`);
  await page.getByRole('textbox', { name: /user/i }).fill(name);
  await page.getByRole('button', { name }).click();
  await expect(page).toHaveURL(`/lcm/${entry}/adminaction`);
  await button(page, 'No').click();
  await expect(page).toHaveURL(`/lcm/${entry}/${next}`);
}

/** Sets the date in the calendar of a field. Without a date, opens the calendar and cancels it. */
async function openCalendar(page: Page, field: string, date?: string) {
  await page.getByRole('button', { name: field }).click();
  if (date) {
    // The value is assigned to the web component itself, so nobody has to scroll to the date in
    // the calendar. It still has to be confirmed with OK below.
    await page
      .locator('ion-datetime')
      .evaluate((calendar: HTMLIonDatetimeElement, date) => (calendar.value = date), date);
  }
  const leave = date ? 'OK' : 'Cancel';
  await page.locator('ion-modal').getByRole('button', { name: leave }).click();
  // The modal stays in the page while it closes. Without this wait, the next click could hit it,
  // or a second calendar could make the ion-modal locator ambiguous.
  await expect(page.locator('ion-modal')).toHaveCount(0);
}

/** All ways to leave a page and return to it. */
const waysToLeave: Record<string, (page: Page) => Promise<unknown>> = {
  'going back and forward again': async (page) => {
    const address = page.url();
    await button(page, 'Back').click();
    // Navigation in the page is asynchronous, so goForward must not start before the address has
    // changed. Otherwise there might be no later entry in the history to go to.
    await expect(page).not.toHaveURL(address);
    await page.goForward();
  },
  'the Home button': async (page) => {
    await button(page, 'Home').click();
    await expect(page).toHaveURL('/mainmenu');
    await page.goBack();
  },
  'a reload': (page) => page.reload(),
};

// Oslo is one hour ahead of UTC in winter and two in summer, so the same 10:00 AM is expected as
// +01:00 in February and +02:00 in June or August.
test.use({ timezoneId: 'Europe/Oslo' });

test('an account is deleted on the selected day in the selected systems, even after leaving the page', async ({
  page,
  signIn,
  sentRequests,
  answerDialog,
}) => {
  test.slow();
  await page.clock.setFixedTime('2027-06-01T08:00:00Z');
  await signIn('nora.park');
  await openPageForUser(page, 'delete', 'Tina Vale', 'user-action');
  await button(page, 'Select Action').click();
  await radio(page, 'Termination').click();
  await openCalendar(page, 'Schedule', '2028-02-15T10:00:00');
  await pressContinue(page);
  await answerDialog('delete on Feb 15, 2028, 10:00 AM', 'Continue');
  await expect(systems(page)).toHaveCount(3);
  await button(page, 'Clear All').click();
  // Three systems are selected by default, so a selection of exactly one shows that the user's
  // choice came back and not the default.
  await page.getByRole('checkbox', { name: 'Oracle OID' }).click();

  for (const [way, leaveAndReturn] of Object.entries(waysToLeave)) {
    await test.step(way, async () => {
      await leaveAndReturn(page);
      await expect(page).toHaveURL('/lcm/delete/connectors');
      await expect(systems(page)).toHaveCount(1);
    });
  }
  await page.goBack();
  await expect(button(page, 'Termination')).toBeVisible();
  await expect(button(page, /Feb 15, 2028, 10:00 AM/)).toBeVisible();
  await expect(radio(page, 'Delete Now')).not.toBeChecked();
  await pressContinue(page);
  await answerDialog(/Feb 15, 2028/, 'Continue');
  await expect(systems(page)).toHaveCount(1);
  await pressContinue(page);
  await answerDialog('Hasta la vista baby!');
  // An array in toMatchObject must also have the same length, so this proves that exactly one
  // deletion was sent in spite of two passes through the confirmation.
  expect((await sentRequests('/account')).map(({ body }) => body)).toMatchObject([
    {
      scheduleDelete: true,
      deleteDateTime: '2028-02-15T10:00:00+01:00',
      connectorList: ['Oracle OID'],
    },
  ]);

  // Selecting a user starts a new draft. Its key contains the time, so the clock must move on.
  await page.clock.setFixedTime('2027-06-01T08:05:00Z');
  // After an action was completed, or for a newly selected user, the page proposes its defaults.
  await openPageForUser(page, 'delete', 'Tina Vale', 'user-action');
  await expect(button(page, 'Select Action')).toBeVisible();
  await expect(radio(page, 'Delete Now')).toBeChecked();
});

test('the displayed expiration is sent, and a date in the past is refused', async ({
  page,
  signIn,
  sentRequests,
  answerDialog,
}) => {
  test.slow();
  await page.clock.setFixedTime('2027-06-01T08:00:00Z');
  await signIn('nora.park');
  await openPageForUser(page, 'account-expiration', 'Tina Vale', 'connectors');
  await pressContinue(page);

  await radio(page, 'Never expire').click();
  // Opening the calendar must switch nothing by itself: after Cancel the earlier choice is still
  // selected.
  await openCalendar(page, 'Date and time');
  await expect(radio(page, 'Never expire')).toBeChecked();
  await openCalendar(page, 'Date and time', '2027-08-01T10:00:00');
  await radio(page, 'Expire now').click();
  await radio(page, 'Date and time of expiration').click();
  await page.reload();
  await expect(page.getByText('Aug 1, 2027, 10:00 AM')).toBeVisible();

  // 09:00 UTC is 11:00 in Oslo, one hour after the chosen 10:00. The date was valid when it was
  // picked but is now in the past, so it has to be checked again on Continue.
  await page.clock.setFixedTime('2027-08-01T09:00:00Z');
  await pressContinue(page);
  await answerDialog('You can only select a future date and time.');
  await page.clock.setFixedTime('2027-06-01T09:00:00Z');
  await pressContinue(page);
  await answerDialog('Account expiration changed');
  expect((await sentRequests('/user/tina.vale', 'POST')).map(({ body }) => body)).toMatchObject([
    { expires: true, expirationDate: '2027-08-01T10:00:00+02:00', connectorsIds: [4, 1, 9] },
  ]);
});

test(
  'a requested expiration keeps its own date and the date of the request',
  { tag: '@once' },
  async ({ page, signIn, sentRequests, answerDialog }) => {
    await signIn('otto.quinn');
    await page.goto('/lcm/account-expiration/userselection');
    await page.getByRole('textbox', { name: /user/i }).fill('Tina Vale');
    await page.getByRole('button', { name: 'Tina Vale' }).click();
    await page.getByRole('textbox', { name: 'Justification' }).fill('Project ends');
    // Schedule is the date of the request and becomes updateTime. The expiration itself is picked
    // later under Date and time and becomes expirationDate, so two different dates would reveal a
    // mix-up.
    await openCalendar(page, 'Schedule', '2028-02-15T10:00:00');
    await pressContinue(page);
    await expect(systems(page)).toHaveCount(3);
    await pressContinue(page);
    await expect(page).toHaveURL('/lcm/account-expiration');
    await openCalendar(page, 'Date and time', '2028-06-01T10:00:00');

    await page.goBack();
    await expect(systems(page)).toHaveCount(3);
    await page.goBack();
    await expect(button(page, /Feb 15, 2028, 10:00 AM/)).toBeVisible();
    await pressContinue(page);
    await expect(systems(page)).toHaveCount(3);
    await pressContinue(page);
    await expect(page.getByText('Jun 1, 2028, 10:00 AM')).toBeVisible();
    await pressContinue(page);
    await answerDialog('Change account expiration request submitted');
    expect((await sentRequests('/user/tina.vale', 'POST'))[0].body).toMatchObject({
      updateTime: '2028-02-15T10:00:00+01:00',
      expirationDate: '2028-06-01T10:00:00+02:00',
    });
  },
);

test('a rehire keeps its end date and OU after a reload, but asks for the password again', async ({
  page,
  signIn,
  sentRequests,
  answerDialog,
}) => {
  test.slow();
  await page.clock.setFixedTime('2027-06-01T08:00:00Z');
  await signIn('nora.park');
  await openPageForUser(page, 'rehire', 'Ursula West', 'user-action');
  await radio(page, 'Schedule Account Expiration').click();
  await pressContinue(page);
  await expect(page.getByRole('alert')).toHaveText('You can only select a future date and time.');
  await openCalendar(page, 'Schedule', '2027-12-31T18:00:00');
  await pressContinue(page);

  const password = page.getByRole('textbox', { name: 'Create a new password' });
  await page.getByRole('checkbox', { name: 'Reset Password' }).click();
  await password.click();
  await page.keyboard.type('Lantern-77');
  await pressContinue(page);
  await radio(page, 'Prior OU harbor.test/R&D').click();
  await pressContinue(page);
  await expect(page).toHaveURL('/lcm/rehire/summary-action');

  // The password isn't restored after a reload, so the summary can't stay open and the user lands
  // on the password step, while the choice to create a new password remains.
  await page.reload();
  await expect(page).toHaveURL('/lcm/rehire/password-action');
  await expect(radio(page, 'Create a new password')).toBeChecked();
  await pressContinue(page);
  await answerDialog('Please insert a valid password.');
  // It differs from the first password in its last digit, so the request shows which of the two
  // was sent.
  await password.fill('Lantern-78');
  await pressContinue(page);
  await expect(radio(page, 'Prior OU harbor.test/R&D')).toBeChecked();
  await pressContinue(page);
  await expect(button(page, 'Rehire to OU harbor.test/R&D')).toBeVisible();
  await button(page, 'Submit Request').click();
  await answerDialog('Submit request to rehire?');
  await answerDialog('Success');
  // 18:00 in Oslo in December is 17:00 UTC. Unlike the other dates here, endDate is sent in UTC
  // instead of with an offset.
  expect((await sentRequests('/user/ursula.west', 'POST')).map(({ body }) => body)).toMatchObject([
    {
      endDate: '2027-12-31T17:00:00.000Z',
      passwordAction: { newPasswordTxt: 'Lantern-78' },
      ouAction: { ouCanonical: 'harbor.test/R&D' },
    },
  ]);
});

test("the role selected for one user isn't selected for the next one", async ({
  page,
  signIn,
  answerDialog,
}) => {
  await signIn('nora.park');
  await openPageForUser(page, 'transfer', 'Tina Vale', 'user-action');
  await pressContinue(page);
  await radio(page, 'Crane Operator').click();
  await button(page, 'Next').click();
  await expect(page).toHaveURL('/lcm/transfer/summary-action');

  await openPageForUser(page, 'transfer', 'Hugo Ivy', 'user-action');
  await pressContinue(page);
  await expect(radio(page, 'Crane Operator')).not.toBeChecked();
  // An unticked button could still hide a remembered role, so Next must be refused as well.
  await button(page, 'Next').click();
  await answerDialog('Please, select a role to continue');
});
