import type { AccountRecord } from '../../../core/api/users/user-record';

/** State of a user's account on a target system. */
export interface SystemBadge {
  connectorID: number;
  connectorName: string;
  imagePath: string;
  present: boolean;
  enabled: boolean;
  locked: boolean;
}

export function badgeOf(account: AccountRecord): SystemBadge {
  return {
    connectorID: account.connectorId,
    connectorName: account.connectorName || `${account.connectorId}`,
    imagePath: account.iconImagePath,
    present: account.systemUserAccountDisabled !== null,
    enabled: account.systemUserAccountDisabled === 'FALSE',
    locked: account.systemUserAccountLocked === 'TRUE',
  };
}

/**
 * Returns the name of the system and the state of the account, such as "HARBOR Enabled and Locked".
 */
export function badgeText({ connectorName, present, enabled, locked }: SystemBadge) {
  if (!present) return `User not in ${connectorName}`;
  return [connectorName, enabled ? 'Enabled' : 'Disabled', locked && 'and Locked']
    .filter(Boolean)
    .join(' ');
}
