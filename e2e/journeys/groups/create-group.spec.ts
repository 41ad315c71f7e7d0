/*
 * Walks through the five steps that request a new group, and checks what survives when the user
 * goes back, reloads, changes the connector or is refused. Moving between steps goes through one
 * helper that waits for the new step. A plain button click is used where the page is expected to
 * stay or ask something first. Values entered in early steps come back in the final request, so
 * several tests end by comparing its body.
 */
import type { Page } from '@playwright/test';
import { expect, test } from '../../fixture';
import { createGroupProperties } from '../../pages/group-people';
import { GENERAL_ERROR, button } from '../../pages/controls';

/**
 * Builds the identity that the requests carry. The number is padded to 12 digits, so 30 ends in
 * 000000000030.
 */
const person = (number: number, connectorId = 4) => ({
  connectorId,
  objectGUID: `5c0e0000-0000-4000-8000-${String(number).padStart(12, '0')}`,
});

/**
 * Maps the last part of each step's address to its label in the list of steps, so one key can
 * check both.
 */
const steps = {
  properties: 'Info',
  owners: 'Owners',
  members: 'Members',
  memberships: 'Groups',
  'final-result': 'Result',
};

/**
 * Opens a step, and waits until the previous one has gone, because its buttons have the same names.
 */
async function goTo(page: Page, name: string, address: keyof typeof steps) {
  await button(page, name).click();
  await page.waitForURL(`/gss/create/${address}`);
  const present = page.getByRole('list', { name: 'Steps' }).locator('[aria-current=step]');
  // Passing an array requires exactly one current step, so the check waits while the old and the
  // new step are both present.
  await expect(present).toHaveText([steps[address]]);
}

async function pick(page: Page, field: RegExp, option: string) {
  await button(page, field).click();
  await page.locator('app-pick-list-modal').getByText(option, { exact: true }).click();
  // Until the list has closed, it could cover the next control or be mistaken for the next list.
  await expect(page.locator('app-pick-list-modal')).toHaveCount(0);
}

