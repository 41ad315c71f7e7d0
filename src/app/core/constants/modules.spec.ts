import { expect, it } from 'vitest';
import { MenuId } from './menu-ids';
import { MenuItems } from './menu-items';
import { ModuleCatalog } from './modules';

it.each([
  [MenuId.HELPDESK_VERIFY_USER, '/hd/verify/user-selector'],
  [MenuId.BATCH_PASSWORD_RESET, '/hd/batch-password-reset/mfa-selector'],
  [MenuId.CHANGE_PASSWORD_SELF, '/pm/change/mfa-selector'],
])('opens entry %i at %s if it requires MFA', (id, address) => {
  const entry = MenuItems.menuItems.find((row) => row.id === id)!;
  expect(ModuleCatalog.getFirstPage({ ...entry, isMFARequired: true })).toBe(address);
});
