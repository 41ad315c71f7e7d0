import type { Address } from '../fixture';

export default [
  { address: '/approver/requests', userId: 'nora.park' },
  { address: '/approver/requests/edit', userId: 'nora.park' },
] satisfies Address[];
