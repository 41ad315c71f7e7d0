import { Refusal } from '../../http/refusal';
import type { PersonId } from '../../people/user.service';
import { personKey } from '../../session/access-token';

/** A user in a list or picker. */
export interface UserRow extends PersonId {
  displayName?: string;
  /** The user's sign-in name on the system, as displayed in lists. */
  userLogonName?: string;
  domainUserId?: string;
  email?: string;
  objectGUID?: string;
  connectorId?: number;
  connectorID?: number;
  /** Base64 without the `data:` prefix. */
  image?: string;
  /** Position among the owners of a group. 1 is the primary owner. */
  ordinal?: number;
  isSelected?: boolean;
  /** Set if a request changes a manager's direct reports: whether it adds or removes this user. */
  toAdd?: boolean;
  toRemove?: boolean;
}

/** A user in a detail view. Lists pass the fields that they have, and the view loads the others. */
export interface PersonCard extends Partial<PersonId> {
  displayName?: string;
  email?: string;
  domainDisplayName?: string;
  /** Base64, or a complete data URL. */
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

/** A user's account on a target system. */
export interface AccountRecord {
  connectorId: number;
  connectorName: string;
  /** Path of the image on the main server, not on the access-governance server. */
  iconImagePath: string;
  systemUserUserId?: string | null;
  systemUserDisplayName?: string | null;
  systemUserFullName?: string | null;
  /** Null if the user has no account on the system. */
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
  /** A PNG image in Base64, without the `data:` prefix. */
  image?: string;
}

export interface ProfileAttribute<Value = string> {
  value: Value;
  editable?: boolean;
  isRequired?: boolean;
  toDisplay?: boolean;
  /** True if this is a new value. Pages highlight it. */
  modified?: boolean;
}

/** Identifies a user of a directory in a request. */
export interface UserReference {
  connectorId: number;
  objectGUID: string;
}

/** Returns a key that identifies the user. Not every directory provides an `objectGUID`. */
export function userKey({ domain, userId, objectGUID }: UserRow) {
  return objectGUID || personKey(domain, userId);
}

export function unidentifiedText(name: string) {
  return `You can't select ${name} because the directory has no ID for them. Contact your administrator.`;
}

/**
 * Returns the reference that identifies the user in a change. Throws an error if the user has no
 * GUID, because the server would then report success without changing anything. Depending on the
 * list, the ID of the system is in `connectorID` or in `connectorId`.
 */
export function userReference(user: UserRow): UserReference {
  const { connectorID, connectorId, objectGUID, displayName, userId } = user;
  if (!objectGUID) throw new Refusal(unidentifiedText(displayName || userId));
  return { connectorId: connectorID ?? connectorId ?? 0, objectGUID };
}
