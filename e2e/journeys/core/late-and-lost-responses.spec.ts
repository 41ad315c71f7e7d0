/*
 * Checks what users are told, and what the page shows, when the response to a change is late, lost
 * or a refusal, or when they reload or leave in the meantime. Tables describe the changes by user,
 * address, steps and request path, and loops turn each entry into a test. Such a test signs in,
 * opens the address, arranges the fate of the request, performs the steps and then checks messages
 * and page. The arrangement has to precede the steps, because it must be in place when the request
 * leaves. Changes that several loops need come from a shared table, and some entries here override
 * parts of them.
 */
import type { Page } from '@playwright/test';
import { press, userChanges, type UserChange } from '../../user-changes';
import { expect, holdRequest, test } from '../../fixture';
import { withSelectedGroup } from '../../pages/group-people';
import { exactField } from '../../pages/controls';

interface LostChange extends UserChange {
  /**
   * Limits the lost response to one HTTP method, for paths that the page may also use for reading.
   */
  method?: string;
  /** Message that is displayed instead of the general one. */
  message?: string;
  /** Checks that the page shows the completed change, at once or after a moment. */
  expectCompleted?: (page: Page) => Promise<unknown>;
}

const row = (page: Page, text: string) => page.locator('app-row-actions', { hasText: text });
/**
 * The pattern accepts "Night Shift" alone or followed by " members", but not a longer group name
 * that begins the same. The name becomes part of the pattern as it is, so it must not contain
 * special characters.
 */
const group = (page: Page, name: string) =>
  page.getByRole('button', { name: new RegExp(`^${name}( members|$)`) });
/**
 * Takes the text first and the page later, so that the result can stand in a table as a finished
 * check. The decide functions below work in the same way.
 */
const expectGone = (text: string) => (page: Page) => expect(row(page, text)).toHaveCount(0);

async function openInformation(page: Page) {
  await group(page, 'Night Shift').click();
  await press(page, 'Information');
}

/** Decides on a row by keyboard. */
const decide = (text: string, action: string) => async (page: Page) => {
  await row(page, text)
    .first()
    .getByRole('button', { name: /^Actions for/ })
    .press('Enter');
  await press(page, action);
  await confirm(page, action);
};

async function confirm(page: Page, action: string) {
  // Another modal, such as a menu that is closing, may still be present. Only the one with a text
  // field is the form for the comment.
  const form = page.locator('ion-modal').filter({ has: page.getByRole('textbox') });
  await form.getByRole('textbox', { name: 'Comments' }).fill('As discussed');
  await form.getByRole('button', { name: action, exact: true }).click();
}

/**
 * Uses the buttons in the footer after opening an item, where decide uses the menu of the row.
 * Both ways end in the same form, so confirm completes them.
 */
const decideSeveral = (text: string, action: string) => async (page: Page) => {
  await page.locator('ion-item', { hasText: text }).locator('button.open').first().click();
  await page.locator('ion-footer').getByRole('button', { name: action }).last().click();
  await confirm(page, action);
};

const decideOnDetailsPage = (text: string, action: string) => async (page: Page) => {
  await row(page, text).first().locator('button.open').click();
  await page.locator('ion-footer').getByRole('button', { name: action }).click();
  await confirm(page, action);
};

const expectDecided = async (page: Page) => {
  await expect(page.getByText('This no longer needs your decision.')).toBeVisible();
  await expect(page.locator('ion-footer').getByRole('button')).toHaveCount(0);
  // The focus was on one of these buttons, so it must have moved to a visible element.
  await expect(page.locator('ion-modal')).toHaveCount(0);
  const focus = page.locator(':focus').first();
  // An element below the visible area has a top of at least the viewport height. With a height of
  // 800, a top of 799 passes and 800 fails. If nothing had the focus, the evaluation would find no
  // element and the test would fail too.
  const top = await focus.evaluate((element) => element.getBoundingClientRect().top);
  expect(top).toBeLessThan(page.viewportSize()!.height);
};

const OWN_PASSWORD =
  "We couldn't confirm the change. Your new password may already work, so try it first.";

/**
 * Each key completes the title "if … gets no response", so it has to read as an activity. An entry
 * that spreads a shared change keeps whatever it doesn't override. Moving a user, for example,
 * keeps the user and the request path of changing an expiration. An entry without expectCompleted
 * is checked for its message only.
 */
