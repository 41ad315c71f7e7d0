// Signs the user in without a password, using a security key or the device itself. Pages that offer
// this call getAssertion with the options from the server. The access token in the server's
// response is stored in session storage for the sign-in page: see
// src/app/signin/webauthn-sign-in.ts.

/** Base64 or Base64url text, bytes, or an array of byte values. */
type Bytes = string | ArrayBuffer | Uint8Array | number[];

interface AssertionOptions extends Omit<
  PublicKeyCredentialRequestOptions,
  'challenge' | 'allowCredentials'
> {
  status?: string;
  challenge: Bytes;
  allowCredentials?: (Omit<PublicKeyCredentialDescriptor, 'id'> & { id: Bytes })[];
}

interface PossibleCredential {
  CredentialId: Bytes;
  SignatureCounter: number;
  PublicKey: unknown;
}

const FAILED = 'Failed to use passwordless login';
const MESSAGE_TIME = 5000;

function coerceToBase64Url(value: Bytes, name: string) {
  let text = value;
  if (Array.isArray(text)) text = Uint8Array.from(text);
  if (text instanceof ArrayBuffer) text = new Uint8Array(text);
  if (text instanceof Uint8Array) {
    text = btoa(Array.from(text, (byte) => String.fromCharCode(byte)).join(''));
  }
  if (typeof text !== 'string') throw new Error(`could not coerce '${name}' to string`);
  return text.replace(/\+/g, '-').replace(/\//g, '_').replace(/=*$/, '');
}

function coerceToArrayBuffer(value: Bytes, name: string) {
  let bytes = value;
  if (typeof bytes === 'string') {
    bytes = Array.from(atob(bytes.replace(/-/g, '+').replace(/_/g, '/')), (letter) =>
      letter.charCodeAt(0),
    );
  }
  if (Array.isArray(bytes)) bytes = Uint8Array.from(bytes);
  // The bytes may be part of a larger buffer.
  if (bytes instanceof Uint8Array) bytes = bytes.slice().buffer;
  if (bytes instanceof ArrayBuffer) return bytes;
  throw new TypeError(`could not coerce '${name}' to ArrayBuffer`);
}

const b64enc = (bytes: Bytes) => coerceToBase64Url(bytes, 'bytes');
const b64RawEnc = b64enc;

/** Returns the options with the challenge and the credential IDs converted to another type. */
function withIds<Id>(options: AssertionOptions, coerce: (value: Bytes, name: string) => Id) {
  return {
    ...options,
    challenge: coerce(options.challenge, 'challenge'),
    allowCredentials: options.allowCredentials?.map((credential) => ({
      ...credential,
      id: coerce(credential.id, 'id'),
    })),
  };
}

async function getAssertion(
  assertionOptions: AssertionOptions | '',
  possibleCredentials: PossibleCredential[] | '',
  verifyUrl: string,
  userName: string,
) {
  if (assertionOptions === '' || possibleCredentials === '') {
    return showErrorMessage('You are not enrolled with FIDO2');
  }
  if (assertionOptions.status !== 'ok') return showErrorMessage(FAILED);
  const publicKey = withIds(assertionOptions, coerceToArrayBuffer);
  let credential;
  try {
    credential = (await navigator.credentials.get({ publicKey })) as PublicKeyCredential | null;
  } catch {
    // The user declined or canceled, the request timed out, or no device was available.
  }
  if (!credential) return showErrorMessage(FAILED);
  await verifyAssertion(credential, publicKey, possibleCredentials, verifyUrl, userName);
}

async function verifyAssertion(
  credential: PublicKeyCredential,
  options: AssertionOptions,
  possibleCredentials: PossibleCredential[],
  verifyUrl: string,
  userName: string,
) {
  const used = possibleCredentials.findLast(
    ({ CredentialId }) => coerceToBase64Url(CredentialId, 'CredentialId') === credential.id,
  );
  if (!used) return showErrorMessage(FAILED);
  const { authenticatorData, clientDataJSON, signature } =
    credential.response as AuthenticatorAssertionResponse;
  // The server requires these property names.
  const body = {
    AuthAttRawResponse: {
      id: credential.id,
      rawId: b64enc(credential.rawId),
      type: credential.type,
      extensions: credential.getClientExtensionResults(),
      response: {
        authenticatorData: b64enc(authenticatorData),
        clientDataJson: b64enc(clientDataJSON),
        signature: b64RawEnc(signature),
      },
    },
    AsserOptions: withIds(options, coerceToBase64Url),
    UsedCredential: { signatureCounter: used.SignatureCounter, publicKey: used.PublicKey },
  };
  let reply;
  try {
    const separator = verifyUrl.includes('?') ? '&' : '?';
    const address = `${verifyUrl}${separator}userName=${encodeURIComponent(userName)}`;
    const response = await fetch(address, {
      method: 'POST',
      body: JSON.stringify(body),
      cache: 'no-store',
    });
    if (!response.ok) throw new Error(response.statusText);
    reply = (await response.json()) as { access_token?: string } | null;
  } catch {
    return showErrorMessage(FAILED);
  }
  if (!reply?.access_token) return;
  const signIn = { accessToken: reply.access_token, userName };
  sessionStorage.setItem('webAuthnSignIn', JSON.stringify(signIn));
  location.reload();
}

let hiding: ReturnType<typeof setTimeout> | undefined;

function showErrorMessage(message?: string) {
  let banner = document.getElementById('webauthn-message');
  if (!banner) {
    banner = document.createElement('div');
    banner.id = 'webauthn-message';
    banner.setAttribute('role', 'alert');
    document.body.append(banner);
  }
  // Dark orange, because white text is hard to read on a brighter orange.
  banner.style.cssText =
    'position: fixed; inset: 0 0 auto; z-index: 100000; padding: 16px; text-align: center;' +
    'background: #b84a00; color: white; font-size: 24px';
  banner.textContent = message || FAILED;
  clearTimeout(hiding);
  hiding = setTimeout(() => (banner.style.display = 'none'), MESSAGE_TIME);
}

Object.assign(window, {
  getAssertion,
  verifyAssertion,
  coerceToBase64Url,
  coerceToArrayBuffer,
  b64enc,
  b64RawEnc,
  showErrorMessage,
});

// Makes this file a module, so that only the functions above become global.
export {};
