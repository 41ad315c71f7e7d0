/*
 * Drives the group pages in a browser, from the searchable list through a group's own pages to the
 * lists that change several groups at once. The tests sign in, open an address, work through the
 * page with `tile` and `button`, and answer the dialogs in the order in which they appear. Many
 * then compare the request bodies collected by `sentRequests` with what the user entered.
 * Failures, delays and changes by colleagues are registered with `forceResponse`, and requests are
 * stopped with `holdRequest`, before the step that triggers them.
 */
import { readFile } from 'node:fs/promises';
import type { Page } from '@playwright/test';
import { expect, holdRequest, test } from '../../fixture';
import { GENERAL_ERROR, button } from '../../pages/controls';

/**
 * The name goes into the pattern unescaped, so callers must escape parentheses themselves, as in
 * `Night Shift \\(HARBOR\\)`. Because of the end of the pattern, "Night Shift" doesn't match a
 * tile called "Night Shift (HARBOR)".
 */
const tile = (page: Page, name: string) => button(page, new RegExp(`^${name}( members|$)`));
/**
 * While two pages are on screen during a transition, this finds two headings. Callers therefore
 * compare it with an array of one text: that passes only when exactly one heading is left, so it
 * also waits for the transition to end.
 */
const title = (page: Page) => page.getByRole('heading', { level: 1 });
/**
 * In these tests, "No" leads to a change that is made directly, and "Yes" to a request for it.
 */
const WORKFLOW = 'Would you like to use workflow?';

/**
 * Searches for the option inside the action sheet, so that a button of the same name on the page
 * behind it can't match. The option matches as a part of the button's name, so it must fit a
 * single button of the sheet.
 */
async function choose(page: Page, opener: string, option: string) {
  await button(page, opener).click();
  await page.locator('ion-action-sheet').getByRole('button', { name: option }).click();
}

test('an owner finds a group, changes its description and requests a new name', async ({
  page,
  signIn,
  sentRequests,
  answerDialog,
}) => {
  await signIn('anna.reed');
  await page.goto('/gss');
  await page.getByRole('searchbox').fill('night');
  await expect(tile(page, 'Night Shift')).toBeVisible();
  await expect(tile(page, 'Dock Workers')).toHaveCount(0);
  await expect(page.getByRole('status', { name: '9 groups' })).toBeVisible();
  await tile(page, 'Night Shift').click();

  await button(page, 'Information').click();
  await page.getByLabel('Description:').fill('Ten to six');
  // An invalid address is refused with a message, while an empty one is accepted. The request
  // checked below must contain the empty text, so that an existing address can be removed.
  await page.getByLabel('Email:').fill('no address');
  await button(page, 'Save').click();
  await answerDialog(/mail/i);
  await page.getByLabel('Email:').fill('');
  await button(page, 'Save').click();
  await answerDialog('Success!');
  await expect(page.locator('app-group-detail')).toContainText('Ten to six');
  // `toMatchObject` compares just the fields listed here; the body may have others.
  expect((await sentRequests('/504/owners', 'PATCH')).at(-1)?.body).toMatchObject({
    hasExpiration: false,
    email: '',
    primaryOwner: { connectorId: 4 },
  });

  await choose(page, 'Actions', 'Rename');
  await page.getByLabel('Justification').fill('Shorter');
  // Without `exact`, longer labels that contain "Group Name" would match too. The locator is
  // evaluated anew at each use, so it still works after the form was closed and opened again.
  const name = page.getByLabel('Group Name', { exact: true });
  await name.fill('Dock Workers');
  await button(page, 'Confirm').click();
  await answerDialog('A group named Dock Workers already exists.');
  // After the refusal, the form opens with the entered values. The justification isn't filled in a
  // second time, yet "Shorter" must be in the request at the end.
  await choose(page, 'Actions', 'Rename');
  await expect(name).toHaveValue('Dock Workers');
  await name.fill('Owls');
  await button(page, 'Confirm').click();
  await answerDialog('You successfully created the request to rename the group.');
  // The new name is only requested, so the list must still show the old one.
  await expect(tile(page, 'Night Shift')).toBeVisible();
  expect((await sentRequests('/connectors/4/renamegroup/504')).at(-1)?.body).toMatchObject({
    asAdmin: false,
    justification: 'Shorter',
    name: 'Owls',
  });
});

