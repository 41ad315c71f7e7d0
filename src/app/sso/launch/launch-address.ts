import type { PortalRecord } from '../sso-app';

export interface LaunchSession {
  baseUrl: string;
  token: string;
  oidc?: { oidc_cookie?: string; oidc_session?: string };
}

const PREFIX = /^https?:\/\/[\w.-]+(:\d+)?\/(vond|VOND|SelfService)/;
/** These are no places, but code that would run as the person. */
const SCRIPT_PROTOCOLS = ['javascript:', 'data:', 'vbscript:'];

/** Where an application opens, signed in where the server can do that. Fails where the session lacks something. */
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

/** Read as the browser reads it, which passes over blanks, tabs and capitals in a scheme. */
export function isSafeUrl(address: string) {
  try {
    return !SCRIPT_PROTOCOLS.includes(new URL(address).protocol);
  } catch {
    return false;
  }
}
