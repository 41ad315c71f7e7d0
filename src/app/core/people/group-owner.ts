export class GroupOwner {
  domain?: string;
  userId?: string;
  displayName?: string;
  userLogonName?: string;
  email?: string;
  connectorID?: number;
  objectGUID?: string;
  /** A JPEG image in Base64. */
  image?: string;
  ordinal?: number;

  constructor(record: Partial<Omit<GroupOwner, 'isPrimaryOwner'>> = {}) {
    Object.assign(this, record);
  }

  get isPrimaryOwner() {
    return this.ordinal === 1;
  }
}

/** Sort options for lists of owners and members. The first one is the default. */
export const OwnerSortOptions = {
  sortList: [
    { text: 'Full Name', value: 'displayName' },
    { text: 'User Login Name', value: 'userLogonName' },
  ],
} as const;
