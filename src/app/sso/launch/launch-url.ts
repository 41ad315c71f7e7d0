import type { PortalRecord } from '../sso-app';

export interface LaunchSession {
  baseUrl: string;
  token: string;
  oidc?: { oidc_cookie?: string; oidc_session?: string };
}

const PREFIX = /^https?:\/\/[\w.-]+(:\d+)?\/(vond|VOND|SelfService)/;
/** URLs with these protocols don't open a page, but run code with the user's permissions. */
const SCRIPT_PROTOCOLS = ['javascript:', 'data:', 'vbscript:'];

/**
 * Returns the URL that opens an application. If the application supports SAML or OpenID Connect,
 * the URL also signs the user in. Throws an error if the session lacks the data for this.
 */
export function launchUrl(app: PortalRecord, { baseUrl, token, oidc }: LaunchSession) {
  if (!app.IsSAML2Auth && !app.IsOIDCAuth) return app.TargetSiteUrl ?? '';
  const prefix = PREFIX.exec(baseUrl)?.[0];
  if (!prefix) throw new Error("The server's address has no place for launches.");
  if (app.IsSAML2Auth)
    return `${prefix}/SAML/SAMLLaunch?linkId=${app.Id}&token=${encodeURIComponent(token)}`;

  if (!oidc) throw new Error('There is no OpenID Connect session.');
  const { oidc_cookie = '', oidc_session = '' } = oidc;
  const query = Object.entries({ oidc_cookie, oidc_session, token, target_id: app.Id })
    .map(([name, value]) => `${name}=${encodeURIComponent(value)}`)
    .join('&');
  return `${prefix}/sso/OpenIDConnect/Launch?${query}`;
}

/**
 * Returns whether a URL is valid and doesn't run code. `URL` parses the protocol as the browser
 * does, ignoring spaces, tabs and capitalization.
 */
export function isSafeUrl(address: string) {
  try {
    return !SCRIPT_PROTOCOLS.includes(new URL(address).protocol);
  } catch {
    return false;
  }
}