const lostChanges: Record<string, LostChange> = {
  'removing access': userChanges['removing access'],
  'changing an expiration': { ...userChanges['changing an expiration'], method: 'POST' },
  'moving a user to another OU': {
    ...userChanges['changing an expiration'],
    address: '/lcm/move-ou',
    submit: async (page) => {
      await exactField(page, 'Destination OU').fill('fin');
      await press(page, 'harbor.test/Finance');
      await press(page, 'Continue');
    },
    method: 'POST',
    expectCompleted: (page) =>
      expect(page.getByRole('definition')).toHaveText('harbor.test/Finance'),
  },
  'changing direct reports': {
    ...userChanges['changing an expiration'],
    address: '/lcm/direct-reports',
    submit: async (page) => {
      // The same label is pressed twice: once before a person is chosen and once after it. The
      // order of the names is therefore part of the steps.
      for (const name of ['Remove', 'Victor Young', 'Remove', 'Review', 'Confirm'])
        await press(page, name);
    },
    requestPath: '/users/tina.vale',
    method: 'PATCH',
    // A count of zero shows that the removal is no longer waiting to be sent.
    expectCompleted: (page) => expect(page.getByText('Users Removed ( 0 )')).toBeVisible(),
  },
  'creating a group': userChanges['creating a group'],
  'deleting a group': {
    ...userChanges['deleting a group'],
    expectCompleted: async (page) => {
      // Another group must be visible first. In a list that hasn't loaded yet, the deleted group
      // would be absent as well, and the next check would prove nothing.
      await expect(group(page, 'Crane Club')).toBeVisible();
      await expect(group(page, 'Sales Team West')).toHaveCount(0);
    },
  },
  'unlocking an account for a caller': userChanges['unlocking an account for a caller'],
  'unenrolling a caller': userChanges['unenrolling a caller'],
  'starting a batch job': {
    userId: 'mia.nash',
    address: '/hd/batch-password-reset',
    submit: async (page) => {
      await page.getByRole('link', { name: /^Crane crew/ }).click();
      await press(page, 'Execute');
    },
    requestPath: '/execute',
    expectCompleted: (page) =>
      expect(page.locator('app-batch-detail').getByText('Finished.')).toBeVisible(),
  },
  'changing a password for a caller': {
    userId: 'gail.hunt',
    address: '/hd/change/user-selector',
    submit: async (page) => {
      await exactField(page, 'Enter managed user email').fill('jon.kane');
      await page.getByRole('button', { name: 'HARBOR\\jon.kane' }).click();
      for (const name of ['New Password:', 'Confirm:'])
        await page.getByLabel(name).fill('Blue-Whale-7');
      await press(page, 'Continue');
    },
    requestPath: '/helpdesk-action/change-password',
  },
  'changing a password': { ...userChanges['changing a password'], message: OWN_PASSWORD },
  'deciding a request': {
    userId: 'olga.park',
    address: '/approver/requests',
    submit: decide('VPN Access', 'Approve'),
    requestPath: '/requestdecision',
    expectCompleted: expectGone('VPN Access'),
  },
  'deciding several requests': {
    userId: 'olga.park',
    address: '/approver/requests/edit?viewType=List&selectedView=Requestor',
    submit: decideSeveral('VPN Access', 'Approve'),
    requestPath: 'requestdecision',
    expectCompleted: expectGone('VPN Access'),
  },
  'deciding a legacy assignment': {
    userId: 'olga.park',
    address: '/ag/v2/assignments',
    submit: decide('Wind Alerts', 'Approve'),
    requestPath: '/requestdecision',
    expectCompleted: expectGone('Wind Alerts'),
  },
  'deciding an assignment': {
    userId: 'olga.park',
    address: '/ag/v3/assignments',
    submit: decide('Access Audit - Ledger Admin', 'Approve'),
    requestPath: '/Decision',
    // Another user has an assignment of the same name.
    expectCompleted: (page) => expect(row(page, 'Access Audit - Ledger Admin')).toHaveCount(1),
  },
  'deciding a legacy assignment on its details page': {
    userId: 'olga.park',
    address: '/ag/v2/assignments',
    submit: decideOnDetailsPage('Wind Alerts', 'Approve'),
    requestPath: '/requestdecision',
    expectCompleted: expectDecided,
  },
  'deciding an assignment on its details page': {
    userId: 'olga.park',
    address: '/ag/v3/assignments',
    submit: decideOnDetailsPage('Access Audit - Ledger Admin', 'Approve'),
    requestPath: '/Decision',
    expectCompleted: expectDecided,
  },
  'hiding an application': {
    userId: 'anna.reed',
    address: '/sso/dashboard',
    submit: async (page) => {
      await press(page, 'Edit');
      await expect(page).toHaveURL('/sso/edit');
      // The previous page below has a tile of the same name.
      await page.locator('[aria-label=Wiki][aria-pressed]').click();
      for (const name of ['Hide', 'Done']) await press(page, name);
    },
    requestPath: '/updateInstanceHiddenAttribute',
    // Pressing "Done" again must not show the application again.
    expectCompleted: async (page) => {
      await press(page, 'Done');
      await expect(page).toHaveURL('/sso/dashboard');
      await expect(page.locator('app-sso-app-list').getByText('Wiki')).toHaveCount(0);
    },
  },
  'deleting several groups': {
    userId: 'nora.park',
    address: '/gss/groups/delete',
    submit: async (page) => {
      for (const name of ['Crane Club', 'Night Shift']) await group(page, name).click();
      for (const name of ['Continue', 'Yes', 'No', 'Delete']) await press(page, name);
    },
    requestPath: '/deletegroup/multiple',
    expectCompleted: (page) => expect(group(page, 'Crane Club')).toHaveCount(0),
  },
  'renaming a selected group': {
    userId: 'nora.park',
    address: '/gss/groups/rename',
    submit: async (page) => {
      await group(page, 'Crane Club').click();
      for (const name of ['Continue', 'No']) await press(page, name);
      await exactField(page, 'Group Name').fill('Crane Team');
      await press(page, 'Confirm');
    },
    requestPath: '/renamegroup/505',
    // The name is checked on the button that removes the group from the selection, so the
    // selection must have taken over the new name.
    expectCompleted: (page) =>
      expect(page.getByRole('button', { name: 'Remove Crane Team' })).toBeVisible(),
  },
  'completing a work item': {
    userId: 'olga.park',
    address: '/grantor/list',
    submit: decideOnDetailsPage('Gate Key', 'Done'),
    requestPath: '/requestdecision',
    expectCompleted: async (page) => {
      await expectDecided(page);
      await page.goBack();
      // The other work item shows that the list is displayed again, which gives meaning to the
      // absence of "Gate Key" in the next check.
      await expect(row(page, 'Locker')).toBeVisible();
      await expectGone('Gate Key')(page);
    },
  },
  enrolling: {
    userId: 'cora.diaz',
    address: '/pm/enrollment',
    submit: async (page) => {
      const answers = {
        'favorite color': 'blue',
        'city were you born': 'oslo',
        'first pet': 'rex',
      };
      // The outer entries() adds a position that starts at 0. The first round has at = 0,
      // "favorite color" and "blue", and so fills "Question 1" and "Answer 1".
      for (const [at, [question, answer]] of Object.entries(answers).entries()) {
        await page.getByRole('button', { name: `Question ${at + 1}` }).click();
        await page.getByText(question).click();
        // The list of questions has to be gone before the answer is typed, as it may still cover
        // the field.
        await expect(page.locator('app-pick-list-modal')).toHaveCount(0);
        await page.getByRole('textbox', { name: `Answer ${at + 1}` }).fill(answer);
      }
      await press(page, 'Continue');
    },
    requestPath: '/KEYHOLD/validatequestions',
  },
  'changing a campaign': {
    userId: 'owen.park',
    address: '/ag/campaign/create?id=302',
    submit: async (page) => {
      await press(page, 'Name/Date');
      await exactField(page, 'Name:').fill('Late Spring Audit');
      await press(page, 'Next');
      await press(page, 'Done');
    },
    requestPath: '/CampaignTemplate',
    method: 'PATCH',
    expectCompleted: async (page) => {
      // The section is opened again, so the name is read from a form that is displayed anew and
      // not from the field that was just filled.
      await press(page, 'Name/Date');
      await expect(exactField(page, 'Name:')).toHaveValue('Late Spring Audit');
    },
  },
  "changing a group's description": {
    userId: 'anna.reed',
    address: '/gss/groups',
    submit: async (page) => {
      await openInformation(page);
      await exactField(page, 'Description:').fill('For the day shift');
      await press(page, 'Save');
    },
    requestPath: '/504/owners',
    method: 'PATCH',
    expectCompleted: async (page) => {
      // Leaving the form brings the details into view. The text must have arrived there, while the
      // field would contain it in any case because the test typed it.
      await press(page, 'Cancel');
      await expect(page.locator('app-group-detail')).toContainText('For the day shift');
    },
  },
  'importing assignments': {
    userId: 'owen.park',
    address: '/ag/campaign/assignment-import/create',
    submit: async (page) => {
      await exactField(page, 'Enter Campaign Import File Name').fill('July');
      await page.getByLabel('Assignment file').setInputFiles({
        name: 'July.csv',
        mimeType: 'text/csv',
        buffer: Buffer.from('login,First,Last,Phone\n'),
      });
      // "Phone" is the fourth column in the header of the file. Its appearance shows that the file
      // has been read, which must happen before the next step.
      await expect(page.getByText('4. Phone')).toBeVisible();
      await press(page, 'Next');
    },
    requestPath: '/AssignmentImport',
    method: 'POST',
    expectCompleted: (page) =>
      expect(exactField(page, 'Enter Campaign Import File Name')).toHaveValue('July'),
  },
  'generating a report': {
    userId: 'owen.park',
    address: '/reports/v2/list',
    submit: async (page) => {
      await press(page, 'Camp.');
      await press(page, 'Open Assignments on a Day');
      await press(page, 'Select a date');
      await press(page, 'OK');
      // After a dialog has closed, the page below ignores presses for a moment.
      await expect(page.getByRole('button', { name: 'OK', exact: true })).toHaveCount(0);
      await press(page, 'Generate report');
      await press(page, 'Generate PDF');
    },
    requestPath: '/enqueue/422',
    expectCompleted: (page) =>
      expect(page.getByRole('button', { name: 'Generate report' })).toBeVisible(),
  },
};

