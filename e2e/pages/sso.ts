/*
 * Lists the single sign-on pages for one user; the address of application 16 repeats its ID in the
 * query.
 */
import type { PageToOpen } from '../fixture';

export default [
  { address: '/sso/dashboard', userId: 'anna.reed' },
  { address: '/sso/edit', userId: 'anna.reed' },
  { address: '/sso/edit/16?appId=16&hasCredentials=false', userId: 'anna.reed' },
  { address: '/sso/add', userId: 'anna.reed' },
] satisfies PageToOpen[];
