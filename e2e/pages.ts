/** Every address that can be opened by itself, and who opens it. One line each. */
export const pages: { address: string; userId?: string }[] = [
  // signed out
  { address: '/login' },
  { address: '/register' },
  { address: '/logout' },
  { address: '/no-internet' },
  // signed in
  { address: '/mainmenu', userId: 'anna.reed' },
  { address: '/profile', userId: 'anna.reed' },
  { address: '/profile/view-profile-data', userId: 'anna.reed' },
  { address: '/profile/security-questions', userId: 'anna.reed' },
  { address: '/profile/security-recommendations', userId: 'anna.reed' },
  { address: '/profile/trusted-devices', userId: 'anna.reed' },
  { address: '/profile/recent-activity', userId: 'anna.reed' },
  { address: '/profile/edit-cache', userId: 'anna.reed' },
  { address: '/pm/change/mfa-selector', userId: 'ben.cole' },
  { address: '/notification-tray', userId: 'anna.reed' },
  { address: '/pm/change/connectors', userId: 'anna.reed' },
  { address: '/pm/change/connectors-result', userId: 'anna.reed' },
  { address: '/pm/enrollment', userId: 'anna.reed' },
  { address: '/grantor/users', userId: 'nora.park' },
  { address: '/grantor/user-contact-info', userId: 'nora.park' },
  { address: '/approver/requests', userId: 'nora.park' },
  { address: '/approver/requests/edit', userId: 'nora.park' },
  { address: '/bramble/chat', userId: 'anna.reed' },
];
