/*
 * Lists the group pages for owners and members and the steps for creating a group, each with the
 * user and stored data to open it with. Addresses under `groups/501` and `create/menu` get a
 * `selectedGroup`, while the creation steps get `createGroupProperties`.
 */
import type { PageToOpen } from '../fixture';

/**
 * `fields` is spread last, so it can replace any default: `{ groupType: 1 }` stores type 1 instead
 * of 3, and a new `expirationDateTime` replaces the one from 1970.
 */
export function withSelectedGroup(id: string, name: string, fields: object = {}) {
  const expirationDateTime = '1970-01-01T00:00:00.000+00:00';
  const selectedGroup = { id, name, connectorID: 4, groupType: 3, expirationDateTime, ...fields };
  return { stored: { selectedGroup } };
}

export const createGroupProperties = {
  selectedConnector: { connectorID: 4, connectorName: 'HARBOR' },
  selectedOU: {
    distinguishedName: 'OU=Staff,DC=harbor,DC=test',
    canonicalName: 'harbor.test/Staff',
  },
  selectedGroupType: { groupType: 3, groupTypeDesc: 'Global Security Group' },
  groupName: 'Tug Crew',
  groupDescription: '',
  justification: 'A new tug',
  groupNameWithPrefix: 'GRP-Tug Crew',
  startDateTime: '2023-08-23T14:00:00+00:00',
  expirationDateTime: '0001-01-01T00:00:00.000+00:00',
  showDateTime: false,
};

const userId = 'anna.reed';

export default [
  ...[
    ...['owners', 'owners/add', 'owners/edit'].map((page) => `groups/501/${page}`),
    ...['members', 'members/add', 'members/edit'].map((page) => `groups/501/${page}`),
    ...['owners', 'members'].map((page) => `create/menu/${page}`),
  ].map((path) => ({
    address: `/gss/${path}`,
    userId,
    ...withSelectedGroup('501', 'Sales Team West'),
  })),
  ...['properties', 'owners', 'members', 'memberships', 'final-result'].map((step) => ({
    address: `/gss/create/${step}`,
    userId,
    stored: { createGroupProperties },
  })),
] satisfies PageToOpen[];
