/*
 * Drives a browser through the owner, member and nested-group pages and checks both the screen and
 * the requests that were sent. Many tests sign in with a selected group already stored for the
 * tab, so they can open a group's page by its address, while others click through the list because
 * the way there matters. Forced responses and held requests are set up before the action that
 * triggers them, since they can't change an answer that has already arrived. Dialogs have to be
 * answered in the order in which the pages open them. Where something must be absent, a test first
 * waits for a sign that the page has finished its work.
 */
import { expect, holdRequest, test } from '../../fixture';
import { withSelectedGroup } from '../../pages/group-people';
import { GENERAL_ERROR, button, guidOf, storedInTab } from '../../pages/controls';

test('an administrator adds an owner directly and makes them the primary owner', async ({
  page,
  sentRequests,
  signIn,
  answerDialog,
}) => {
  // Neither this date nor the description "Late" occurs in the requests expected at the end. A
  // page that built its requests from the stored group would therefore fail the comparison.
  const never = { hasExpiration: false, expirationDateTime: '0001-01-01T00:00:00' };
  await signIn(
    'nora.park',
    withSelectedGroup('504', 'Night Shift', { ...never, description: 'Late' }),
  );
  await page.goto('/gss/groups/504/owners');
  await expect(page.getByText('2 Owners')).toBeVisible();
  await button(page, 'Add').click();
  await button(page, 'Ada Abbott').click();
  await button(page, 'Save').click();
  await answerDialog('Would you like to use workflow?', 'No');
  await answerDialog('Owner(s) successfully added.');
  // The directory lists a new owner only after two seconds. Until then, the page offers no users.
  const [{ at: savedAt }] = await sentRequests('/504/owners', 'PATCH');
  // The first visit to the offered users has already left requests behind. Counting them before
  // "Add" is pressed makes the poll below wait for one more, instead of being satisfied by an old
  // one.
  const offers = (await sentRequests('/availableUsers')).length;
  await button(page, 'Add').click();
  await expect.poll(() => sentRequests('/availableUsers')).toHaveLength(offers + 1);
  // The last time the owners were read has to lie after the directory's two seconds. The limit of
  // 1900 ms leaves a tenth of a second for differences between the recorded times.
  const loadedAt = (await sentRequests('/504/owners', 'GET')).at(-1)!.at;
  expect(Date.parse(loadedAt) - Date.parse(savedAt)).toBeGreaterThan(1900);
  await page.goBack();

  await expect(page.getByText('3 Owners')).toBeVisible();
  await button(page, 'Change Primary').click();
  await page.locator('app-gss-owner-modal').getByText('Ada Abbott').click();
  await button(page, 'Done').click();
  await answerDialog('Are you sure to make this owner as primary owner?');
  await answerDialog('Success!');
  // The row is found by its label and not by a name, so the check fails if the label stays with
  // the former primary owner.
  const primary = page.locator('app-owners ion-item', { hasText: 'Primary owner' });
  await expect(primary).toHaveText(/Ada Abbott/);

  const ada = { connectorId: 4, objectGUID: guidOf(30) };
  const end = { hasExpiration: false, expirationDateTime: '1970-01-01T00:00:00.000+00:00' };
  // toMatchObject ignores further properties of an object, but it compares the length of an array.
  // There must be exactly two PATCH requests, and the first one must add Ada alone.
  expect((await sentRequests('/504/owners', 'PATCH')).map(({ body }) => body)).toMatchObject([
    { ...end, description: '', listOwnerGuidsToAdd: [ada], primaryOwner: { objectGUID: '' } },
    // The second request has the server's current values, not the stored ones.
    { ...end, description: 'From ten in the evening to six', primaryOwner: ada },
  ]);
});