test(
  'an unsaved description is discarded when the group is opened again',
  { tag: '@once' },
  async ({ page, signIn }) => {
    await signIn('anna.reed');
    await page.goto('/gss/groups');
    await tile(page, 'Night Shift').click();
    await button(page, 'Information').click();
    const description = page.getByLabel('Description:');
    await description.fill('For the day shift');
    // A reload keeps the draft, whereas opening the group from the list discards it. `goto` loads
    // the whole page as well, so it's the click on the tile that makes the difference.
    await page.reload();
    await expect(description).toHaveValue('For the day shift');

    await page.goto('/gss/groups');
    await tile(page, 'Night Shift').click();
    await button(page, 'Information').click();
    await expect(description).toHaveValue('From ten in the evening to six');
    await description.fill('For the day shift');
    await button(page, 'Cancel').click();
    // "Cancel" has to finish leaving the form first; otherwise there would be no page to go
    // forward to. The form reached by going forward must show the stored description, not the
    // cancelled draft.
    await expect(button(page, 'Information')).toBeVisible();
    await page.goForward();
    await expect(description).toHaveValue('From ten in the evening to six');
  },
);

test('an administrator removes a member from several groups at once', async ({
  page,
  signIn,
  sentRequests,
  answerDialog,
}) => {
  await signIn('nora.park');
  await page.goto('/gss/groups');
  await expect(tile(page, 'Night Shift')).toBeVisible();
  await button(page, 'Edit').click();
  await expect(title(page)).toHaveText(['Edit Groups']);
  await tile(page, 'Sales Interns').click();
  await tile(page, 'Night Shift').click();
  // Switching to "Edit Groups" and selecting tiles must use the list that is already loaded,
  // without a second request.
  expect(await sentRequests('/v2/groups')).toHaveLength(1);
  await button(page, 'Home').click();
  await expect(page).toHaveURL('/mainmenu');
  // The selection must survive the detour to the main menu: "Next" is pressed without selecting
  // the two groups again.
  await page.goBack();
  await button(page, 'Next').click();
  await button(page, 'Members').click();
  await button(page, 'Add').click();
  await button(page, 'Cancel').click();
  await button(page, 'Remove').click();
  // Pressing "Remove" adds a step to the history. Going back undoes this step and stays on the
  // page, so the button has to be pressed a second time before a member is chosen.
  await expect(button(page, 'Remove')).toHaveAttribute('aria-pressed', 'true');
  await page.goBack();
  await expect(button(page, 'Remove')).toHaveAttribute('aria-pressed', 'false');
  await button(page, 'Remove').click();
  await page.locator('app-gss-user-list .open').first().click();
  await button(page, 'Save').click();
  await answerDialog(/^Remove member .*: Sales Interns, Night Shift/, 'No');
  await answerDialog('Success!');
  await expect(page).toHaveURL('/mainmenu');

  // The IDs belong to Sales Interns (502) and Night Shift (504). Arrays must match in length, so
  // the empty list proves that the cancelled "Add" left nothing behind, and that exactly one
  // member is removed.
  expect((await sentRequests('/multiselect', 'PATCH'))[0].body).toMatchObject({
    groupIDs: ['502', '504'],
    listMemberGuidsToAdd: [],
    listMemberGuidsToRemove: [{ connectorId: 4 }],
    grEventType: 8,
    asAdmin: true,
  });
});

