/*
 * Edits a user's profile and checks both what is saved and what is forgotten. The first test goes
 * through refused attempts until a save succeeds and merges changes made elsewhere. The second
 * swaps the selected user in sessionStorage while pages stay alive, so that leftovers of the
 * previous user would show up.
 */
import { expect, test } from '../../fixture';
import { GENERAL_ERROR, button, exactField } from '../../pages/controls';
import { withTina } from '../../pages/lifecycle';

test("a profile is saved once it is complete, and keeps a colleague's changes", async ({
  page,
  signIn,
  forceResponse,
  sentRequests,
  answerDialog,
}) => {
  await signIn('nora.park', withTina());
  await page.goto('/lcm/update-profile');
  // A single space must count as an empty required field.
  await exactField(page, 'Last Name').fill(' ');
  await exactField(page, 'Email Address').fill('tina.marsh@harborline.test');
  await button(page, 'Save').click();
  await answerDialog('Please check if all required fields are filled in');
  await exactField(page, 'Last Name').fill('Marsh');
  await button(page, 'Save').click();
  await answerDialog("The email addresses don't match.");
  // The trailing space must not count as a difference between the addresses.
  await page.getByRole('textbox', { name: 'Confirm Email' }).fill('tina.marsh@harborline.test ');

  await button(page, 'Select an assistant').click();
  await button(page, 'Ada Abbott').click();
  await page.locator('ion-modal').getByRole('button', { name: 'Add', exact: true }).click();
  await button(page, 'Country: United States').click();
  await button(page, 'Norway').click();
  await forceResponse({
    path: '/users/tina.vale',
    body: { responseCode: -1, message: 'Read-only today.' },
  });
  // From here on, reading the profile returns values that changed after the page was opened. The
  // save has to take over badgeNumber, which the user didn't touch, but keep Marsh, which the user
  // typed, instead of x.
  await page.route('**/api/profiledata?*', async (route) => {
    const json = (await (await route.fetch()).json()) as Record<string, object>;
    await route.fulfill({
      json: { ...json, badgeNumber: { value: 'B-77' }, lastName: { value: 'x' } },
    });
  });
  await button(page, 'Save').click();
  await answerDialog('Read-only today.');
  await button(page, 'Save').click();
  await answerDialog('You have successfuly updated HARBOR/tina.vale profile!');
  await expect(page).toHaveURL('/mainmenu');

  const saves = await sentRequests('/profiledata/HARBOR/users/tina.vale', 'PATCH');
  // Of four presses of Save, the two with incomplete input send nothing, so index 1 is the attempt
  // after the refusal by the server.
  expect(saves).toHaveLength(2);
  expect(saves[1].body).toMatchObject({
    ...{ lastName: 'Marsh', email: 'tina.marsh@harborline.test', confirmEmail: '', picture: '' },
    badgeNumber: 'B-77',
    ...{ orgManagerUserId: 'anna.reed', orgAssistantUserId: 'ada.abbott', addCountry: 'NO' },
  });
});

test(
  "the next user's page contains nothing of the previous user",
  { tag: '@once' },
  async ({ page, signIn, forceResponse, sentRequests, answerDialog }) => {
    // Replaces the selected user directly in sessionStorage, without going through the page for
    // selecting one.
    const hand = (userId: string) =>
      page.evaluate(
        (next) => sessionStorage.setItem('targetLcmUser', JSON.stringify(next)),
        withTina({ userId }).stored.targetLcmUser,
      );
    // Returns to the page for another user. The page has stayed alive in the meantime.
    async function returnFor(userId: string) {
      await page
        .getByRole('button', { name: 'Move OU' })
        .or(page.getByRole('link', { name: 'Move OU' }))
        .click();
      await expect(page.getByRole('heading', { name: 'Move OU' })).toBeVisible();
      await hand(userId);
      await page.goBack();
    }
    await signIn('nora.park', withTina());
    await page.goto('/lcm/update-profile');
    await exactField(page, 'Last Name').fill('Marsh');
    await returnFor('xena.abbot');
    await expect(exactField(page, 'Last Name')).toHaveValue('Abbot');
    await button(page, 'Save').click();
    await answerDialog('HARBOR/xena.abbot');
    expect((await sentRequests('/users/xena.abbot', 'PATCH'))[0].body).toMatchObject({
      lastName: 'Abbot',
    });

    await hand('xena.abbot');
    await page.goto('/lcm/remove-access');
    await page.getByRole('checkbox', { name: 'Gate Card' }).check();
    // The failure must be in place before the return, which loads the privileges of the next user.
    // If the old checkboxes stayed beside the error, the privileges of the wrong user could be
    // ticked.
    await forceResponse({ path: '/assignedPrivileges', status: 500 });
    await returnFor('ursula.west');
    await expect(page.getByText(GENERAL_ERROR)).toBeVisible();
    await expect(page.getByRole('checkbox')).toHaveCount(0);
    await button(page, 'Try again').click();
    await expect(page.getByRole('checkbox', { name: 'Gate Card' })).not.toBeChecked();
  },
);