test('a directly added member is included in the member count of the list', async ({
  page,
  signIn,
  answerDialog,
}) => {
  await signIn('nora.park');
  await page.goto('/gss/groups');
  // A locator is resolved anew each time it is used, so this one finds the tile both before the
  // list is left and after the return to it.
  const tile = page
    .locator('app-gss-group-list')
    .getByRole('listitem')
    .filter({ hasText: 'Night Shift' });
  await expect(tile).toContainText('members: 9');
  await tile.getByRole('button').click();
  await page.getByRole('button', { name: 'Users' }).click();
  await button(page, 'Add').click();
  await button(page, 'Ada Abbott').click();
  await button(page, 'Save').click();
  await answerDialog('Would you like to use workflow?', 'No');
  await answerDialog('Member(s) successfully added.');
  await expect(page.getByText('10 Members')).toBeVisible();
  // The way back has two steps, from the members to the group and from there to the list. Waiting
  // for the address after each press keeps the second press from landing on the page that is just
  // being left.
  for (const address of [/groups\/504\?/, /groups$/]) {
    await page.getByRole('banner').getByRole('button', { name: 'Back' }).click();
    await expect(page).toHaveURL(address);
  }
  // The list is reached with the Back buttons and without a reload, so the running app itself has
  // to replace the 9 it showed before.
  await expect(tile).toContainText('members: 10');
});

test(
  'an added user is listed even if the administrator goes back while the request is sent',
  { tag: '@once' },
  async ({ forceResponse, page, signIn, answerDialog }) => {
    await signIn('nora.park');
    await page.goto('/gss/groups');
    await page.getByRole('button', { name: /^Night Shift/ }).click();
    await page.getByRole('button', { name: 'Users' }).click();
    await expect(page.getByText('9 Members')).toBeVisible();
    await button(page, 'Add').click();
    await button(page, 'Ada Abbott').click();
    // The delay keeps the PATCH open while the test goes back right after the answer. Without it,
    // the response could arrive first, and the test would pass without having tried the case in
    // its name.
    await forceResponse({ method: 'PATCH', path: '/504/members', delayMs: 2000 });
    await button(page, 'Save').click();
    await answerDialog('Would you like to use workflow?', 'No');
    await page.goBack();
    await answerDialog('Member(s) successfully added.');
    await expect(page.getByText('10 Members')).toBeVisible();

    await page.goBack();
    await page.getByRole('button', { name: /^Owners/ }).click();
    await expect(page.getByText('2 Owners')).toBeVisible();
    await button(page, 'Add').click();
    await button(page, 'Ada Abbott').click();
    await button(page, 'Save').click();
    // A confirmed change is completed, even though the owners are still being counted.
    const held = holdRequest(page, /\/504\/owners\b/);
    await answerDialog('Would you like to use workflow?', 'No');
    // This resolves once the request for the owners has been caught, so the page is left while the
    // count is certainly still open. Until the request continues, the list can only show the old
    // number, 2.
    const count = await held;
    await page.goBack();
    await expect(page.getByText('2 Owners')).toBeVisible();
    await count.continue();
    await answerDialog('Owner(s) successfully added.');
    await expect(page.getByText('3 Owners')).toBeVisible();
  },
);

