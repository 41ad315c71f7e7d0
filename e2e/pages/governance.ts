import type { Address } from '../fixture';

export default [{ address: 'ag/v3/assignments/801', userId: 'olga.park' }] satisfies Address[];