test('changes apply to the group in the title, also to a nested group after a reload', async ({
  page,
  signIn,
  sentRequests,
  answerDialog,
}) => {
  test.slow();
  await signIn('anna.reed');
  await page.goto('/gss/groups');
  await tile(page, 'Sales Team West').click();
  await button(page, /^Nested Groups/).click();
  await button(page, /Finance Core/).click();
  // A nested group that the user may not view leads to a message, and the list of nested groups
  // stays open for the next click.
  await answerDialog('Info cannot be viewed');
  await button(page, /Sales Interns/).click();
  await expect(title(page)).toHaveText(['Sales Interns']);
  await button(page, /^Nested Groups/).click();
  await expect(page.getByText('There were no group memberships in this group.')).toBeVisible();
  await button(page, 'Add').click();
  await expect(page).toHaveURL(/502\/group-memberships\/add/);

  // After the reload, the page has to find its group by the 502 in the address, although the user
  // came here through Sales Team West (501).
  await page.reload();
  await expect(title(page)).toHaveText(['Sales Interns']);
  await page.getByRole('searchbox').fill('Dock W');
  // The lookahead leaves out "Select All", so that just the rows of groups are counted. One
  // remaining row shows that the search has taken effect.
  await expect(button(page, /^Select (?!All)/)).toHaveCount(1);
  await button(page, 'Select Dock Workers').click();
  await button(page, 'Save').click();
  await answerDialog('Are you sure you wish to add 1 group membership to this group?');
  await answerDialog('Group membership(s) successfully added.');
  await expect(page.getByText('1 Group Membership(s)')).toBeVisible();

  await button(page, 'Remove').click();
  // "Select All" must not be pressed before the row it should select is there.
  await expect(button(page, 'Select Dock Workers')).toBeVisible();
  await button(page, 'Select All').click();
  await button(page, 'Save').click();
  await answerDialog('remove 1 group membership from');
  await answerDialog('Success!');
  // In a path that ends with `502/groupMembers`, the second part from the end is the group's ID.
  // Both the addition and the removal must go to 502, not to the parent group 501.
  expect(
    (await sentRequests('/groupMembers', 'PATCH')).map(({ path }) => path.split('/').at(-2)),
  ).toEqual(['502', '502']);

  await expect(page).toHaveURL(/502\/group-memberships\?/);
  // All pages of a group have the same title.
  for (const [address, name] of [
    [/groups\/menu\?/, 'Sales Interns'],
    [/501\/group-memberships\?/, 'Sales Team West'],
    [/501\?/, 'Sales Team West'],
  ] as const) {
    // The first step back already leads from the nested groups to the menu of Sales Interns. The
    // finished "Add" page and the "Remove" mode must not come up again on the way.
    await page.goBack();
    await expect(page).toHaveURL(address);
    await expect(title(page)).toHaveText([name]);
  }
});

test(
  'going back restores the loaded pages of the list, but not deleted groups',
  { tag: '@once' },
  async ({ page, signIn, sentRequests, answerDialog, forceResponse }) => {
    test.slow();
    await signIn('nora.park');
    // The first attempt to load the list fails with a message from the server, and "Try again" has
    // to load it without leaving the page.
    await forceResponse({ path: '/v2/groups', body: { responseCode: -1, message: 'Not now.' } });
    await page.goto('/gss/groups');
    await answerDialog('Not now.');
    await button(page, 'Try again').click();
    // Scrolling to these tiles one after the other makes the list load further groups, until its
    // end at Team 111.
    for (const last of ['Team 041', 'Team 091', 'Team 111']) {
      await tile(page, last).scrollIntoViewIfNeeded();
    }
    await tile(page, 'Team 111').click();
    await expect(title(page)).toHaveText(['Team 111']);
    await page.goBack();
    // Being in the viewport is more than being loaded: the scroll position must be restored as
    // well.
    await expect(tile(page, 'Team 111')).toBeInViewport();

    await tile(page, 'Ghost Group').click();
    await answerDialog("This group is not available or you don't have permission to access it.");
    await page.goBack();
    // Waiting for another tile first shows that the list is back. On a list that isn't rendered
    // yet, the check for the missing group would pass without proving anything.
    await expect(tile(page, 'Crane Club')).toBeVisible();
    await expect(tile(page, 'Ghost Group')).toHaveCount(0);
    await button(page, 'Edit').click();
    await expect(title(page)).toHaveText(['Edit Groups']);
    // This tile is far down the list, so it needs to exist but not to be visible.
    await expect(tile(page, 'Team 111')).toBeAttached();
    // Counted after the ways back and the switch to "Edit Groups", the number would be higher if
    // one of them loaded the list again.
    expect(await sentRequests('/v2/groups')).toHaveLength(4);
    await button(page, 'Cancel').click();

    // The previous page stays next to the list until its transition has ended.
    await expect(title(page)).toHaveText(['Modify Group']);
    // The search text must reach "Edit Groups" too, which is checked there by the value of the
    // search field.
    await page.getByRole('searchbox').fill('team 01');
    await expect(tile(page, 'Crane Club')).toHaveCount(0);
    await expect(tile(page, 'Team 010')).toBeVisible();
    await button(page, 'Edit').click();
    await expect(title(page)).toHaveText(['Edit Groups']);
    await expect(page.getByRole('searchbox')).toHaveValue('team 01');
    await button(page, 'Cancel').click();
    await expect(title(page)).toHaveText(['Modify Group']);
  },
);