test(
  "current owners and members aren't offered for adding",
  { tag: '@once' },
  async ({ forceResponse, page, sentRequests, signIn }) => {
    await signIn('nora.park');
    // Returns how many IDs the latest request for users excluded. It waits for Ada Abbott first,
    // because her button shows that the offer has been loaded. The last request counts, as this
    // test opens the offer several times.
    const excluded = async () => {
      await button(page, 'Ada Abbott').waitFor();
      const { body } = (await sentRequests<Record<string, string[]>>('/availableUsers')).at(-1)!;
      return body['listOfGuidsToExcludeFromResults'].length;
    };
    await page.goto('/gss/groups/add-members');
    await page.getByRole('button', { name: /^Night Shift/ }).click();
    await button(page, 'Next').click();
    // Night Shift has nine members, and each of them has to be excluded.
    expect(await excluded()).toBe(9);

    // If the members can't be loaded, everybody is offered.
    for (const path of ['/504/membersguid', '/504/members'])
      await forceResponse({ path, status: 504 });
    // In the loop above, the 504 in the paths is the group, while the other 504 is the HTTP status
    // of a gateway timeout. After the reload both requests for members fail, so the exclusion list
    // has 0 entries instead of 9, and users are still offered.
    await page.reload();
    expect(await excluded()).toBe(0);

    // The group has two pages of owners, but only one is listed.
    await page.goto('/gss/groups/edit');
    await page.getByRole('button', { name: /^Crane Club/ }).click();
    await button(page, 'Next').click();
    await button(page, 'Add').click();
    // The 60 covers both pages of owners. A list built only from the visible page would be
    // shorter, and would offer some current owners again.
    expect(await excluded()).toBe(60);

    // If the server doesn't return the number of pages, there is one page.
    const owner = { displayName: 'Bo', domain: 'HARBOR', userId: 'bo', objectGUID: guidOf(999) };
    // The answer has no maxPageNumber. The owner appears both as an object and as an ID, since the
    // same body answers two different requests.
    const only = { responseCode: 0, groupOwners: [owner], ownerGUIDs: [owner.objectGUID] };
    await forceResponse({ path: '/multiselect/owners', times: 0, body: only });
    await forceResponse({ path: '/group/505/owners', times: 0, body: only });
    // Two steps back lead from the offered users to the choice of the group. "Next" then loads the
    // owners again, this time with the forced answers.
    await button(page, 'Cancel').click();
    await button(page, 'Cancel').click();
    await button(page, 'Next').click();
    await expect(page.locator('app-user-rows')).toContainText('Bo');
    await button(page, 'Add').click();
    expect(await excluded()).toBe(1);
  },
);

test(
  "members without an ID are listed, and can't be removed by mistake",
  { tag: '@once' },
  async ({ forceResponse, page, sentRequests, signIn, answerDialog }) => {
    // These people have no objectGUID, the property that identifies users in the other tests.
    const people = ['Bo', 'Cy'].map((displayName) => ({
      displayName,
      domain: 'HARBOR',
      userId: displayName,
      connectorId: 4,
    }));
    await signIn('nora.park', withSelectedGroup('504', 'Night Shift'));
    // The list also contains null, which isn't counted in membersCount. The rows after it must be
    // shown all the same.
    const groupMembers = [null, ...people];
    const body = { responseCode: 0, groupMembers, membersCount: 2, maxPageNumber: 1 };
    await forceResponse({ path: '/504/members', method: 'GET', body });
    await page.goto('/gss/groups/504/members/edit');
    await expect(button(page, 'Bo')).toBeVisible();
    await button(page, 'Cy').click();
    // Both IDs are undefined and therefore equal. A selection that compared nothing but IDs would
    // mark Bo together with Cy and show 2.
    await expect(page.getByText('1 Selected')).toBeVisible();
    await button(page, 'Save').click();
    await answerDialog("You can't select Cy");
    expect(await sentRequests('/504/members', 'PATCH')).toEqual([]);
  },
);

test('an owner requests members from two searches', async ({
  page,
  sentRequests,
  signIn,
  answerDialog,
}) => {
  await signIn('anna.reed', withSelectedGroup('503', 'Dock Workers', { memberCount: 120 }));
  await page.goto('/gss/groups/503/members');
  await expect(page.getByText('120 Members')).toBeVisible();
  await button(page, 'Add').click();
  await button(page, 'Ada Abbott').waitFor();
  // The list of members has shown only the first 50 of them.
  const [{ body: offer }] = await sentRequests<Record<string, string[]>>('/availableUsers');
  // If only the listed members were excluded, the other 70 would be offered although they already
  // belong to the group.
  expect(offer['listOfGuidsToExcludeFromResults']).toHaveLength(120);
  // Playwright refuses to fill a locator that matches several elements. The search box of the page
  // being left must be gone before the loop types into the new one.
  await expect(page.getByRole('searchbox')).toHaveCount(1);
  // The second search replaces the rows of the first, so the count of 2 below shows that a
  // selection outlives the results it was made in.
  for (const name of ['Hugo Ivy', 'Ben Cole']) {
    await page.getByRole('searchbox').fill(name);
    await button(page, name).click();
  }
  await expect(page.getByText('2 Selected')).toBeVisible();
  await button(page, 'Save').click();
  await answerDialog('Request for adding member(s) successfully created.');

  await expect(page).toHaveURL('/gss/groups/503/members');
  const [{ body }] = await sentRequests('/connectors/4/addgroupmember/503');
  // toEqual allows no further properties and compares the order as well. The body must contain
  // exactly these two IDs, one from each search.
  expect(body).toEqual({ asAdmin: false, memberGuids: [guidOf(11), guidOf(2)] });
  // Only a request has been created and nobody has joined yet, so the stored count must stay at
  // 120.
  expect(await storedInTab(page, 'selectedGroup')).toMatchObject({ memberCount: 120 });
});