// The loop only fixes the order: sign in, open the page, arrange the loss, submit, and then check
// the message and the page.
for (const [name, change] of Object.entries(lostChanges)) {
  const { userId, stored, address, submit, requestPath, method, message, expectCompleted } = change;
  test(
    `if ${name} gets no response, a message says that it may be done, and the page shows whether it is`,
    { tag: '@once' },
    async ({ page, signIn, forceResponse }) => {
      await signIn(userId, { stored });
      await page.goto(address);
      await forceResponse({ path: requestPath, method, isLost: true });
      await submit(page);
      const text =
        message ??
        "We couldn't confirm this. It may already be done, so check before you try again.";
      await expect(page.getByText(text)).toBeVisible();
      // The outcome is unknown, so no text may claim a failure. This runs after the expected
      // message has appeared, when a wrong message beside it would be visible.
      await expect(page.getByText(/wrong|error occurred|not changed|permission/i)).toHaveCount(0);
      const dialog = page.locator('ion-modal.feedback-alert-modal');
      // The message isn't necessarily in a dialog. The count is taken without waiting, which is
      // enough here because the text is already visible.
      if (await dialog.count()) await press(page, 'OK');
      await expectCompleted?.(page);
    },
  );
}

for (const name of ['removing access', 'creating a group'] as const) {
  const { userId, stored, address, submit, requestPath, resultMessage } = userChanges[name];
  test(
    `if a reload interrupts ${name}, a message says that the outcome is unknown`,
    { tag: '@once' },
    async ({ page, signIn, answerDialog }) => {
      await signIn(userId, { stored });
      await page.goto(address);
      // The promise is kept and not awaited yet. It settles only when the request is made, and
      // submit is what causes the request.
      const request = holdRequest(page, `**${requestPath}*`);
      await submit(page);
      // A browser may cancel the request before the page has unloaded.
      await (await request).abort();
      await page.reload();
      // The message has to appear after the reload, so the application must remember the pending
      // change outside the page's memory.
      await answerDialog("We couldn't confirm");
      // The aborted request never reached the server, so the same steps can be repeated and must
      // now end with the normal result.
      await submit(page);
      await answerDialog(resultMessage);
    },
  );
}