test('the filter stays after a group was opened, edited or deleted, until the menu opens the list again', async ({
  page,
  signIn,
  answerDialog,
  forceResponse,
}) => {
  test.slow();
  // The count is searched for inside the list page, because "Edit Groups" can be on screen beside
  // it.
  const list = page.locator('app-groups');
  const hasGroups = (count: number) =>
    expect(list.getByRole('status', { name: `${count} groups` })).toBeVisible();
  await signIn('nora.park');
  await page.goto('/gss/groups');
  await hasGroups(120);
  // "Edit" must use this filter, although its groups haven't loaded yet.
  await forceResponse({ path: '/v2/groups', delayMs: 5000 });
  await button(page, 'Filter').click();
  await page.getByRole('radio', { name: 'Global Distribution List' }).click();
  await button(page, 'Done').click();
  await button(page, 'Edit').click();
  const edit = page.locator('app-edit-groups');
  await expect(tile(page, 'Old Printers')).toBeVisible();
  await expect(tile(page, 'Crane Club')).toHaveCount(0);
  await edit.getByRole('searchbox').fill('team');
  await expect(tile(page, 'Old Printers')).toHaveCount(0);
  await expect(edit.getByText('The list is filtered.')).toBeVisible();
  // This lifts the filter in "Edit Groups" alone. After "Cancel", the list must still have its own
  // filter with 17 groups.
  await button(page, 'Show all groups').click();
  await expect(tile(page, 'Team 001')).toBeVisible();
  await button(page, 'Cancel').click();
  await hasGroups(17);

  await tile(page, 'Old Printers').click();
  await choose(page, 'Actions', 'Delete Group');
  await answerDialog(WORKFLOW, 'No');
  await answerDialog('This group will be deleted right away', 'Delete');
  await answerDialog('You successfully deleted the group.');
  // One of the 17 filtered groups was deleted, so 16 remain without choosing the filter again. The
  // menu later opens the list unfiltered, with 120 - 1 = 119 groups.
  await hasGroups(16);
  await button(page, 'Filter').click();
  await expect(page.getByRole('radio', { name: 'Global Distribution List' })).toBeChecked();
  await button(page, 'Cancel').click();

  await button(page, 'Home').click();
  await page.locator('app-main-menu').getByText('Modify Group').click();
  await hasGroups(119);
});

