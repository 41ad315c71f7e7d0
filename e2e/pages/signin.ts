/*
 * Lists the pages for signing in and registering, the profile pages and two pages of the
 * multi-factor check before a password change. The first three addresses have no user. Only the
 * solver page has stored data: a session and the verification that it belongs to.
 */
import { MenuId } from '../../src/app/core/constants/menu-ids.ts';
import type { PageToOpen } from '../fixture';

export default [
  { address: '/login' },
  { address: '/register' },
  { address: '/logout' },
  { address: '/profile', userId: 'anna.reed' },
  { address: '/profile/view-profile-data', userId: 'anna.reed' },
  { address: '/profile/security-questions', userId: 'anna.reed' },
  { address: '/profile/security-recommendations', userId: 'anna.reed' },
  { address: '/profile/trusted-devices', userId: 'anna.reed' },
  { address: '/profile/recent-activity', userId: 'anna.reed' },
  { address: '/profile/edit-cache', userId: 'anna.reed' },
  { address: '/pm/change/mfa-selector', userId: 'ben.cole' },
  {
    address: '/pm/change/mfa-solver/13',
    userId: 'ben.cole',
    stored: {
      pmSessionId: 'open',
      pmVerification: { user: 'harbor/ben.cole', entry: MenuId.CHANGE_PASSWORD_SELF },
    },
  },
] satisfies PageToOpen[];
