import { decodeAccessToken } from '../core/session/access-token';

const KEY = 'webAuthnSignIn';

/**
 * Returns the token that the WebAuthn script has stored before it reloaded the page. The token can
 * be read only once.
 */
export function takeWebAuthnToken() {
  const stored = sessionStorage.getItem(KEY);
  sessionStorage.removeItem(KEY);
  try {
    const { accessToken } = JSON.parse(stored ?? '{}') as { accessToken?: string };
    return decodeAccessToken(accessToken) && accessToken;
  } catch {
    return undefined;
  }
}