test('a group is requested in five steps', async ({
  forceResponse,
  page,
  sentRequests,
  signIn,
  answerDialog,
}) => {
  await signIn('anna.reed');
  await page.goto('/gss/create');
  const name = page.getByLabel('Group Name:');
  // Deleting four letters turns "Tug Boat" into "Tug ", and typing adds "Crew ". The space at the
  // end must not survive: the result and the request show GRP-Tug Crew, with a prefix that the
  // user didn't type.
  await name.fill('Tug Boat');
  for (let letters = 0; letters < 4; letters++) await name.press('Backspace');
  await name.pressSequentially('Crew ');
  await page.getByLabel('Justification:').fill('A new tug');
  await pick(page, /^Group Type:/, 'Global Security Group');
  await button(page, /^End/).click();
  await button(page, 'Set to Never').click();
  // If the check returns no result, the name must not be accepted as typed.
  await forceResponse({ path: '/general/validation', body: {} });
  // Clicks without the step helper, because the user must still be on the first step after the
  // failed check.
  await button(page, 'Next').click();
  await answerDialog('Something went wrong.');
  await goTo(page, 'Next', 'owners');

  await expect(button(page, 'Primary owner Anna Reed')).toBeVisible();
  await button(page, 'Ada Abbott').click();
  await button(page, 'Change Primary').click();
  await page.locator('app-gss-owner-modal').getByText('Ada Abbott').click();
  await button(page, 'Done').click();
  await answerDialog('Are you sure to make this owner as primary owner?');
  await goTo(page, 'Next', 'members');

  // The owners were proposed as members. Removing Ada Abbott here must not remove her as an owner,
  // which the two separate lists in the request confirm.
  await button(page, 'Remove Ada Abbott').click();
  await button(page, 'Ada Acker').click();
  await goTo(page, 'Next', 'memberships');
  await page.getByRole('searchbox').fill('interns');
  await button(page, 'Select Sales Interns').click();
  await goTo(page, 'Next', 'final-result');

  // The array is compared in order, and entries that lie between the expected ones are allowed.
  await expect(page.locator('dd')).toContainText([
    'GRP-Tug Crew',
    'harbor.test/Staff',
    /Now$/,
    'Never',
  ]);
  await button(page, 'Nested Groups').click();
  await button(page, /Sales Interns/).click();
  // Looking at a nested group leaves the address of the steps. "Back" must lead to the result,
  // with the request still complete.
  await expect(page).toHaveURL(/create\/menu/);
  await button(page, 'Back').click();
  await expect(page).toHaveURL(/final-result$/);
  await button(page, 'Create').click();
  await answerDialog(/request has been successful\.\s+Nothing changes until it's approved\./);
  await expect(page).toHaveURL('/mainmenu');
  const [{ body }] = await sentRequests('/connectors/4/requestcreategroup');
  // The new primary owner, 30, comes before the first one, 1. "Never" is sent as an end date of
  // null.
  expect(body).toMatchObject({
    general: { groupName: 'GRP-Tug Crew', exchangeGroupType: 3, justification: 'A new tug' },
    owners: { listOwnerGuids: [person(30), person(1)] },
    listMemberGuidsToAdd: [person(1), person(80)],
    listGroupMemberGuidsToAdd: [{ objectGUID: expect.stringMatching(/502$/) }],
    expirationDate: null,
    asAdmin: false,
  });
});

test(
  'going back to correct a name keeps all other steps',
  { tag: '@once' },
  async ({ page, sentRequests, signIn, answerDialog }) => {
    await signIn('anna.reed');
    await page.goto('/gss/create/members');
    // Nothing has been entered yet, so a later step can't be opened directly and the user lands on
    // the first one.
    await expect(page).toHaveURL('/gss/create/properties');
    await pick(page, /^Connector:/, 'Oracle OID');
    await expect(button(page, /^Group Type:.*Global Security Group/)).toBeVisible();
    await page.getByLabel('Group Name:').fill('Dock Workers');
    await button(page, 'Next').click();
    await answerDialog('Please add justification.');
    // The missing field must get the focus, since the typing below goes wherever the focus is.
    await expect(page.getByLabel('Justification:')).toBeFocused();
    await page.keyboard.type('A new pier');
    await button(page, 'Next').click();
    await answerDialog('A group named Dock Workers already exists.');
    // Misspelt on purpose, to give the user a reason to come back from the owners.
    await page.getByLabel('Group Name:').fill('Peer Crew');
    await goTo(page, 'Next', 'owners');

    await expect(button(page, 'Primary owner Anna Reed')).toBeVisible();
    await button(page, 'Ada Abbott').click();
    await goTo(page, 'Info', 'properties');
    await page.getByLabel('Group Name:').fill('Pier Crew');
    // The first step asks for its containers again when it is reopened. The test waits for this
    // second request before moving on, because the container is part of the check below.
    await expect.poll(() => sentRequests('/1/getOuLevel')).toHaveLength(2);
    await goTo(page, 'Owners', 'owners');
    // This button exists for a chosen owner, so the choice outlived the way back.
    await expect(button(page, 'Remove Ada Abbott')).toBeVisible();

    const spans = await sentRequests('/connectors/1/requestcreategroup/lifespan/validation');
    // Compares the whole array, so there must be exactly two checks of the end date, and the
    // second must repeat the first: going back didn't change the date.
    expect(spans.map(({ body }) => body)).toEqual([spans[0].body, spans[0].body]);
    // The name was checked for each attempt, so the last request is the one with the corrected
    // name.
    const checks = await sentRequests('/connectors/1/requestcreategroup/general/validation');
    expect(checks.at(-1)?.body).toMatchObject({
      groupName: 'Pier Crew',
      ouDisplay: 'oid.test/Staff',
    });
  },
);

test(
  'going back keeps the entered values and proposes defaults for the others',
  { tag: '@once' },
  async ({ forceResponse, page, signIn }) => {
    await signIn('anna.reed');
    await page.goto('/gss/create');
    const container = button(page, /^Create in Container: harbor.test\/Staff/);
    // The year is worked out when the test runs, because the proposed end moves with the current
    // date.
    const proposedEnd = button(page, new RegExp(`^End.*${new Date().getFullYear() + 1}`));
    await expect(proposedEnd).toBeVisible();
    await page.getByLabel('Group Name:').fill('Tug Crew');
    await page.getByLabel('Justification:').fill('A new tug');
    await pick(page, /^Group Type:/, 'Global Security Group');
    await pick(page, /^Connector:/, 'Oracle OID');
    await expect(button(page, /^Create in Container: oid.test/)).toBeVisible();
    // Switching the connector away and back must restore its own container and the proposed end,
    // not leave those of the other connector.
    await pick(page, /^Connector:/, 'HARBOR');
    await expect(container).toBeVisible();
    await expect(proposedEnd).toBeVisible();

    await goTo(page, 'Next', 'owners');
    await goTo(page, 'Info', 'properties');
    await expect(container).toBeVisible();
    await expect(proposedEnd).toBeVisible();

    // Holds the lifetime back for two seconds, so the result can be opened before it has loaded.
    // An end that isn't known yet must not be shown as "Never".
    await forceResponse({ path: '/requestcreategroup/lifespan', delayMs: 2000 });
    await page.reload();
    await expect(page.getByLabel('Group Name:')).toHaveValue('Tug Crew');
    await goTo(page, 'Result', 'final-result');
    await expect(page.locator('dd').last()).not.toHaveText('Never');
  },
);

test(
  'a corrected connector keeps the group type that the user selected, and no other one',
  { tag: '@once' },
  async ({ page, signIn, answerDialog }) => {
    await signIn('anna.reed');
    await page.goto('/gss/create');
    await page.getByLabel('Group Name:').fill('Tug Crew');
    await page.getByLabel('Justification:').fill('A new tug');
    // Passes through a connector that fills in its single type by itself, then returns to the
    // first one. What remains selected afterwards tells whether the user's choice and the
    // automatic one are kept apart.
    const continueWithWrongConnector = async () => {
      await pick(page, /^Connector:/, 'Oracle OID');
      // This connector has only one type.
      await expect(button(page, /^Group Type:.*Global Security Group/)).toBeVisible();
      await goTo(page, 'Next', 'owners');
      await goTo(page, 'Info', 'properties');
      await pick(page, /^Connector:/, 'HARBOR');
      await expect(button(page, /^Create in Container: harbor.test/)).toBeVisible();
    };
    await continueWithWrongConnector();
    // The user hasn't chosen a type so far, so the one that the other connector filled in must not
    // count. After a real choice, the same detour must keep it.
    await button(page, 'Next').click();
    await answerDialog('Please select group type.');
    await pick(page, /^Group Type:/, 'Global Distribution List');
    await continueWithWrongConnector();
    await expect(button(page, /^Group Type:.*Global Distribution List/)).toBeVisible();
  },
);

test(
  "a new group doesn't exist forever because its longest lifetime failed to load",
  { tag: '@once' },
  async ({ forceResponse, page, signIn, answerDialog }) => {
    await signIn('anna.reed');
    // Set before the page opens, because the lifetime is requested while it loads.
    await forceResponse({ path: '/requestcreategroup/lifespan', status: 504 });
    await page.goto('/gss/create');
    await answerDialog(GENERAL_ERROR);
    await page.getByLabel('Group Name:').fill('Tug Crew');
    await page.getByLabel('Justification:').fill('A new tug');
    await pick(page, /^Group Type:/, 'Global Security Group');
    // Without the lifetime no end is proposed. The step must ask for one instead of going on with
    // none.
    await button(page, 'Next').click();
    await answerDialog('Please select an end date.');
    await button(page, 'Try again').click();
    await expect(button(page, new RegExp(`^End.*${new Date().getFullYear() + 1}`))).toBeVisible();
    await goTo(page, 'Next', 'owners');
  },
);

test(
  "an incomplete group isn't sent, and a refused group can be sent again",
  { tag: '@once' },
  async ({ forceResponse, page, sentRequests, signIn, answerDialog }) => {
    // Starts with the first step already stored, so the result can be opened directly, which an
    // empty form doesn't allow.
    await signIn('nora.park', { stored: { createGroupProperties } });
    await page.goto('/gss/create/final-result');
    await button(page, 'Create').click();
    await answerDialog('Group must have at least one member.');
    await goTo(page, 'Members', 'members');
    await button(page, 'Ada Acker').click();
    await goTo(page, 'Result', 'final-result');
    await button(page, 'Create').click();
    // The missing member is reported first. Once that is solved, the check of the owners stops the
    // request, since Nora Park is the only one.
    await answerDialog('You must have two owners to continue');

    await goTo(page, 'Owners', 'owners');
    await expect(button(page, 'Primary owner Nora Park')).toBeVisible();
    // In landscape orientation, a phone must still have room for the list.
    await page.setViewportSize({ width: 740, height: 360 });
    await button(page, 'Ada Abbott').click();
    await forceResponse({
      path: '/owner/validation',
      body: { responseCode: -1, message: 'Ada may own nothing.' },
    });
    // The step helper would wait for a step that mustn't open, because the owner is refused. The
    // next attempt uses it again.
    await button(page, 'Result').click();
    await answerDialog('Ada may own nothing.');
    await goTo(page, 'Result', 'final-result');
    await expect(page.locator('app-final-result')).toBeVisible();
    // Index 2 is the third request that asks whether the user is an administrator. Its answer has
    // to be in before "Create" is pressed, because the question about the workflow and the value
    // of asAdmin below are expected for an administrator.
    await expect.poll(async () => (await sentRequests('/isAdmin')).at(2)?.status).toBe(200);

    await forceResponse({
      path: '/requestcreategroup',
      body: { responseCode: -1, message: 'Not today.' },
    });
    // The group exists now, so the message doesn't say that it must be approved.
    for (const text of ['Not today.', /creation request has been successful\.\s*OK/]) {
      // The first pass meets the forced refusal, the second gets through. Both ask about the
      // workflow, and "No" is the answer each time.
      await button(page, 'Create').click();
      await answerDialog('Would you like to use workflow?', 'No');
      await answerDialog(text);
    }
    const [first, second] = await sentRequests('/requestcreategroup');
    // Equal bodies show that the refusal neither lost nor altered anything the user had entered.
    expect(second.body).toEqual(first.body);
    expect(first.body).toMatchObject({
      asAdmin: true,
      owners: { listOwnerGuids: [person(15), person(30)] },
    });
  },
);
