/*
 * Goes through the steps of the campaign form to create a campaign, to edit an existing one and to
 * return to an unfinished one. The tests move with "Next" or the names of the steps, and leave the
 * form by Back, a reload or the menu to see which entries survive. Where a campaign is saved, the
 * recorded request is compared with the entries, because the success message doesn't tell what was
 * sent. The tests that edit use campaign 302, and each test signs in by itself.
 */
import { expect, test } from '../../fixture';
import { button, exactField } from '../../pages/controls';

test('a campaign is created in five steps, and can be sent again after a lost response', async ({
  forceResponse,
  page,
  sentRequests,
  signIn,
  answerDialog,
}) => {
  await signIn('owen.park');
  await page.goto('/ag/campaign/dashboard');
  await button(page, 'Create campaign').click();
  // This turns evidence off for the decisions, and the template must say so later. Files can still
  // be attached to the campaign itself, as the last step shows.
  await page.getByRole('switch', { name: 'Evidence Allowed' }).click();
  await expect(page.getByRole('columnheader', { name: 'Require Evidence' })).toHaveCount(0);
  // The names of the steps allow jumps, but a jump to the end must stop as long as no privilege or
  // role is selected.
  await button(page, 'Result').click();
  await answerDialog('Select at least one privilege or role before moving forward.');

  await button(page, 'Roles').click();
  await page.getByRole('checkbox', { name: 'Accountant' }).click();
  await button(page, 'Next').click();
  await button(page, /^City:/).click();
  await page.getByRole('checkbox', { name: 'Oslo' }).click();
  await button(page, 'Done').click();
  await expect(button(page, 'City: Oslo')).toBeVisible();
  await button(page, 'Next').click();

  await exactField(page, 'Name:').fill('Autumn Audit');
  await exactField(page, 'Description:').fill('Who keeps the books');
  await page.locator('ion-select', { hasText: 'Auditor:' }).click();
  await page.getByRole('radio', { name: 'Specific User' }).click();
  await page.getByRole('searchbox').fill('rita');
  await page.locator('app-party-picker').getByText('Rita Shaw').click();
  await expect(button(page, 'Remove Rita Shaw')).toBeVisible();
  await button(page, /^End Date/).click();
  // Sets the date on the calendar element itself instead of paging through the months. Next year
  // keeps the date in the future: a run in 2026 selects 2027-12-24.
  await page.locator('ion-datetime').evaluate((calendar: HTMLIonDatetimeElement) => {
    calendar.value = `${new Date().getFullYear() + 1}-12-24T12:00:00`;
  });
  await button(page, 'OK').click();
  await button(page, 'Next').click();

  await page.getByLabel('Add evidences').setInputFiles({
    name: 'why.txt',
    mimeType: 'text/plain',
    buffer: Buffer.from('The auditors asked for it.'),
  });
  // The reload below must not come before the file has been accepted, or there would be nothing to
  // restore.
  await expect(button(page, 'Remove why.txt')).toBeVisible();
  // Phones may unload a page while the user selects a file.
  await page.reload();
  await button(page, 'Result').click();
  // The template may have been saved although its answer is lost, so the message asks the user to
  // check first, and the entries have to stay available.
  await forceResponse({ path: '/CampaignTemplate', isLost: true });
  await button(page, 'Done').click();
  await answerDialog('check before you try again');
  await button(page, 'Set up').click();
  await expect(page.locator('[aria-current=step]')).toHaveText('Set up');
  await page.goBack();
  // After a normal visit, this button starts a new campaign. After an attempt with an unknown
  // result, it must bring the entries back, including the file.
  await button(page, 'Create campaign').click();
  await button(page, 'Result').click();
  await expect(button(page, 'Remove why.txt')).toBeVisible();
  await button(page, 'Done').click();
  await answerDialog('Campaign successfully created!');
  await expect(page).toHaveURL('/ag/campaign/dashboard');

  const [{ body: template }] = await sentRequests('/CampaignTemplate');
  // Further properties are ignored, but the length of an array has to match. So exactly one role
  // and one filter may be sent.
  expect(template).toMatchObject({
    ...{ name: 'Autumn Audit', campaignType: 1, evidenceAllowed: false },
    ...{ auditorAnalystType: 6, auditorDomain: 'HARBOR', auditorUserId: 'rita.shaw' },
    auditItems: [{ sourceId: '331', entitlementType: 1 }],
    auditItemFilters: [{ auditItemFilterType: 1, value: 'Oslo' }],
  });
  const [{ body: campaign }] = await sentRequests('/agsrv/Campaign', 'POST');
  // The ids are given by the server, and the year depends on the day of the run, so these are
  // compared loosely.
  expect(campaign).toMatchObject({
    campaignTemplateId: expect.any(Number),
    endDate: expect.stringContaining('-12-24T12:00:00'),
    evidencesIds: [expect.any(Number)],
  });
});