test(
  'the owner limits count all owners, not just the search results',
  { tag: '@once' },
  async ({ page, sentRequests, signIn, answerDialog }) => {
    await signIn('anna.reed', withSelectedGroup('505', 'Crane Club'));
    await page.goto('/gss/groups/505/owners');
    await page.getByRole('searchbox').fill('nora.park');
    await expect(page.locator('app-owners .open')).toHaveText(['Nora Park']);
    await button(page, 'Add').click();
    await button(page, 'Ada Abbott').waitFor();
    // Crane Club has 60 owners, so more than 40 additional ones exceed the limit. A page that
    // counted only the search result, which is 1, would let up to 99 pass.
    await button(page, 'Select All').click();
    await button(page, 'Save').click();
    await answerDialog('You cannot have more than 100 owners');
    expect(await sentRequests('/addgroupowner/505')).toEqual([]);

    await page.goto('/gss/groups/505/owners/edit');
    await page.getByRole('searchbox').fill('nora.park');
    await expect(page.locator('app-group-user-selection .open')).toHaveText(['Nora Park']);
    await button(page, 'Nora Park').click();
    // The list shows a single owner, and that one is selected. Judged by the visible rows, the
    // group would lose its last owner, but 59 of the 60 remain, so the request must go through.
    await button(page, 'Save').click();
    await answerDialog('Request for removing owner(s) successfully created.');
  },
);

test(
  'a failed change keeps the selected users',
  { tag: '@once' },
  async ({ forceResponse, page, sentRequests, signIn, answerDialog }) => {
    // withSelectedGroup is used here only for the object it builds. Both groups go into one
    // sign-in, the second as a nested group, so the test can check later that neither of them was
    // changed.
    const outer = withSelectedGroup('501', 'Sales Team West', { memberCount: 12 }).stored
      .selectedGroup;
    const inner = withSelectedGroup('508', 'Lab / R&D #1', { memberCount: -1 }).stored
      .selectedGroup;
    await signIn('nora.park', { stored: { selectedGroup: outer, selectedNestedGroup: inner } });
    // The stored count of the nested group is -1, and the list of IDs can't be loaded either. The
    // page still has to find the number 5.
    await forceResponse({ path: '/508/membersguid', status: 404 });
    await page.goto('/gss/groups/508/members');
    await expect(page.getByText('5 Members')).toBeVisible();

    // The negative responseCode marks a failure that comes with its own message. The page must
    // show that message and offer another attempt instead of an empty list.
    await forceResponse({
      path: '/508/members',
      body: { responseCode: -1, message: 'The directory is busy.' },
    });
    await button(page, 'Remove').click();
    await answerDialog('The directory is busy.');
    await button(page, 'Try again').click();
    await page.locator('app-group-user-selection .open').first().waitFor();
    await button(page, 'Select All').click();

    // These requests are needed before the question about the workflow can be asked. When they
    // fail, the dialog shows the general error, and the first round of the loop below finds all
    // five users still selected.
    await forceResponse({ path: '/isAdmin', status: 404 });
    for (const path of ['/lcm-operation-constraints', '/users/operation'])
      await forceResponse({ path, status: 500 });
    await button(page, 'Save').click();
    await answerDialog(GENERAL_ERROR);

    // Each pair holds an answer to the PATCH and the text of the dialog it leads to. A status of
    // 500 is a plain failure, a body that can't be read leaves the outcome open, and a refusal
    // brings its own message. With undefined, nothing is forced and the members are really
    // removed, so this pair has to be the last.
    const answers = [
      [{ status: 500 }, GENERAL_ERROR],
      [{ body: '<html></html>' }, "We couldn't confirm"],
      [{ body: { responseCode: -5, message: 'The group is gone.' } }, 'The group is gone.'],
      [undefined, 'Success!'],
    ] as const;
    for (const [answer, text] of answers) {
      if (answer) await forceResponse({ method: 'PATCH', path: '/508/members', ...answer });
      // Standing at the start of a round, this proves that the failure before it kept the
      // selection.
      await expect(page.getByText('5 Selected')).toBeVisible();
      await button(page, 'Save').click();
      await answerDialog('Would you like to use workflow?', 'No');
      await answerDialog(text);
    }
    await expect(page.locator('app-members')).toContainText('Sorry, there were no users found.');
    // Each of the four rounds sent one PATCH. The attempt before the loop must not have sent any.
    expect(await sentRequests('/508/members', 'PATCH')).toHaveLength(answers.length);
    expect(await storedInTab(page, 'selectedGroup')).toEqual(outer);
    // Five members are gone, but the counts of 12 and -1 stay as they were. Subtracting from the
    // wrong group would give 7, and subtracting from the unknown count would give -6.
    expect(await storedInTab(page, 'selectedNestedGroup')).toEqual(inner);
  },
);

