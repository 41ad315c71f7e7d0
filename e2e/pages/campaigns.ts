import type { Address } from '../fixture';

export default [
  { address: '/ag/campaign/dashboard', userId: 'owen.park' },
  { address: '/ag/campaign/list', userId: 'owen.park' },
] satisfies Address[];
