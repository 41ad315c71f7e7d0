import type { Connector } from '../core/api/pm/password-records';

const own: Partial<Record<string, string>> = {
  'Oracle OID': 'conn_M_oracle11i.jpg',
  'Google Apps': 'conn_M_google-apps.jpg',
};

/** The address of a system's picture. Servers name theirs by a path of their own. */
export function systemPicture({ connectorName, iconImagePath = '' }: Connector, baseUrl: string) {
  const file = own[connectorName];
  if (file) return `assets/images/svg/password-management/${file}`;
  return iconImagePath.includes('http') ? iconImagePath : baseUrl + iconImagePath;
}
