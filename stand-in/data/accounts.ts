import { state } from '../state.ts';
import { findPerson, type Person } from './people.ts';

export const systems = [
  { connectorId: 4, connectorName: 'HARBOR', icon: 'anchor', color: '#1c5d99' },
  { connectorId: 1, connectorName: 'Oracle OID', icon: 'database', color: '#b5402e' },
  { connectorId: 9, connectorName: 'Google Apps', icon: 'email', color: '#2e7d4f' },
];
export const iconPathOf = (connectorId: number) => `/icons/systems/${connectorId}.svg`;

export interface Account {
  connectorId: number;
  /** The account's name on that system. */
  name: string;
  isDisabled: boolean;
  isLocked: boolean;
  /** Stays locked, whoever tries. */
  isStuck: boolean;
}

/** People with a part in the sample company are on every system, but for these. */
const STAFF = 30;
const without: Partial<Record<string, number[]>> = { 'tina.vale': [9], 'vera.west': [1, 9] };

export const numberOf = ({ guid }: Person) => Number(guid.slice(-12));

/** Everybody is in the company's own directory, most are on the others too. */
export function hasAccount(person: Person, connectorId: number) {
  const number = numberOf(person);
  if (connectorId === 4) return true;
  if (number <= STAFF) return !without[person.userId]?.includes(connectorId);
  return connectorId === 1 ? number % 5 !== 2 : number % 3 !== 1;
}

const accounts = state(() => new Map<string, Account[]>());

/** Change them in place: whoever asks next sees it. */
export function accountsOf(userId: string) {
  const person = findPerson(userId);
  if (!person) return [];
  const known = accounts().get(person.userId) ?? openAccounts(person);
  accounts().set(person.userId, known);
  return known;
}

function openAccounts(person: Person) {
  const { userId, email, disabled } = person;
  const isFinn = userId === 'finn.gray';
  return systems
    .filter(({ connectorId }) => hasAccount(person, connectorId))
    .map(({ connectorId }): Account => {
      const isLocked = isFinn || (userId === 'tina.vale' && connectorId === 1);
      return {
        connectorId,
        name: { 1: userId.replace('.', '_').toUpperCase(), 9: email }[connectorId] ?? userId,
        isDisabled: disabled,
        isLocked,
        isStuck: isFinn && connectorId === 9,
      };
    });
}

/** Whether the system that people sign in with keeps this person out. */
export function isLockedOut(userId: string) {
  return accountsOf(userId).some(({ connectorId, isLocked }) => connectorId === 4 && isLocked);
}

/** Somebody's accounts as the main server lists them. */
export function systemConnectorsOf(userId: string) {
  const person = findPerson(userId);
  const flag = (value: boolean) => String(value).toUpperCase();
  return accountsOf(userId).map(({ connectorId, name, isDisabled, isLocked }) => ({
    connectorId,
    connectorName: nameOf(connectorId),
    iconImagePath: iconPathOf(connectorId),
    messageCode: isLocked ? 'Your account is locked.' : 'Your account is in order.',
    systemUserUserId: name,
    systemUserDisplayName: person?.displayName,
    systemUserFullName: person?.displayName,
    systemUserAccountExpires: 'Never',
    systemUserAccountDisabled: flag(isDisabled),
    systemUserAccountLocked: flag(isLocked),
    systemUserPasswordExpires: daysFromNow(41),
    systemUserPasswordAge: '49 days',
    systemUserLastLogon: daysFromNow(-1),
  }));
}

/** The same, and the systems on which the person has no account. */
export function allSystemConnectorsOf(userId: string) {
  const known = systemConnectorsOf(userId);
  return systems.map(
    ({ connectorId, connectorName }) =>
      known.find((account) => account.connectorId === connectorId) ?? {
        connectorId,
        connectorName,
        iconImagePath: iconPathOf(connectorId),
        systemUserAccountDisabled: null,
        systemUserAccountLocked: null,
      },
  );
}

function nameOf(id: number) {
  return systems.find(({ connectorId }) => connectorId === id)?.connectorName;
}

function daysFromNow(days: number) {
  return new Date(Date.now() + days * 86_400_000).toISOString().slice(0, 10);
}