test(
  'after a change to several groups, the message names the unchanged ones',
  { tag: '@once' },
  async ({ page, signIn, sentRequests, answerDialog, forceResponse }) => {
    test.slow();
    await signIn('nora.park');
    // A failed administrator check must not stop the changes. They go on without administrator
    // rights, as `asAdmin: false` in the expiration request below shows.
    await forceResponse({ path: '/isAdmin', status: 404, times: 0 });
    await page.goto('/gss/groups/delete');
    for (const name of ['Quay Partners', 'Old Printers']) await tile(page, name).click();
    // Doesn't select any groups, so the second call works only if the selection has survived the
    // failed first attempt.
    const confirm = async () => {
      await button(page, 'Continue').click();
      await answerDialog('Are you sure', 'Yes');
      await answerDialog(WORKFLOW, 'No');
      await answerDialog('These 2 groups will be deleted right away', 'Delete');
    };

    // The two groups belong to different connectors and are deleted by separate requests, so two
    // failures are needed. After a status of 500 it's unknown whether the groups were deleted,
    // hence "Not confirmed" instead of "Not changed".
    await forceResponse({ path: '/deletegroup/multiple', status: 500, times: 2 });
    await confirm();
    await answerDialog(`${GENERAL_ERROR} Not confirmed: Quay Partners, Old Printers.`);
    // With the connector in the path, the refusal hits Quay Partners but not Old Printers, which
    // is deleted.
    await forceResponse({ path: '/1/deletegroup/multiple', body: { responseCode: -1 } });
    await confirm();
    await answerDialog('Not changed: Quay Partners. The change was made for the other groups.');
    await expect(page).toHaveURL('/mainmenu');
    await page.goBack();
    // After the change, the selection is cleared even for the group that wasn't deleted, and the
    // deleted group has left the list.
    await expect(tile(page, 'Quay Partners')).toHaveAttribute('aria-pressed', 'false');
    await expect(tile(page, 'Old Printers')).toHaveCount(0);

    await page.goto('/gss/groups/add-members');
    for (const name of ['Sales Interns', 'Night Shift']) await tile(page, name).click();
    await button(page, 'Next').click();
    await button(page, 'Cancel').click();
    // The focused heading shows that "Cancel" has led back to the selection, where both groups
    // must still be selected.
    await expect(page.getByRole('heading', { level: 1 })).toBeFocused();
    await expect(tile(page, 'Night Shift')).toHaveAttribute('aria-pressed', 'true');
    await button(page, 'Next').click();
    await page.locator('app-gss-user-list .open').first().click();
    await button(page, 'Save').click();
    const body = { responseCode: -1, message: 'It is gone.' };
    // The removal test above sends these same two groups in one request. A refusal of both
    // together must therefore not be reported for Night Shift if its own change succeeds. The
    // message's full stop is dropped inside the parentheses.
    await forceResponse({ path: '/multiselect', method: 'PATCH', body, times: 2 });
    await answerDialog(/^Add member/, 'No');
    await answerDialog(
      'Not changed: Sales Interns (It is gone). The change was made for the other groups.',
    );
    await expect(page).toHaveURL('/mainmenu');

    await page.goto('/gss/groups/expiration');
    await tile(page, 'Dock Workers').click();
    await button(page, 'Continue').click();
    await button(page, 'Confirm').click();
    await answerDialog(WORKFLOW, 'Yes');
    await answerDialog('created a request to change the expiration date of the selected groups.');
    await expect(page).toHaveURL('/mainmenu');
    // Dock Workers is group 503 of connector 4, which is part of the path.
    expect((await sentRequests('/4/changegroupexpiration/multiple'))[0].body).toMatchObject({
      groupIds: ['503'],
      asAdmin: false,
    });

    // The code 0 means that the groups are already deleted, even if the response has a ticket.
    await page.goto('/gss/groups/delete');
    for (const name of ['Quay Partners', 'Dock Workers']) await tile(page, name).click();
    await button(page, 'Continue').click();
    await answerDialog('Are you sure', 'Yes');
    const done = { responseCode: 0, ticketId: 7 };
    await forceResponse({ path: '/deletegroup/multiple', body: done, times: 2 });
    await answerDialog(WORKFLOW, 'Yes');
    // The lookahead fails if the message goes on with "Nothing changes", which would be wrong for
    // groups that are already deleted. The removal of a member below is really pending, so there
    // this sentence is required.
    await answerDialog(/request to delete the selected groups\.(?!\s*Nothing changes)/);

    await page.goto('/gss/groups/remove-members');
    await tile(page, 'Dock Workers').click();
    await button(page, 'Next').click();
    await page.locator('app-gss-user-list .open').first().click();
    await button(page, 'Save').click();
    await answerDialog(WORKFLOW, 'Yes');
    await answerDialog(/successfully created\.\s+Nothing changes until.* in "Pending Requests"\./);
  },
);

test(
  'groups of the same name are distinguished by their domains',
  { tag: '@once' },
  async ({ page, signIn, answerDialog, forceResponse }) => {
    await signIn('nora.park');
    // Gives 501 Night Shift in HARBOR, 502 Night Shift in DOCKS and 503 Day Shift in DOCKS. Two
    // groups share a name, and two share a domain.
    const groupList = ['HARBOR', 'DOCKS', 'DOCKS'].map((domain, at) => ({
      ...{ id: `${501 + at}`, groupGUID: `${at}`, connectorID: 4, groupType: 3 },
      ...{ name: at < 2 ? 'Night Shift' : 'Day Shift', domain },
    }));
    const body = { responseCode: 0, totalCount: 3, groupList };
    // This answer must last for both visits to the list, the one for deleting and the one for
    // opening a group.
    await forceResponse({ path: '/v2/groups', times: 0, body });
    await page.goto('/gss/groups/delete');
    // A name that occurs once is shown without its domain, even though the domain DOCKS occurs
    // twice.
    await expect(tile(page, 'Day Shift')).toHaveText(/^Day Shift$/);
    await tile(page, 'Night Shift \\(HARBOR\\)').click();
    await button(page, 'Continue').click();
    // The question must name the domain as well, since the name alone wouldn't tell the user which
    // group is meant. "No" leaves the group undeleted.
    await answerDialog(/^Night Shift \(HARBOR\)/, 'No');

    await page.goto('/gss/groups');
    await tile(page, 'Night Shift \\(HARBOR\\)').click();
    const heading = page.getByRole('heading', { name: 'Night Shift (HARBOR)' });
    await expect(heading).toBeVisible();
    await page.getByRole('button', { name: /^Owners/ }).click();
    await expect(page.locator('app-owners').getByRole('heading')).toHaveText(
      'Night Shift (HARBOR)',
    );
  },
);