test(
  'changing the name of a campaign leaves everything else unchanged',
  { tag: '@once' },
  async ({ forceResponse, page, sentRequests, signIn, answerDialog }) => {
    await signIn('owen.park');
    await page.goto('/ag/campaign/create?id=302');
    await button(page, 'Name/Date').click();
    await expect(button(page, /^Start Date/)).toBeDisabled();
    await exactField(page, 'Name:').fill('Late Spring Audit');
    // Leaves the form through the menu with an unsaved name, which must be there again after Back.
    await page.locator('app-side-menu').getByText('My Apps').click();
    await expect(page).toHaveURL('/sso/dashboard');
    await page.goBack();
    await expect(exactField(page, 'Name:')).toHaveValue('Late Spring Audit');
    await button(page, 'Next').click();
    // This refusal is in the body, as "result: false". The form must show its message and keep the
    // change, so that the next "Done" can send it.
    await forceResponse({
      path: '/CampaignTemplate',
      body: { result: false, message: 'It is locked.' },
    });
    await button(page, 'Done').click();
    await answerDialog('It is locked.');
    await button(page, 'Done').click();
    await answerDialog('Campaign successfully edited!');

    const [{ body }] = await sentRequests('/CampaignTemplate', 'PATCH');
    // The test never enters a server note. It must come back unchanged with the new name, or
    // saving would lose values that the form doesn't show.
    expect(body).toMatchObject({ name: 'Late Spring Audit', serverNote: 'Kept by the server.' });

    await expect(page).toHaveURL('/ag/campaign/dashboard');
    // A saved campaign isn't offered for saving again.
    await page.goBack();
    await expect(page.locator('[aria-current=step]')).toHaveText('Set up');
  },
);

test(
  'two users change the same campaign, and the last selected auditor is saved',
  { tag: '@once' },
  async ({ context, page, signIn, answerDialog }) => {
    await signIn('owen.park');
    await page.goto('/ag/campaign/create?id=302');
    await button(page, 'Name/Date').click();
    // The first page must have loaded its campaign before the colleague changes it. Otherwise, it
    // could start with the colleague's group and there would be no conflict.
    await expect(button(page, /^Remove /).first()).toBeVisible();

    const colleague = await context.newPage();
    await colleague.goto('/ag/campaign/create?id=302');
    await button(colleague, 'Name/Date').click();
    await colleague.locator('ion-select', { hasText: 'Auditor:' }).click();
    await colleague.getByRole('radio', { name: 'Specific Group' }).click();
    await colleague.getByRole('searchbox').fill('quay');
    await colleague.locator('app-party-picker').getByText('Quay Partners').click();
    await button(colleague, 'Next').click();
    // The wait begins before the press, because a quick answer could otherwise be missed. It is
    // awaited below, so the colleague's group is stored before the first user saves.
    const saved = colleague.waitForResponse((reply) => reply.request().method() === 'PATCH');
    await button(colleague, 'Done').click();
    await saved;

    await button(page, /^Remove /)
      .first()
      .click();
    await page.getByRole('button', { name: 'Select Auditor User' }).click();
    await page.getByRole('searchbox').fill('olga');
    await page.locator('app-party-picker').getByText('Olga Park').click();
    await button(page, 'Next').click();
    const sent = page.waitForRequest((request) => request.method() === 'PATCH');
    await button(page, 'Done').click();
    // The colleague chose a group, and this page still knew the earlier auditor. The request must
    // name the user selected last, with the type that belongs to a user.
    expect((await sent).postDataJSON()).toMatchObject({
      ...{ auditorAnalystType: 6, auditorDomain: 'HARBOR', auditorUserId: 'olga.park' },
    });
    await answerDialog('Campaign successfully edited!');
  },
);

test('an unfinished campaign is restored, and "Create campaign" starts a new one', async ({
  page,
  signIn,
}) => {
  await signIn('owen.park');
  await page.goto('/ag/campaign/dashboard');
  await button(page, 'Create campaign').click();
  await button(page, 'Store').click();
  await button(page, 'Roles').click();
  await page.getByRole('checkbox', { name: 'Accountant' }).click();
  await button(page, 'Name/Date').click();
  await exactField(page, 'Name:').fill('Autumn Audit');
  const step = page.locator('[aria-current=step]');
  // Back follows the order of the steps and not the presses: "User" was skipped on the way to
  // "Name/Date", but is shown on the way back.
  for (const before of ['User', 'Store', 'Set up']) {
    await page.goBack();
    await expect(step).toHaveText(before);
  }
  await page.goBack();
  await expect(page).toHaveURL('/ag/campaign/dashboard');
  await expect(button(page, 'Create campaign')).toBeVisible();
  await page.goForward();
  await button(page, 'Name/Date').click();
  await expect(exactField(page, 'Name:')).toHaveValue('Autumn Audit');
  await page.reload();
  // A reload returns to the first step, but keeps what was entered in the others.
  await expect(step).toHaveText('Set up');
  await button(page, 'Name/Date').click();
  await expect(exactField(page, 'Name:')).toHaveValue('Autumn Audit');

  await button(page, 'Set up').click();
  await expect(step).toHaveText('Set up');
  await page.goBack();
  await button(page, 'Create campaign').click();
  await button(page, 'Store').click();
  await button(page, 'Roles').click();
  // The role was selected in the abandoned campaign. An empty checkbox shows that nothing was
  // carried over.
  await expect(page.getByRole('checkbox', { name: 'Accountant' })).not.toBeChecked();
});

test(
  "the auditor of a campaign can't be selected as its reviewer",
  { tag: '@once' },
  async ({ page, signIn }) => {
    await signIn('owen.park');
    await page.goto('/ag/campaign/create?id=302');
    await button(page, 'Name/Date').click();
    await page.locator('ion-select', { hasText: 'Reviewer:' }).click();
    await page.getByRole('radio', { name: 'Specific User' }).click();
    // The search for an auditor does find this user, in the first test. So an empty result here
    // means that the user is left out as a reviewer.
    await page.getByRole('searchbox').fill('rita.shaw');
    await expect(page.getByText('No users found.')).toBeVisible();
  },
);
