import { MenuId } from '../../src/app/core/constants/menu-ids.ts';

export interface Account {
  connectorId: number;
  /** User name of the account on its system. */
  name: string;
  isDisabled: boolean;
  isLocked: boolean;
  /** Whether every attempt to unlock the account fails. */
  isStuck: boolean;
  /** Date on which the account expires. Undefined if it never expires. */
  expires?: string;
}

/** A user. To change a user's data, modify this object. */
export interface Person {
  /**
   * Permanent number of the user. The GUID, phone numbers, picture and initial groups are derived
   * from it.
   */
  number: number;
  domain: 'HARBOR' | 'DOCKS';
  userId: string;
  displayName: string;
  email: string;
  guid: string;
  password: string;
  title: string;
  department: string;
  location: string;
  organization: string;
  mobilePhone?: string;
  homePhone?: string;
  disabled: boolean;
  /** User ID of the manager. */
  manager?: string;
  accounts: Account[];

  /** Menu entries that the user can open. */
  menu: MenuId[];
  /** Menu entries that require identity verification. */
  entriesWithMfa: MenuId[];
  isWorkflowAdmin: boolean;

  /** IDs of the user's initial authentication methods. `factorsOf` returns the current ones. */
  mfaMethods: { required: number[]; offered: number[]; isEnrolled: boolean };
  passwordless?: 'allowed' | 'required';
  /**
   * How the help desk treats the user, if it doesn't verify their identity with their own methods.
   */
  atHelpDesk?: 'needs no verification' | 'refused';

  /** Whether all systems refuse every new password of the user. */
  isPasswordRefused?: boolean;
  photo?: 'missing' | 'unreadable';
  /** Picture that was saved with the profile, in Base64. */
  newPicture?: string;
  /** Whether lists contain the user without a display name. */
  isServiceAccount?: boolean;
  /** Risk score from 0 to 100, or "secret" if nobody can see it. */
  risk: number | 'secret';
}

/** Data of a sample user. `personFrom` adds default values for omitted fields. */
export interface PersonSample extends Partial<Omit<Person, 'accounts' | 'mfaMethods'>> {
  number: number;
  displayName: string;
  title: string;
  department: string;
  /**
   * State of the user's account on each system, by connector ID. The default is an unlocked account
   * on all three systems.
   */
  accounts?: Record<number, 'open' | 'locked' | 'stuck' | 'none'>;
  mfaMethods?: Partial<Person['mfaMethods']>;
}

export const passwordEntries = [
  MenuId.UNLOCK_ACCOUNT_SELF,
  MenuId.RESET_PASSWORD_SELF,
  MenuId.CHANGE_PASSWORD_SELF,
  MenuId.ENROLLMENT,
  MenuId.PM_ACCOUNT_INFO,
];
export const usualEntries = [
  MenuId.SINGLE_SIGN_ON,
  ...passwordEntries,
  MenuId.GROUP_SELFSERVICE_MANAGE_GROUP,
  MenuId.GROUP_SELFSERVICE_REQUEST_CREATE_GROUP,
  MenuId.BRAMBLE_CHAT,
];
export const usualEntriesWithMfa = [
  MenuId.UNLOCK_ACCOUNT_SELF,
  MenuId.RESET_PASSWORD_SELF,
  MenuId.PM_ACCOUNT_INFO,
];

export function personFrom(sample: PersonSample): Person {
  const { number, displayName, disabled = false } = sample;
  const userId = userIdOf(displayName);
  const email = `${userId}@harborline.test`;
  const line = String(number - 1).padStart(4, '0');
  const accountNames = [
    [4, userId],
    [1, userId.replace('.', '_').toUpperCase()],
    [9, email],
  ] as const;
  return {
    domain: 'HARBOR',
    userId,
    email,
    guid: `5c0e0000-0000-4000-8000-${String(number).padStart(12, '0')}`,
    password: 'Harbor!2023',
    location: `Pier ${number % 9 || 9}`,
    organization: 'Harborline',
    mobilePhone: number % 5 ? `+1 555 01${line}` : undefined,
    homePhone: number % 3 === 1 ? `+1 555 02${line}` : undefined,
    disabled,
    menu: usualEntries,
    entriesWithMfa: usualEntriesWithMfa,
    isWorkflowAdmin: false,
    risk: (number * 37) % 101,
    ...sample,
    mfaMethods: { required: [1], offered: [0, 1, 2, 13], isEnrolled: true, ...sample.mfaMethods },
    accounts: accountNames.flatMap(([connectorId, name]) => {
      const kind = sample.accounts?.[connectorId] ?? 'open';
      if (kind === 'none') return [];
      const isStuck = kind === 'stuck';
      return { connectorId, name, isDisabled: disabled, isLocked: kind !== 'open', isStuck };
    }),
  };
}

/** Returns the name in lower case, without accents, and with a dot instead of the space. */
function userIdOf(displayName: string) {
  return displayName.normalize('NFD').replace(/\p{M}/gu, '').toLowerCase().replace(' ', '.');
}
