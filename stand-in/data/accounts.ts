import type { AccountRecord } from '../../src/app/core/api/users/user-record.ts';
import type { SystemAccount } from '../../src/app/core/api/pm/password-records.ts';
import { daysFromNow } from './dates.ts';
import { findPerson, stateOfEach } from './people.ts';
import type { Person } from './person.ts';

/** Connector ID of the system whose password users enter to sign in to Passgate. */
export const SIGN_IN_SYSTEM = 4;

export const systems = [
  { connectorId: SIGN_IN_SYSTEM, connectorName: 'HARBOR', icon: 'anchor', color: '#1c5d99' },
  { connectorId: 1, connectorName: 'Oracle OID', icon: 'database', color: '#b5402e' },
  { connectorId: 9, connectorName: 'Google Apps', icon: 'email', color: '#2e7d4f' },
];
export const iconPathOf = (connectorId: number) => `/icons/systems/${connectorId}.svg`;

export function hasAccount({ accounts }: Person, connectorId: number) {
  return accounts.some((account) => account.connectorId === connectorId);
}

/** Returns the accounts of a user. To change an account, modify the returned object. */
export function accountsOf(userId: string) {
  return findPerson(userId)?.accounts ?? [];
}

export function setDisabled(person: Person, isDisabled: boolean) {
  person.disabled = isDisabled;
  for (const account of person.accounts) account.isDisabled = isDisabled;
}

export function isLockedOut(userId: string) {
  return accountsOf(userId).some(
    ({ connectorId, isLocked }) => connectorId === SIGN_IN_SYSTEM && isLocked,
  );
}

/** Returns the accounts of a user in the format of the main server. */
export function systemConnectorsOf(userId: string) {
  const person = findPerson(userId);
  const flag = (value: boolean) => (value ? 'TRUE' : 'FALSE');
  return accountsOf(userId).map(
    ({ connectorId, name, isDisabled, isLocked, expires }) =>
      ({
        connectorId,
        connectorName: nameOf(connectorId),
        iconImagePath: iconPathOf(connectorId),
        messageCode: isLocked ? 'Your account is locked.' : 'Your account is in order.',
        systemUserUserId: name,
        systemUserDisplayName: person?.displayName,
        systemUserFullName: person?.displayName,
        systemUserAccountExpires: expires ?? 'Never',
        systemUserAccountDisabled: flag(isDisabled),
        systemUserAccountLocked: flag(isLocked),
        systemUserPasswordExpires: daysFromNow(41).slice(0, 10),
        systemUserPasswordAge: '49 days',
        systemUserLastLogon: daysFromNow(-1).slice(0, 10),
      }) satisfies AccountRecord & SystemAccount,
  );
}

/**
 * Returns the user's accounts on systems that are no longer connected. The main server still lists
 * these accounts, with the `connectorId` 0.
 */
export const formerAccountsOf = stateOfEach((): AccountRecord[] => []);

/**
 * Returns the user's accounts, and a record without account data for each system on which the user
 * has no account.
 */
export function allSystemConnectorsOf(userId: string): AccountRecord[] {
  const known = systemConnectorsOf(userId);
  const person = findPerson(userId);
  const connected = systems.map(
    ({ connectorId, connectorName }) =>
      known.find((account) => account.connectorId === connectorId) ?? {
        connectorId,
        connectorName,
        iconImagePath: iconPathOf(connectorId),
        systemUserAccountDisabled: null,
        systemUserAccountLocked: null,
      },
  );
  return [...connected, ...(person ? formerAccountsOf(person) : [])];
}

function nameOf(id: number) {
  return systems.find(({ connectorId }) => connectorId === id)?.connectorName ?? '';
}