test(
  "a group shows the server's current values after a reload has interrupted its change",
  { tag: '@once' },
  async ({ page, signIn, answerDialog }) => {
    const { userId, address, submit, expectCompleted } =
      lostChanges["changing a group's description"];
    await signIn(userId);
    await page.goto(address);
    const request = holdRequest(page, /\/504\/owners$/);
    await submit(page);
    // This sends the request to the server but doesn't pass the response on to the page. The
    // change is therefore done although the page can't know it, unlike after an abort.
    await (await request).fetch();
    await page.reload();
    await answerDialog("We couldn't confirm");
    // This check begins by pressing "Cancel", so it relies on the form being open again after the
    // reload. It then reads the new description from the group's details.
    await expectCompleted!(page);
  },
);

/** Values that the user restores after a message that there was no response. */
const restoredValues: Record<
  string,
  Pick<UserChange, 'userId' | 'stored' | 'address'> & {
    /**
     * Leads from the address to the field, for pages that don't show it at once.
     */
    open?: (page: Page) => Promise<unknown>;
    name: string;
    wrong: string;
    send: (page: Page) => Promise<unknown>;
    path: string;
    /** Returns to the field after the message. */
    returnToField?: (page: Page) => Promise<unknown>;
    /**
     * Gives the part of the request body that must carry the value. In the profile, "Vole" becomes
     * { lastName: 'Vole' }, and further fields in the body are allowed.
     */
    requestFields: (value: string) => Record<string, unknown>;
    done: string;
  }
