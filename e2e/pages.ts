/** Every address that can be opened by itself, and who opens it. One line each. */
export const pages: { address: string; userId?: string }[] = [
  // signed out
  { address: '/login' },
  { address: '/register' },
  { address: '/logout' },
  // signed in
  { address: '/mainmenu', userId: 'anna.reed' },
  { address: '/profile', userId: 'anna.reed' },
  { address: '/notification-tray', userId: 'anna.reed' },
  { address: '/grantor/users', userId: 'nora.park' },
  { address: '/grantor/user-contact-info', userId: 'nora.park' },
  { address: '/approver/requests', userId: 'nora.park' },
  { address: '/approver/requests/edit', userId: 'nora.park' },
];
