/*
 * Lists the group list, the pages that change a group and its detail pages, all opened by one user
 * with the same stored group.
 */
import type { PageToOpen } from '../fixture';

const group = {
  id: '501',
  groupGUID: 'sales-team-west',
  connectorID: 4,
  name: 'Sales Team West',
  email: 'sales.west@harborline.test',
  groupType: 3,
  groupTypeFriendlyName: 'Global Security Group',
  hasExpiration: false,
};
const changes = ['edit', 'rename', 'expiration', 'delete'];
const ofPeople = ['add-owners', 'remove-owners', 'add-members', 'remove-members'];

/**
 * `flatMap` turns each prefix into three addresses: `create/menu` gives `/gss/create/menu`,
 * `/gss/create/menu/properties` and `/gss/create/menu/group-memberships`.
 */
export default [
  'groups',
  ...[...changes, ...ofPeople].map((change) => `groups/${change}`),
  ...['groups/501', 'create/menu'].flatMap((page) => [
    page,
    `${page}/properties`,
    `${page}/group-memberships`,
  ]),
  'groups/501/group-memberships/add',
  'groups/501/group-memberships/edit',
].map((page) => ({
  address: `/gss/${page}`,
  userId: 'nora.park',
  stored: { selectedGroup: group },
})) satisfies PageToOpen[];