> = {
  'in a profile': {
    ...userChanges['changing an expiration'],
    address: '/lcm/update-profile',
    name: 'Last Name',
    wrong: 'Vole',
    send: (page) => press(page, 'Save'),
    path: '/users/tina.vale',
    requestFields: (lastName) => ({ lastName }),
    done: 'You have successfuly updated',
  },
  'of a group': {
    userId: 'anna.reed',
    address: '/gss/groups',
    open: openInformation,
    name: 'Description:',
    wrong: 'For the day shift',
    send: (page) => press(page, 'Save'),
    path: '/504/owners',
    requestFields: (description) => ({ description }),
    done: 'Success!',
  },
  'of a campaign': {
    userId: 'owen.park',
    address: '/ag/campaign/create?id=302',
    open: (page) => press(page, 'Name/Date'),
    name: 'Name:',
    wrong: 'Late Spring Audit',
    send: async (page) => {
      await press(page, 'Result');
      await press(page, 'Done');
    },
    // Sending leaves the section with the field, so it has to be opened again before the value can
    // be restored.
    returnToField: (page) => press(page, 'Name/Date'),
    path: '/CampaignTemplate',
    requestFields: (name) => ({ name }),
    done: 'Campaign successfully edited!',
  },
  'of an application': {
    userId: 'anna.reed',
    address: '/sso/dashboard',
    open: async (page) => {
      await press(page, 'Edit');
      await expect(page).toHaveURL('/sso/edit');
      await page.locator('[aria-label=Wiki][aria-pressed]').click();
      await press(page, 'Account');
      // A filled password shows that the account's data has arrived, so late data can't overwrite
      // the username that is typed next.
      await expect(exactField(page, 'Password')).not.toHaveValue('');
    },
    name: 'Username',
    wrong: 'anna.red',
    send: (page) => press(page, 'Done'),
    path: '/updateInstanceCredentials',
    requestFields: (targetUser) => ({ targetUser }),
    done: 'Okay, got it username and password saved.',
  },
};

