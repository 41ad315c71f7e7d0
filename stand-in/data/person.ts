import { MenuId } from '../../src/app/core/constants/menu-ids.ts';

export interface Account {
  connectorId: number;
  /** The account's name on that system. */
  name: string;
  isDisabled: boolean;
  isLocked: boolean;
  /** Stays locked, whoever tries. */
  isStuck: boolean;
  /** Its last day. Without one it never expires. */
  expires?: string;
}

/** Change a person in place: whoever asks next sees it. */
export interface Person {
  /** Theirs for good. GUID, phone numbers, picture and first groups follow from it. */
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
  /** `userId` of the manager. */
  manager?: string;
  accounts: Account[];

  /** What they may open. */
  menu: MenuId[];
  /** The entries that ask them first to prove who they are. */
  entriesWithMfa: MenuId[];
  isWorkflowAdmin: boolean;

  /** Their methods of proof at the start, by id. `factorsOf` knows them as they are now. */
  mfaMethods: { required: number[]; offered: number[]; isEnrolled: boolean };
  passwordless?: 'allowed' | 'required';
  /** Where the help desk doesn't ask them for their methods. */
  atHelpDesk?: 'needs no proof' | 'refused';

  /** No system takes a new password of theirs. */
  isPasswordRefused?: boolean;
  photo?: 'missing' | 'unreadable';
  /** Base64 of one that was saved with their profile. */
  newPicture?: string;
  /** Lists get them without a name. */
  isServiceAccount?: boolean;
  /** From 0 to 100. */
  risk: number | 'secret';
}

/** What sets somebody apart. In all else they are like everybody. */
export interface PersonSample extends Partial<Omit<Person, 'accounts' | 'proof'>> {
  number: number;
  displayName: string;
  title: string;
  department: string;
  /** By the system's id. On all three, in good order, unless given. */
  accounts?: Record<number, 'open' | 'locked' | 'stuck' | 'none'>;
  proof?: Partial<Person['mfaMethods']>;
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
    mfaMethods: { required: [1], offered: [0, 1, 2, 13], isEnrolled: true, ...sample.proof },
    accounts: accountNames.flatMap(([connectorId, name]) => {
      const kind = sample.accounts?.[connectorId] ?? 'open';
      if (kind === 'none') return [];
      const isStuck = kind === 'stuck';
      return { connectorId, name, isDisabled: disabled, isLocked: kind !== 'open', isStuck };
    }),
  };
}

/** The name in lower case and plain letters, joined by a dot. */
function userIdOf(displayName: string) {
  return displayName.normalize('NFD').replace(/\p{M}/gu, '').toLowerCase().replace(' ', '.');
}
