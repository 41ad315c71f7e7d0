/** A group as lists get it from the server. */
export interface GroupRecord {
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
  memberCount?: number;
  /** Set by pages: the picture of the type, whether the row is drawn, and whether it is chosen. */
  image?: string;
  showGroup?: boolean;
  isSelected?: boolean;
  [field: string]: unknown;
}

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