for (const [where, change] of Object.entries(restoredValues)) {
  const {
    userId,
    stored,
    address,
    open,
    name,
    wrong,
    send,
    returnToField,
    path,
    requestFields,
    done,
  } = change;
  test(
    `a value ${where} is sent again if the user restores it after a lost response`,
    { tag: '@once' },
    async ({ page, signIn, forceResponse, sentRequests, answerDialog }) => {
      await signIn(userId, { stored });
      await page.goto(address);
      await open?.(page);
      // Reading a field doesn't wait for its content. Without this check, the original could be
      // read as empty before the data has loaded.
      await expect(exactField(page, name)).not.toHaveValue('');
      const original = await exactField(page, name).inputValue();
      await exactField(page, name).fill(wrong);
      // The entries differ in the method they use, so the loss is arranged for both. The second
      // attempt has to be answered normally, since it must end with the success message.
      await forceResponse({ path, method: 'PATCH', isLost: true });
      await forceResponse({ path, method: 'POST', isLost: true });
      await send(page);
      await answerDialog('check before you try again');
      await returnToField?.(page);
      await exactField(page, name).fill(original);
      await send(page);
      await answerDialog(done);
      // Requests without a body, such as reads of the same path, contribute nothing to the list.
      const bodies = (await sentRequests(path)).flatMap(({ body }) => body || []);
      // Exactly two bodies are expected, the wrong value first and the original second. An
      // application that still compared the field with the value it loaded at first would see no
      // difference after the restoration and would send only one.
      expect(bodies).toEqual(
        [wrong, original].map((value) => expect.objectContaining(requestFields(value))),
      );
    },
  );
}

for (const [name, change] of Object.entries<UserChange>(userChanges)) {
  // The rest object collects what remains of the entry, including the result message and its
  // button, which are used only after the user has left.
  const { userId, stored, address, submit, requestPath, ...end } = change;
  test(
    `a user who leaves the page while ${name} sees the result and stays on the new page`,
    { tag: '@once' },
    async ({ page, signIn, forceResponse, sentRequests, answerDialog }) => {
      await signIn(userId, { stored });
      await page.goto(address);
      // The delay leaves two seconds in which the user can reach the other page before the result
      // arrives.
      await forceResponse({ path: requestPath, delayMs: 2000 });
      await submit(page);
      // If the user leaves while a new password is still being checked, nothing is changed.
      await expect.poll(() => sentRequests(requestPath)).not.toEqual([]);
      await page.getByRole('button', { name: 'Edit profile' }).click();
      await expect(page).toHaveURL('/profile');
      // A change without a result message has nothing to display, so its success is read from the
      // status of the latest request.
      if (end.resultMessage) await answerDialog(end.resultMessage, end.resultButton);
      else
        await expect.poll(async () => (await sentRequests(requestPath)).at(-1)?.status).toBe(200);
      // Gives the application time to navigate by mistake.
      await page.waitForTimeout(500);
      await expect(page).toHaveURL('/profile');
    },
  );
}

/**
 * These changes all concern group 501 and run as the same user, so the entries name neither. The
 * group is selected through the stored state at sign-in.
 */
const refusedChanges: Record<
  string,
  { address: string; path: string; submit: (page: Page) => unknown }
> = {
  'changing properties': {
    address: '/gss/groups/501/properties',
    path: '/501/owners',
    async submit(page) {
      await page.getByRole('textbox', { name: 'Description' }).fill('All who sell');
      await press(page, 'Save');
    },
  },
  'adding a nested group': {
    address: '/gss/groups/501/group-memberships/add',
    path: '/501/groupMembers',
    async submit(page) {
      for (const name of ['Select Crane Leads', 'Save', 'OK']) await press(page, name);
    },
  },
  'renaming a group': {
    address: '/gss/groups/rename',
    path: '/renamegroup/501',
    async submit(page) {
      await page.getByRole('button', { name: /^Sales Team West/ }).click();
      for (const name of ['Continue', 'No']) await press(page, name);
      await page.getByRole('textbox', { name: 'Group Name' }).fill('Sales West');
      await press(page, 'Confirm');
    },
  },
};

for (const [name, { address, path, submit }] of Object.entries(refusedChanges)) {
  test(
    `if ${name} fails after the user has left the page, the message names the group`,
    { tag: '@once' },
    async ({ page, signIn, forceResponse, sentRequests, answerDialog }) => {
      await signIn('nora.park', withSelectedGroup('501', 'Sales Team West'));
      await page.goto(address);
      // The refusal is expressed in the body. Its message must reach the user together with the
      // name of the group, since the page no longer shows which group was meant.
      const body = { responseCode: -550, message: 'The directory says no.' };
      await forceResponse({ path, method: 'PATCH', delayMs: 2000, body });
      await forceResponse({ path, method: 'POST', delayMs: 2000, body });
      await submit(page);
      // The page may read from the same path, so a GET doesn't count. Only another method shows
      // that the change is on its way and that the user can leave without preventing it.
      await expect
        .poll(async () => (await sentRequests(path)).some((each) => each.method !== 'GET'))
        .toBe(true);
      await page.getByRole('button', { name: 'Edit profile' }).click();
      await expect(page).toHaveURL('/profile');
      // The s flag lets the dot match line breaks, so the name and the reason may be on different
      // lines of the message.
      await answerDialog(/Sales Team West.*The directory says no/s);
    },
  );
}

