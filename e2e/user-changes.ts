/*
 * Describes changes that users make as data, so that the same test steps can run for each of them.
 * An entry says who signs in, what is stored beforehand and which page to open; `submit` then
 * operates that page up to the change itself. An entry repeats its target in several fields, such
 * as `501` in the address and the request path, so these must be edited together.
 */
import type { Page } from '@playwright/test';
import { createGroupProperties, withSelectedGroup } from './pages/group-people';

/**
 * Presses the topmost button of this name, because the previous page stays below the new one for a
 * moment.
 */
export const press = (page: Page, name: string) =>
  page.getByRole('button', { name, exact: true }).last().click();

/**
 * A change that a user makes, the request that a test delays or loses, and the message that reports
 * the result.
 */
export interface UserChange {
  userId: string;
  stored?: Record<string, unknown>;
  address: string;
  submit: (page: Page) => Promise<void>;
  requestPath: string;
  /** Omit if no message is displayed. */
  resultMessage?: string;
  /**
   * Set only where the result comes with a button, as for unlocking an account.
   */
  resultButton?: string;
}

/**
 * The path `/user/tina.vale` below contains this ID, so both must change together.
 */
const targetLcmUser = { domain: 'HARBOR', userId: 'tina.vale', connectors: [4], isAdmin: true };
/**
 * `number` becomes the last digit of the GUID: 2 gives an ending of `0002`. It must be a single
 * digit to keep the GUID's length, and the same person needs the same number in each list, as
 * `ben.cole` has among owners and members.
 */
const groupUser = (userId: string, number: number, ordinal = 0) => ({
  ...{ domain: 'HARBOR', userId, connectorID: 4, connectorId: 4, ordinal },
  objectGUID: `5c0e0000-0000-4000-8000-00000000000${number}`,
});

/**
 * `satisfies` checks the entries against `UserChange` but keeps the literal keys, so a misspelled
 * name of a change is a type error.
 */
export const userChanges = {
  'removing access': {
    userId: 'nora.park',
    stored: { targetLcmUser },
    address: '/lcm/remove-access',
    submit: async (page) => {
      await page.getByRole('checkbox').first().check();
      await press(page, 'Remove');
    },
    requestPath: '/removeaccess',
    resultMessage: 'Success',
  },
  'changing an expiration': {
    userId: 'nora.park',
    stored: { targetLcmUser },
    address: '/lcm/account-expiration',
    submit: (page) => press(page, 'Continue'),
    requestPath: '/user/tina.vale',
    resultMessage: 'Account expiration changed',
  },
  'creating a group': {
    userId: 'anna.reed',
    stored: {
      createGroupProperties,
      createGroupOwners: {
        owners: [groupUser('anna.reed', 1, 1), groupUser('ben.cole', 2)],
      },
      createGroupMembers: { members: [groupUser('ben.cole', 2)] },
    },
    address: '/gss/create/final-result',
    submit: (page) => press(page, 'Create'),
    requestPath: '/requestcreategroup',
    resultMessage: 'Your group creation request has been successful.',
  },
  'deleting a group': {
    userId: 'nora.park',
    ...withSelectedGroup('501', 'Sales Team West'),
    address: '/gss/groups/501',
    // The order follows the dialogs: the menu, its command, the answer to a question, then the
    // final button. `press` matches names exactly, so "Delete" can't hit "Delete Group".
    submit: async (page) => {
      await press(page, 'Actions');
      await press(page, 'Delete Group');
      await press(page, 'No');
      await press(page, 'Delete');
    },
    requestPath: '/501',
    resultMessage: 'You successfully deleted the group.',
  },
  'unlocking an account for a caller': {
    userId: 'gail.hunt',
    address: '/hd/unlock/user-selector',
    // Choosing the caller is the whole action here; no further button is pressed.
    submit: (page) => selectCaller(page, 'jon.kane'),
    requestPath: '/unlock',
    resultMessage: 'HARBOR/jon.kane: Saved their bacon.',
    resultButton: 'Ok',
  },
  'starting a password change for a caller': {
    userId: 'gail.hunt',
    address: '/hd/change/user-selector',
    submit: (page) => selectCaller(page, 'jon.kane'),
    requestPath: '/jon.kane/connectors',
  },
  'unenrolling a caller': {
    userId: 'gail.hunt',
    address: '/hd/unenroll/user-selector',
    // Unlike the other changes for a caller, this one needs a verification code and a confirmation
    // after the selection. The confirmation button names the user with a slash, while the button
    // in `selectCaller` has a backslash.
    submit: async (page) => {
      await selectCaller(page, 'hugo.ivy');
      await page.getByLabel('Enter verification code').fill('1234');
      await press(page, 'Continue');
      await press(page, 'Unenroll HARBOR/hugo.ivy');
    },
    requestPath: '/unenroll',
    resultMessage: 'HARBOR/hugo.ivy was successfuly unenrolled.',
  },
  'changing a password': {
    userId: 'anna.reed',
    stored: { khConnectors: [{ connectorId: 4, connectorName: 'HARBOR' }] },
    address: '/pm/change',
    submit: async (page) => {
      await page.getByLabel('Old Password:').fill('Harbor!2023');
      await page.getByLabel('New Password:').fill('Lantern-77');
      await page.getByLabel('Confirm:').fill('Lantern-77');
      await press(page, 'Continue');
    },
    requestPath: '/changepassword',
    resultMessage: 'HARBOR: ',
  },
} satisfies Record<string, UserChange>;

/**
 * Types the ID and then clicks the matching result, which for `jon.kane` is named
 * `HARBOR\jon.kane`. It works only for users of that domain.
 */
async function selectCaller(page: Page, userId: string) {
  await page.getByRole('textbox', { name: 'Enter managed user email' }).fill(userId);
  await page.getByRole('button', { name: `HARBOR\\${userId}` }).click();
}