test(
  "the groups stay on screen if they can't be sorted",
  { tag: '@once' },
  async ({ page, signIn, answerDialog, forceResponse }) => {
    await signIn('nora.park');
    await page.goto('/gss/groups');
    // Evaluated anew at each check, so it gives whichever group is first after the sorting.
    const first = page.locator('app-gss-group-list').getByRole('listitem').first();
    await expect(first).toHaveText(/^Sales Team West/);
    const sortByName = async () => {
      await button(page, 'Sort').click();
      await page.getByRole('button', { name: 'Name', exact: true }).click();
    };
    await forceResponse({ path: '/v2/groups', status: 500 });
    await sortByName();
    await answerDialog('Something went wrong.');
    await expect(first).toHaveText(/^Sales Team West/);
    await expect(page.getByRole('searchbox')).toBeVisible();
    // The forced failure is used up, so the same choice now succeeds and Crane Club comes first.
    // Before that, the old order and the search field had to stay.
    await sortByName();
    await expect(first).toHaveText(/^Crane Club/);
  },
);

test(
  'an unsaved new name is kept until the group is selected again',
  { tag: '@once' },
  async ({ page, signIn }) => {
    await signIn('anna.reed');
    const name = page.getByLabel('Group Name');
    // Waits for the field, so that the checks of its value start with an open form.
    const rename = async () => {
      await button(page, 'Actions').click();
      await page.getByRole('button', { name: 'Rename', exact: true }).click();
      await expect(name).toBeVisible();
    };
    // Waits until the form is gone, because the next click goes to the page behind it.
    const close = async () => {
      await page.keyboard.press('Escape');
      await expect(name).toHaveCount(0);
    };
    await page.goto('/gss/groups');
    await tile(page, 'Night Shift').click();
    await rename();
    await name.fill('Owls');
    await close();
    await rename();
    await expect(name).toHaveValue('Owls');
    await close();
    await page.goto('/gss/groups');
    await tile(page, 'Night Shift').click();
    await rename();
    await expect(name).toHaveValue('Night Shift');
    await close();

    await page.goto('/gss/groups/rename');
    await tile(page, 'Night Shift').click();
    await button(page, 'Continue').click();
    await name.fill('Owls');
    await close();
    // The first click deselects the group, which is still selected after the form was closed, and
    // the second selects it again. This must replace the draft "Owls" with the current name.
    await tile(page, 'Night Shift').click();
    await tile(page, 'Night Shift').click();
    await button(page, 'Continue').click();
    await expect(name).toHaveValue('Night Shift');
  },
);

test(
  'going back never changes a group unexpectedly',
  { tag: '@once' },
  async ({ page, signIn, answerDialog }) => {
    test.slow();
    await signIn('nora.park');
    await page.goto('/gss/groups');
    await tile(page, 'Sales Interns').click();

    // Going back presses "OK" in the success message, and so leads back only once.
    await button(page, 'Information').click();
    await button(page, 'Save').click();
    // The message is only looked at here and not answered, since it has to be open when the user
    // goes back.
    await expect(page.getByText('Success!')).toBeVisible();
    await page.goBack();
    await expect(page.getByText('Success!')).toHaveCount(0);

    // Answering the workflow question would delete a group that is no longer visible.
    const held = holdRequest(page, '**/isAdmin');
    await choose(page, 'Actions', 'Delete Group');
    const adminTest = await held;
    await page.goBack();
    await expect(page).toHaveURL('/gss/groups');
    // The answer arrives when the list is already on screen. The workflow question must not appear
    // then, which is checked after the group has been opened again.
    await adminTest.continue();

    // With the previous record, the next save would restore the old expiration.
    await tile(page, 'Sales Interns').click();
    await expect(title(page)).toHaveText(['Sales Interns']);
    await expect(page.getByText(WORKFLOW)).toHaveCount(0);
    await page.goto('/gss/groups/expiration');
    await tile(page, 'Sales Interns').click();
    await button(page, 'Continue').click();
    await button(page, 'Confirm').click();
    await answerDialog(WORKFLOW, 'No');
    await answerDialog('You successfully change the groups expiration date.');
    await expect(page).toHaveURL('/mainmenu');
    // The expiration has just changed, so the properties can't be opened directly with the record
    // loaded earlier. The user is sent to the list instead.
    await page.goto('/gss/groups/502/properties');
    await expect(page).toHaveURL('/gss/groups');

    // The address determines the group, not the group that was opened last.
    for (const name of ['Crane Club', 'Night Shift']) {
      await tile(page, name).click();
      await expect(title(page)).toHaveText([name]);
      // "Back" is pressed after the first group only. The history then leads from Night Shift to
      // the list and from there to Crane Club, which must be shown although Night Shift was opened
      // last.
      if (name === 'Crane Club') await button(page, 'Back').click();
    }
    await page.goBack();
    await expect(tile(page, 'Crane Club')).toBeVisible();
    await page.goBack();
    await expect(title(page)).toHaveText(['Crane Club']);
  },
);

