/*
 * Lists the addresses below /ag/campaign/, some with the id of a campaign, and opens all as one
 * user.
 */
import type { PageToOpen } from '../fixture';

export default [
  'dashboard',
  'list',
  'assignment-import',
  'assignment-import/create',
  'assignment-import/create/351',
  'create',
  'create?id=302',
  'detail/301',
  'detail/301/dashboard',
].map((page) => ({ address: `/ag/campaign/${page}`, userId: 'owen.park' })) satisfies PageToOpen[];
