/** A group in a list from the server. */
export interface GroupRecord {
  /** ID of the group in API paths and page URLs. */
  id?: string;
  groupGUID?: string;
  /** Same as `groupGUID`. Some lists use this name instead. */
  objectGUID?: string;
  connectorID?: number;
  name: string;
  description?: string;
  domain?: string;
  email?: string;
  groupType: number;
  groupTypeFriendlyName?: string;
  /** Whether the group's owners manage it in this application. */
  isGssManagedGroup?: boolean;
  createdDate?: string;
  hasExpiration?: boolean;
  expirationDateTime?: string;
  expirationDateTimeLocal?: string;
  /** -1 if unknown. */
  memberCount?: number;
  /**
   * Set by pages: the picture of the group type, whether the row is displayed, and whether it is
   * selected.
   */
  image?: string;
  showGroup?: boolean;
  isSelected?: boolean;
  /** Whether another group in the list has the same name. */
  hasNamesake?: boolean;
  [field: string]: unknown;
}

/** A group as group self-service returns it. */
export interface ManagedGroup extends GroupRecord {
  id: string;
  groupGUID: string;
  connectorID: number;
}

/** Returns the reference that identifies the group in change requests. */
export function groupReference({ connectorID, groupGUID }: ManagedGroup) {
  return { connectorId: connectorID, objectGUID: groupGUID };
}

export function guidOf({ objectGUID, groupGUID }: GroupRecord) {
  return objectGUID || groupGUID || '';
}

/** Returns the group's name. If another group has the same name, the domain is added. */
export function titleOf({ name, domain, hasNamesake }: GroupRecord) {
  return hasNamesake && domain ? `${name} (${domain})` : name;
}

export function withPicture<Group extends GroupRecord>(group: Group): Group {
  return { ...group, image: groupTypes[group.groupType]?.image };
}

/** Kinds of changes to a group, as numbered in `grEventType`. */
export const GroupEventType = {
  NONE: 0,
  CREATE_GROUP: 1,
  RENAME_GROUP: 2,
  DELETE_GROUP: 3,
  ADD_GROUP_OWNER: 4,
  REMOVE_GROUP_OWNER: 5,
  CHANGE_GROUP_EXPIRATION: 6,
  ADD_GROUP_MEMBER: 7,
  REMOVE_GROUP_MEMBER: 8,
} as const;
export type GroupEventType = (typeof GroupEventType)[keyof typeof GroupEventType];

const folder = 'assets/images/svg/group-self-service/';

/** Group types by their number in `groupType`. */
export const groupTypes: Partial<Record<number, { name: string; image: string }>> = {
  1: { name: 'Local Security Group', image: `${folder}Local-Domain-SEC.svg` },
  2: { name: 'Local Distribution List', image: `${folder}Local-Domain-DL.svg` },
  3: { name: 'Global Security Group', image: `${folder}Global-SEC.svg` },
  4: { name: 'Global Distribution List', image: `${folder}Global-DL.svg` },
  5: { name: 'Universal Security Group', image: `${folder}Universal-SEC.svg` },
  6: { name: 'Universal Distribution List', image: `${folder}Universal-DL.svg` },
  7: { name: 'Built in Security Group', image: `${folder}BuiltIn-SEC.svg` },
};
