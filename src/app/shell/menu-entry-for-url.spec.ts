import { expect, it } from 'vitest';
import { MenuItems } from '../core/constants/menu-items';
import { menuEntryForUrl } from './menu-entry-for-url';

it.each([
  ['/mainmenu', 'My Apps', undefined],
  ['/notification-tray', 'My Apps', undefined],
  ['/profile/security', 'My Apps', 'Edit Profile'],
  ['/sso/edit', undefined, 'My Apps'],
  ['/approver/request-status/7', 'Pending Requests', 'Request History'],
  ['/approver/requests/7', 'Request History', 'Pending Requests'],
  ['/grantor/requests', 'My Apps', 'Pending Requests'],
  ['/hd/unlock/connectors', 'Unlock Account', 'Assisted Unlock Account'],
  ['/lcm/batch-change-account-expiration', undefined, 'Change Account Expiration'],
  ['/pm/enrollment', 'Change Password', 'Enrollment'],
  ['/gss/groups', 'Delete Group', 'Modify Group'],
  ['/gss/groups/501', undefined, 'Modify Group'],
  ['/gss/groups/rename', 'Modify Group', 'Rename Group'],
  ['/gss/groups/mfa-selector', 'Delete Group', 'Delete Group'],
])('%s, coming from %s, belongs to %s', (path, former, title) => {
  const activeEntry = MenuItems.menuItems.find((entry) => entry.title === former);
  expect(menuEntryForUrl(path, activeEntry)?.title).toBe(title);
});