test(
  "a list that was refused isn't shown as empty",
  { tag: '@once' },
  async ({ page, signIn, answerDialog }) => {
    await signIn('anna.reed', withSelectedGroup('507', 'Ghost Group'));
    await page.goto('/gss/groups/507/members');
    await answerDialog('The group could not be found.');
    await expect(button(page, 'Try again')).toBeVisible();
    // A count of 0 is also true of a page that hasn't rendered yet, so this check follows the one
    // for the button.
    await expect(page.getByText('no users found')).toHaveCount(0);

    // A new search has to clear the old failure while it runs. The group is refused again, so the
    // dialog and the button must both come back.
    await page.getByRole('searchbox').fill('ab');
    await expect(button(page, 'Try again')).toHaveCount(0);
    await answerDialog('The group could not be found.');
    await expect(button(page, 'Try again')).toBeVisible();
  },
);

test(
  'a search of two letters replaces the results of the previous one',
  { tag: '@once' },
  async ({ page, signIn }) => {
    await signIn('anna.reed', withSelectedGroup('502', 'Sales Interns'));
    // Each row names a page, a first search, a second one of two letters, and a result of the
    // second. If the page ignored such short searches, the first results would stay and never
    // reach a count of 0.
    for (const [address, first, second, result] of [
      ['/gss/groups/502/members/add', 'okafor', 'Ac', /^Ada Acker/],
      ['/gss/groups', 'old printers', 'qu', /^Quay Partners/],
    ] as const) {
      await page.goto(address);
      // The search terms are in lower case and the names on the buttons aren't, hence the "i". The
      // terms can be used as patterns directly because they contain no special characters.
      const found = page.getByRole('main').getByRole('button', { name: new RegExp(first, 'i') });
      await page.getByRole('searchbox').fill(first);
      await expect(found.first()).toBeVisible();
      await page.getByRole('searchbox').fill(second);
      await expect(found).toHaveCount(0);
      await expect(page.getByRole('button', { name: result }).first()).toBeVisible();
    }
  },
);

test(
  'a search typed while the page is still opening is kept',
  { tag: '@once' },
  async ({ page, signIn }) => {
    await signIn('anna.reed', withSelectedGroup('505', 'Crane Club'));
    // An init script runs before the scripts of the page, so the observer is already waiting when
    // the app creates the input. It types once, as soon as the input exists, and stops observing
    // so that later changes don't type again.
    await page.addInitScript(() => {
      const observer = new MutationObserver(() => {
        const input = document.querySelector<HTMLInputElement>('app-group-user-selection input');
        if (!input) return;
        observer.disconnect();
        input.value = 'nora.park';
        // Setting the value from a script fires no event. Without this one, the app wouldn't learn
        // of the text.
        input.dispatchEvent(new Event('input', { bubbles: true }));
      });
      observer.observe(document, { subtree: true, childList: true });
    });
    await page.goto('/gss/groups/505/owners/edit');
    await expect(page.locator('app-group-user-selection .open')).toHaveText(['Nora Park']);
  },
);