test(
  "saving a group keeps a colleague's changes, and an emptied field is reported",
  { tag: '@once' },
  async ({ page, signIn, sentRequests, answerDialog, forceResponse }) => {
    test.slow();
    await signIn('nora.park');
    await page.goto('/gss/groups');
    await tile(page, 'Sales Interns').click();
    // Values that the user never enters. If they turn up in a save, they come from the record
    // loaded meanwhile, not from the one on screen.
    const kept = {
      description: 'By a colleague',
      hasExpiration: true,
      expirationDateTime: '2033-01-01T00:00:00.000+00:00',
    };
    const groupList = [{ id: '502', ...kept }];
    // Lasts for one request, so it is called again before each save.
    const changeMeanwhile = () =>
      forceResponse({ path: '/v2/groups', body: { responseCode: 0, totalCount: 1, groupList } });

    await button(page, 'Information').click();
    await page.getByLabel('Description:').fill(' ');
    await button(page, 'Save').click();
    await answerDialog("Description can't be blank");
    await page.getByLabel('Email:').fill('interns@harborline.test');
    // A colleague has renamed the group, so a search for its old name finds nothing.
    await forceResponse({
      path: '/v2/groups',
      body: { responseCode: 0, totalCount: 0, groupList: [] },
    });
    await forceResponse({ path: '/availableGroups', body: { responseCode: 0, groupList: [] } });
    // Two answers for the list are now waiting: the empty one and this record. The save must not
    // give up after the empty search.
    await changeMeanwhile();
    await button(page, 'Save').click();
    await answerDialog('Success!');

    await button(page, /^Owners/).click();
    await button(page, 'Change Primary').click();
    await page.locator('ion-modal .open').first().click();
    await button(page, 'Done').click();
    await changeMeanwhile();
    await answerDialog('as primary owner?');
    await answerDialog('Success!');

    await button(page, 'Add').click();
    await page.locator('app-group-user-selection .open').first().click();
    await changeMeanwhile();
    await button(page, 'Save').click();
    await answerDialog(WORKFLOW, 'No');
    await answerDialog('Owner(s) successfully added.');

    const saved = (await sentRequests('/502/owners', 'PATCH')).map(({ body }) => body);
    expect(saved).toMatchObject([kept, kept, { ...kept, description: '' }]);
  },
);

test(
  'a group is exported with all its members, or not at all',
  { tag: '@once' },
  async ({ page, signIn, sentRequests, answerDialog, forceResponse }) => {
    test.slow();
    await signIn('anna.reed');
    await page.goto('/gss/groups');
    const exported = async (way: string) => {
      // The wait starts before the click, because a download that begins earlier would be missed.
      const download = page.waitForEvent('download');
      await choose(page, 'Export', way);
      const file = await download;
      // A PDF file starts with "%PDF", so its first two bytes tell a real document from, say, an
      // error page saved under this name.
      const start = (await readFile(await file.path())).subarray(0, 2).toString();
      return `${file.suggestedFilename()} ${start}`;
    };
    expect(await exported('Download PDF')).toBe('groups.pdf %P');

    await tile(page, 'Dock Workers').click();
    // The list also has an "Export" button.
    await expect(title(page)).toHaveText(['Dock Workers']);
    await expect(button(page, 'Users 120')).toBeVisible();
    // If the members can't be loaded, there must be an error and no choice of formats, rather than
    // a file without them. The next attempt succeeds, and the space in the group's name becomes an
    // underscore in the file name.
    await forceResponse({ path: '/503/members', status: 500 });
    await button(page, 'Export').click();
    await answerDialog(GENERAL_ERROR);
    await expect(page.locator('ion-action-sheet')).toHaveCount(0);
    expect(await exported('Download PDF')).toBe('Dock_Workers.pdf %P');
    expect((await sentRequests('/503/members')).at(-1)?.query).toMatchObject({ pageNumber: '-1' });
  },
);

