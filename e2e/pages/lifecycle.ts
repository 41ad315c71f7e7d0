import type { PageToOpen } from '../fixture';

const stored = {
  targetLcmUser: {
    domain: 'HARBOR',
    userId: 'tina.vale',
    userGUID: '5c0e0000-0000-4000-8000-000000000021',
    connectors: [4],
  },
  transferUserSelectedRole: { id: 2001, displayName: 'Accountant', description: '' },
};

export default [
  'account-expiration/userselection',
  'enable/adminaction',
  'delete/user-action',
  'transfer/user-action',
  'disable/connectors',
  'rehire/password-action',
  'rehire/ou-action',
  'transfer/user-role-list',
  'transfer/summary-action',
  'move-ou',
  'update-profile',
  'direct-reports',
  'account-expiration',
  'batch-change-account-expiration',
  'workflow-participation',
  'remove-access',
].map((path) => ({ address: `/lcm/${path}`, userId: 'nora.park', stored })) satisfies PageToOpen[];