// Each row holds the name of a list, the path of the request for what can be added to it, and two
// groups to visit in turn. The list is part of the title because Playwright demands unique titles
// within a file.
for (const [list, offered, first, second] of [
  ['Users', '/availableUsers', /^Sales Interns/, /^Crane Club/],
  ['Nested Groups', '/availableGroups', /^Crane Club/, /^Sales Team West/],
] as const)
  test(
    `after going back, "Add" excludes the contents of the displayed group: ${list}`,
    { tag: '@once' },
    async ({ page, sentRequests, signIn }) => {
      // Returns one exclusion list for each request, in the order of sending. A body without such
      // a list counts as excluding nothing.
      const excluded = async () => {
        const requests = await sentRequests<Record<string, string[]>>(offered);
        return requests.map(({ body }) => body['listOfGuidsToExcludeFromResults'] ?? []);
      };
      await signIn('anna.reed');
      await page.goto('/gss/groups');
      for (const name of [first, second]) {
        await page.locator('app-side-menu').getByRole('button', { name: 'Modify Group' }).click();
        await page.getByRole('button', { name }).click();
        await page.getByRole('button', { name: list }).click();
        await button(page, 'Add').click();
        await page.waitForURL(/add$/);
      }
      await expect.poll(excluded).toHaveLength(2);
      // Each round of the loop makes four moves: menu, group, list and "Add". Four entries back
      // from the second "Add" page is thus the first one, which must send a third request.
      await page.evaluate(() => history.go(-4));
      await expect.poll(excluded).toHaveLength(3);
      const [ofFirst, ofSecond, afterBack] = await excluded();
      // If the two groups had the same contents, the next check would also pass with the list of
      // the wrong group.
      expect(ofFirst).not.toEqual(ofSecond);
      expect(afterBack).toEqual(ofFirst);
    },
  );

test('rows stay in place when the first one is selected', async ({ page, signIn }) => {
  await signIn('anna.reed', withSelectedGroup('502', 'Sales Interns'));
  // Selecting a row brings up a "Remove" button, which must not push the rows down. The test waits
  // for that button before it measures again, since otherwise it could measure a layout that
  // hasn't changed yet.
  const staysInPlace = async (name: RegExp) => {
    const row = page.getByRole('button', { name });
    await expect(row).toBeVisible();
    const before = await row.boundingBox();
    await row.click();
    await expect(page.getByRole('button', { name: /^Remove / })).toBeVisible();
    expect(await row.boundingBox()).toEqual(before);
  };
  await page.goto('/gss/groups/502/members/add');
  await staysInPlace(/^Ada Acker/);
  await page.goto('/gss/groups/add-members');
  await staysInPlace(/^Night Shift/);
  await button(page, 'Next').click();
  await staysInPlace(/^Ada Acker/);
});

test(
  'a search that has just been typed also filters the nested groups to remove',
  { tag: '@once' },
  async ({ page, signIn }) => {
    await signIn('anna.reed', withSelectedGroup('501', 'Sales Team West'));
    await page.goto('/gss/groups/501/group-memberships');
    await page.getByText('Finance Core').waitFor();
    await page.getByRole('searchbox').fill('interns');
    // "Remove" is pressed without waiting for the list to be filtered, so the text has to be
    // carried over even if the search hasn't run yet.
    await button(page, 'Remove').click();
    await button(page, 'Select Sales Interns').waitFor();
    await button(page, 'Select All').click();
    // The group has two memberships. "Select All" gives 1 only if the search applies on this page
    // too.
    await expect(page.getByText(/: 1 Selected$/)).toBeVisible();
    await button(page, 'Back').click();
    // The list is as the user left it.
    await expect(page.getByText('2 Group Membership(s)')).toBeVisible();
    await expect(page.getByRole('searchbox')).toHaveValue('interns');
    // The heading still counts both memberships, while the search hides this one.
    await expect(page.getByText('Finance Core')).toHaveCount(0);
  },
);