test(
  'deleted groups leave the list if the user goes back while they are being deleted',
  { tag: '@once' },
  async ({ page, signIn, answerDialog }) => {
    test.slow();
    await signIn('nora.park');
    await page.goto('/gss/groups');
    await tile(page, 'Night Shift').click();
    // The `\b` keeps 504 from matching the start of a longer ID.
    const one = holdRequest(page, /\/deletegroup\/504\b/);
    await choose(page, 'Actions', 'Delete Group');
    await answerDialog(WORKFLOW, 'No');
    // The user could understand "No" as "don't delete", so another dialog follows.
    await answerDialog(/Night Shift\s*This group will be deleted right away/, 'Delete');
    const deletion = await one;
    await page.goBack();
    // The group is still listed while its deletion is held. When the request goes on, the message
    // must appear on the list, and the tile must disappear without a reload.
    await expect(tile(page, 'Night Shift')).toBeVisible();
    await deletion.continue();
    await answerDialog('You successfully deleted the group.');
    await expect(tile(page, 'Night Shift')).toHaveCount(0);
    await expect(page.getByLabel('119 groups')).toBeVisible();

    await button(page, 'Edit').click();
    await expect(title(page)).toHaveText(['Edit Groups']);
    await tile(page, 'Crane Club').click();
    await tile(page, 'Dock Workers').click();
    await choose(page, 'Actions', 'Delete Group');
    await answerDialog('Are you sure you want to delete the selected groups?', 'Yes');
    const several = holdRequest(page, /\/deletegroup\/multiple\b/);
    await answerDialog(WORKFLOW, 'No');
    await answerDialog('These 2 groups', 'Delete');
    const deletions = await several;
    await page.goBack();
    // The previous page stays next to the list for a moment.
    await expect(title(page)).toHaveText(['Modify Group']);
    await expect(tile(page, 'Crane Club')).toBeVisible();
    await deletions.continue();
    await answerDialog('You successfully deleted the groups.');
    await expect(tile(page, 'Crane Club')).toHaveCount(0);
    // Two more groups are gone: 119 - 2 = 117.
    await expect(page.getByLabel('117 groups')).toBeVisible();
  },
);

test('a nested group selected by mistake is kept when going forward, but not when "Add" is opened again', async ({
  page,
  signIn,
  sentRequests,
  answerDialog,
}) => {
  await signIn('anna.reed');
  await page.goto('/gss/groups');
  await button(page, /^Night Shift( members|$)/).click();
  await button(page, /^Nested Groups/).click();
  await button(page, 'Add').click();
  await page.getByRole('searchbox').fill('team 043');
  await button(page, /^Select .*Team 043/).click();
  await button(page, 'Back').click();
  // Without "Save", the "Add" page has been left completely, so the step forward starts from the
  // list of nested groups.
  await expect(button(page, 'Save')).toHaveCount(0);
  await page.goForward();
  await expect(page.getByText('1 Selected')).toBeVisible();
  await button(page, 'Back').click();
  await expect(button(page, 'Save')).toHaveCount(0);

  await button(page, 'Add').click();
  await page.getByRole('searchbox').fill('interns');
  await button(page, 'Select Sales Interns').click();
  await button(page, 'Save').click();
  // The message would say 2 if Team 043 were still selected from the earlier visit.
  await answerDialog('add 1 group membership');
  await answerDialog('successfully added');
  // During the page transition, there are two search fields.
  await expect(page.getByText('1 Group Membership(s)')).toBeVisible();
  // `fill` fails if its locator matches two fields, so the field of the leaving page has to be
  // gone first.
  await expect(page.getByRole('searchbox')).toHaveCount(1);
  await page.getByRole('searchbox').fill('pilot');
  await expect(page.getByText('No results match your search.')).toBeVisible();
  const [{ body }] = await sentRequests<{ listGroupsToAdd: unknown[] }>('/groupMembers', 'PATCH');
  expect(body.listGroupsToAdd).toHaveLength(1);
});