test(
  "a user who leaves a group before a question about it appears isn't asked later",
  { tag: '@once' },
  async ({ page, signIn }) => {
    await signIn('nora.park');
    await page.goto('/gss/groups');
    const group = page.getByRole('button', { name: /Night Shift/ });
    await group.click();
    await press(page, 'Actions');
    // The check of the user's rights is held back, so the question that depends on it can't appear
    // before the user has left.
    const held = holdRequest(page, /\/isAdmin/);
    await press(page, 'Rename');
    const question = await held;
    await page.goBack();
    // The same group is opened again on purpose. A late question would then seem to fit the page,
    // although it belongs to the earlier visit.
    await group.click();
    await expect(page.getByRole('button', { name: 'Actions' })).toBeEnabled();
    await question.continue();
    // Gives the question time to appear.
    await page.waitForTimeout(700);
    await expect(page.locator('ion-modal')).toHaveCount(0);
  },
);

// Each entry gives a list, a row in it and the element that shows the row's details. The lists
// mark rows as read through different paths, which the pattern in the test covers together.
for (const [address, name, opened] of [
  ['/approver/requests', 'VPN Access', 'app-approver-detail'],
  ['/grantor/list', 'Locker', 'app-grantor-detail'],
  ['/ag/v2/assignments', 'Load Plans', 'app-ag-detail'],
  ['/ag/v3/assignments', 'Access Audit - Ledger Admin', 'app-assignment-detail'],
])
  test(
    `opening a row in ${address} doesn't wait for its read mark, and a failed mark isn't reported`,
    { tag: '@once' },
    async ({ page, signIn }) => {
      await signIn('olga.park');
      await page.goto(address);
      const held = holdRequest(page, /\/read\/|FlagHistory/);
      const row = page.locator('app-row-actions', { hasText: name }).first();
      await row.locator('button.open').click();
      const marking = await held;
      await page.locator(`${opened} ion-footer`).getByRole('button').first().click();
      const dialog = page.locator('ion-modal', { has: page.locator('app-decision-fields') });
      // The request for the read mark is still held at this point, so a visible dialog proves that
      // neither the details nor the decision waited for it.
      await expect(dialog).toBeVisible();
      await marking.abort();
      await page.waitForTimeout(500);
      // The one remaining modal is the decision dialog. A report about the failed mark would make
      // it two.
      await expect(page.locator('ion-modal')).toHaveCount(1);
    },
  );

test(
  'after a minute without a response, a message appears, and the list updates when the response arrives',
  { tag: '@once' },
  async ({ page, signIn, answerDialog }) => {
    const row = page.locator('app-row-actions', { hasText: 'VPN Access' });
    const form = page.locator('app-approver-action-modal');
    // The clock has to be replaced before the application loads, so that its timers follow the
    // simulated time.
    await page.clock.install();
    await signIn('olga.park');
    await page.goto('/approver/requests');
    await row.getByRole('button', { name: /^Actions for/ }).press('Enter');
    await press(page, 'Approve');
    const held = holdRequest(page, /\/requestdecision/);
    await form.getByRole('button', { name: 'Approve' }).click();
    const decision = await held;
    await expect(form).toHaveCount(0);
    // Skips just over a minute of simulated time, so the limit passes without the test waiting for
    // it.
    await page.clock.fastForward(61_000);
    await answerDialog("We couldn't confirm");
    await expect(page.getByRole('status', { name: 'Loading' })).toHaveCount(0);
    // The outcome is still open, so the row must not disappear merely because the form has closed.
    await expect(row).toBeVisible();

    // Only now does the request go on to the server. Its late success must remove the row without
    // another message.
    await decision.continue();
    await expect(row).toHaveCount(0);
    await expect(page.locator('ion-modal')).toHaveCount(0);
  },
);
