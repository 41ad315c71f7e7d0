import { findPerson, people } from './people.ts';
import { state } from '../state.ts';

export const systems = [
  { connectorId: 4, connectorName: 'HARBOR', color: '#1c5d99' },
  { connectorId: 1, connectorName: 'Oracle OID', color: '#b5402e' },
  { connectorId: 9, connectorName: 'Google Apps', color: '#2e7d4f' },
];

export interface Account {
  connectorId: number;
  /** The account's name on that system. */
  name: string;
  isDisabled: boolean;
  isLocked: boolean;
  /** Stays locked, whoever tries. */
  isStuck: boolean;
}

const accounts = state(
  () =>
    new Map(
      people().map(({ userId, email }) => [
        userId,
        systems.map(({ connectorId }): Account => {
          const isFinn = userId === 'finn.gray';
          return {
            connectorId,
            name: { 1: userId.replace('.', '_').toUpperCase(), 9: email }[connectorId] ?? userId,
            isDisabled: false,
            isLocked: isFinn,
            isStuck: isFinn && connectorId === 9,
          };
        }),
      ]),
    ),
);

export function accountsOf(userId: string) {
  return accounts().get(userId) ?? [];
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
    connectorName: systems.find((system) => system.connectorId === connectorId)?.connectorName,
    iconImagePath: `/icons/systems/${connectorId}.svg`,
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

function daysFromNow(days: number) {
  return new Date(Date.now() + days * 86_400_000).toISOString().slice(0, 10);
}
