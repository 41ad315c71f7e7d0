/*
 * Lists four general pages, of which only `/no-internet` has no user.
 */
import type { PageToOpen } from '../fixture';

export default [
  { address: '/no-internet' },
  { address: '/mainmenu', userId: 'anna.reed' },
  { address: '/notification-tray', userId: 'anna.reed' },
  { address: '/bramble/chat', userId: 'anna.reed' },
] satisfies PageToOpen[];
