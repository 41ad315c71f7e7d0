/*
 * Describes changes in the application as data: who makes the change, which stored data and
 * address it starts from, and how to trigger it. Each `begin` expects the page to be at its
 * `address` already, and works through `press`, `pick` or the page itself. It resolves after its
 * last click without waiting for the result, so a test can still act while the request named by
 * `slow` is on its way. The result is then recognised by `told`.
 */
import type { Page } from '@playwright/test';
import { createGroupProperties, handedGroup } from './pages/group-people';

/** Presses the topmost button of this name, because the previous page stays below the new one for a moment. */
export const press = (page: Page, name: string) =>
  page.getByRole('button', { name, exact: true }).last().click();

/** A change that a user makes, the request that a test delays or loses, and the message that reports the result. */
export interface Work {
  userId: string;
  stored?: Record<string, unknown>;
  address: string;
  begin: (page: Page) => Promise<void>;
  /**
   * A part of the request's address, such as `/501` for the group with that number.
   */
  slow: string;
  /** Omit if no message is displayed. */
  told?: string;
  button?: string;
}

const targetLcmUser = { domain: 'HARBOR', userId: 'tina.vale', connectors: [4], isAdmin: true };
/**
 * `number` becomes the last digit of the GUID, so it has to be a single digit, and different for
 * different people. The connector is given under both spellings with the same value.
 */
const person = (userId: string, number: number, ordinal = 0) => ({
  ...{ domain: 'HARBOR', userId, connectorID: 4, connectorId: 4, ordinal },
  objectGUID: `5c0e0000-0000-4000-8000-00000000000${number}`,
});

/**
 * `satisfies` checks the entries against `Work` but keeps their names in the type. An annotation
 * with `Record<string, Work>` would accept any name as a key.
 */
export const works = {
  'removing access': {
    userId: 'nora.park',
    stored: { targetLcmUser },
    address: '/lcm/remove-access',
    begin: async (page) => {
      await page.getByRole('checkbox').first().check();
      await press(page, 'Remove');
    },
    slow: '/removeaccess',
    told: 'Success',
  },
  'changing an expiration': {
    userId: 'nora.park',
    stored: { targetLcmUser },
    address: '/lcm/account-expiration',
    begin: (page) => press(page, 'Continue'),
    slow: '/user/tina.vale',
    told: 'Account expiration changed',
  },
  'creating a group': {
    userId: 'anna.reed',
    stored: {
      createGroupProperties,
      createGroupOwners: {
        owners: [person('anna.reed', 1, 1), person('ben.cole', 2)],
      },
      createGroupMembers: { members: [person('ben.cole', 2)] },
    },
    address: '/gss/create/final-result',
    begin: (page) => press(page, 'Create'),
    slow: '/requestcreategroup',
    told: 'Your group creation request has been successful.',
  },
  'deleting a group': {
    userId: 'nora.park',
    ...handedGroup('501', 'Sales Team West'),
    address: '/gss/groups/501',
    // `press` compares the whole name, so "Delete" can't hit the "Delete Group" button. "No"
    // answers a question that comes before the final confirmation.
    begin: async (page) => {
      await press(page, 'Actions');
      await press(page, 'Delete Group');
      await press(page, 'No');
      await press(page, 'Delete');
    },
    slow: '/501',
    told: 'You successfully deleted the group.',
  },
  'unlocking an account for a caller': {
    userId: 'gail.hunt',
    address: '/hd/unlock/user-selector',
    // Picking the user is the last step here, with no further button to confirm it.
    begin: (page) => pick(page, 'jon.kane'),
    slow: '/unlock',
    told: 'HARBOR/jon.kane: Saved their bacon.',
    button: 'Ok',
  },
  'starting a password change for a caller': {
    userId: 'gail.hunt',
    address: '/hd/change/user-selector',
    begin: (page) => pick(page, 'jon.kane'),
    slow: '/jon.kane/connectors',
  },
  'unenrolling a caller': {
    userId: 'gail.hunt',
    address: '/hd/unenroll/user-selector',
    begin: async (page) => {
      await pick(page, 'hugo.ivy');
      await page.getByLabel('Enter verification code').fill('1234');
      await press(page, 'Continue');
      await press(page, 'Unenroll HARBOR/hugo.ivy');
    },
    slow: '/unenroll',
    told: 'HARBOR/hugo.ivy was successfuly unenrolled.',
  },
  'changing a password': {
    userId: 'anna.reed',
    stored: { khConnectors: [{ connectorId: 4, connectorName: 'HARBOR' }] },
    address: '/pm/change',
    begin: async (page) => {
      await page.getByLabel('Old Password:').fill('Harbor!2023');
      await page.getByLabel('New Password:').fill('Lantern-77');
      await page.getByLabel('Confirm:').fill('Lantern-77');
      await press(page, 'Continue');
    },
    slow: '/changepassword',
    told: 'HARBOR: ',
  },
} satisfies Record<string, Work>;

/**
 * The click waits until the button with the user's name appears after the input. The doubled
 * backslash yields a single one, as in `HARBOR\jon.kane`.
 */
async function pick(page: Page, userId: string) {
  await page.getByRole('textbox', { name: 'Enter managed user email' }).fill(userId);
  await page.getByRole('button', { name: `HARBOR\\${userId}` }).click();
}
