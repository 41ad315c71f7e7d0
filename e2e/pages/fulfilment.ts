import type { Address } from '../fixture';

export default [
  { address: '/grantor/list', userId: 'paul.quinn' },
  { address: '/approver/requesttypes', userId: 'olga.park' },
  { address: '/grantor/users', userId: 'nora.park' },
  { address: '/grantor/user-contact-info', userId: 'nora.park' },
] satisfies Address[];
