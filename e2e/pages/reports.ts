/*
 * Lists the two report list pages, both opened by one user.
 */
import type { PageToOpen } from '../fixture';

export default [
  { address: '/reports/v2/list', userId: 'owen.park' },
  { address: '/reports/v1/list', userId: 'owen.park' },
] satisfies PageToOpen[];
