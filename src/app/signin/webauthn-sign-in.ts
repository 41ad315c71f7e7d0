import { decodeAccessToken } from '../core/session/access-token';

const KEY = 'webAuthnSignIn';

/** The token that the page's WebAuthn script has left before its reload, once. */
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
