import type { Address } from '../fixture';

export default [
  { address: '/pm/change/connectors', userId: 'anna.reed' },
  { address: '/pm/change/connectors-result', userId: 'anna.reed' },
  { address: '/pm/enrollment', userId: 'anna.reed' },
] satisfies Address[];
