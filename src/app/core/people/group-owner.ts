/** A person in a group's list of owners, as the server sends them. */
export class GroupOwner {
  domain?: string;
  userId?: string;
  displayName?: string;
  userLogonName?: string;
  email?: string;
  connectorID?: number;
  objectGUID?: string;
  /** Base64 of a JPEG. */
  image?: string;
  ordinal?: number;

  constructor(record: Partial<Omit<GroupOwner, 'isPrimaryOwner'>> = {}) {
    Object.assign(this, record);
  }

  get isPrimaryOwner() {
    return this.ordinal === 1;
  }
}

/** How lists of owners and members can be sorted. They start with the first. */
export const OwnerSortOptions = {
  sortList: [
    { text: 'Full Name', value: 'displayName' },
    { text: 'User Login Name', value: 'userLogonName' },
  ],
} as const;
