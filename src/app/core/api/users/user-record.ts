import { Refusal } from '../../http/refusal';
import type { PersonId } from '../../people/user.service';
import { personKey } from '../../session/access-token';

/** A person as lists and pickers get them from the server. */
export interface UserRow extends PersonId {
  displayName?: string;
  /** What lists show of the user's name at the system. */
  userLogonName?: string;
  domainUserId?: string;
  email?: string;
  objectGUID?: string;
  connectorId?: number;
  connectorID?: number;
  /** Base64 without a prefix. */
  image?: string;
  /** Of a group's owners: 1 is the primary one. */
  ordinal?: number;
  isSelected?: boolean;
  /** What a request would do to them. */
  toAdd?: boolean;
  toRemove?: boolean;
}

/** A person as the views of their details show them. Lists hand over what they have; the rest is fetched. */
export interface PersonCard extends Partial<PersonId> {
  displayName?: string;
  email?: string;
  /** The domain as people read it. */
  domainDisplayName?: string;
  /** Base64, or a whole data URL. */
  image?: string;
  title?: string;
  organization?: string;
  department?: string;
  location?: string;
  mobilePhone?: string;
  homePhone?: string;
  /** The manager's name. */
  manager?: string;
  disabled?: boolean;
}

/** A person's account on one of the target systems. */
export interface AccountRecord {
  connectorId: number;
  connectorName: string;
  /** A path on the main server. */
  iconImagePath: string;
  systemUserUserId?: string | null;
  systemUserDisplayName?: string | null;
  systemUserFullName?: string | null;
  /** Null when the person has no account there. */
  systemUserAccountDisabled: 'TRUE' | 'FALSE' | null;
  systemUserAccountLocked: 'TRUE' | 'FALSE' | null;
  systemUserAccountExpires?: string | null;
  systemUserPasswordExpires?: string | null;
  systemUserPasswordAge?: string | null;
  systemUserLastLogon?: string | null;
}

export interface AccountsReply {
  response?: { systemConnectors: AccountRecord[] };
}

export interface BasicUserData extends PersonId {
  displayName: string;
  email: string;
  organization?: string;
  mobilePhone?: string;
  location?: string;
  department?: string;
  title?: string;
  /** Base64 PNG without a prefix. */
  image?: string;
}

/** One attribute of a profile. */
export interface ProfileAttribute<Value = string> {
  value: Value;
  editable?: boolean;
  isRequired?: boolean;
  toDisplay?: boolean;
  /** Set where an old value and a new one are compared. */
  modified?: boolean;
}

/** A person in a directory, as requests name them. */
export interface UserReference {
  connectorId: number;
  objectGUID: string;
}

/** Tells people apart. Not every directory gives them an `objectGUID`. */
export function userKey({ domain, userId, objectGUID }: UserRow) {
  return objectGUID || personKey(domain, userId);
}

export function unidentifiedText(name: string) {
  return `${name} can't be changed here, since the directory gives no identifier for them.`;
}

/**
 * Members spell their system one way, candidates the other. Whoever has no GUID can't be named in a change: it would
 * be told as done, and leave them as they are.
 */
export function userReference(user: UserRow): UserReference {
  const { connectorID, connectorId, objectGUID, displayName, userId } = user;
  if (!objectGUID) throw new Refusal(unidentifiedText(displayName || userId));
  return { connectorId: connectorID ?? connectorId ?? 0, objectGUID };
}
