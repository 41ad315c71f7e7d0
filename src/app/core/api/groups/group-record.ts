/** A group as lists get it from the server. */
export interface GroupRecord {
  /** The server's id, for paths and addresses. */
  id?: string;
  groupGUID?: string;
  /** What some lists call its GUID. */
  objectGUID?: string;
  connectorID?: number;
  name: string;
  description?: string;
  domain?: string;
  email?: string;
  groupType: number;
  groupTypeFriendlyName?: string;
  /** Whether its owners run it here. */
  isGssManagedGroup?: boolean;
  createdDate?: string;
  hasExpiration?: boolean;
  expirationDateTime?: string;
  expirationDateTimeLocal?: string;
  /** -1 when it isn't known. */
  memberCount?: number;
  /** Set by pages: the picture of the type, whether the row is drawn, and whether it is chosen. */
  image?: string;
  showGroup?: boolean;
  isSelected?: boolean;
  /** Whether another group of its list has the same name. */
  hasNamesake?: boolean;
  [field: string]: unknown;
}

/** A group as group self-service sends it. */
export interface ManagedGroup extends GroupRecord {
  id: string;
  groupGUID: string;
  connectorID: number;
}

/** A group as changes name it. */
export function groupReference({ connectorID, groupGUID }: ManagedGroup) {
  return { connectorId: connectorID, objectGUID: groupGUID };
}

export function guidOf({ objectGUID, groupGUID }: GroupRecord) {
  return objectGUID || groupGUID || '';
}

/** What people know it by. Groups of one name lie in different domains. */
export function titleOf({ name, domain, hasNamesake }: GroupRecord) {
  return hasNamesake && domain ? `${name} (${domain})` : name;
}

/** A copy with the picture of its type, as lists draw it. */
export function withPicture<Group extends GroupRecord>(group: Group): Group {
  return { ...group, image: groupTypes[group.groupType]?.image };
}

/** Returns a copy without what lists have noted in the record, for files that contain every field. */
export function withoutMarks<Group extends object>(group: Group): Partial<Group> {
  const fields = Object.entries(group).filter(
    ([name]) => !/^(isSelected|showGroup|hasNamesake)$/.test(name),
  );
  return Object.fromEntries(fields) as Partial<Group>;
}

/** The kinds of change, as `grEventType` numbers them. */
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

/** The kinds of group by `groupType`, as the server names them. */
export const groupTypes: Partial<Record<number, { name: string; image: string }>> = {
  1: { name: 'Local Security Group', image: `${folder}Local-Domain-SEC.svg` },
  2: { name: 'Local Distribution List', image: `${folder}Local-Domain-DL.svg` },
  3: { name: 'Global Security Group', image: `${folder}Global-SEC.svg` },
  4: { name: 'Global Distribution List', image: `${folder}Global-DL.svg` },
  5: { name: 'Universal Security Group', image: `${folder}Universal-SEC.svg` },
  6: { name: 'Universal Distribution List', image: `${folder}Universal-DL.svg` },
  7: { name: 'Built in Security Group', image: `${folder}BuiltIn-SEC.svg` },
};
