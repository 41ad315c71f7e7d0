/*
 * Tests the global functions that the imported script puts on `window` for signing in with a
 * security key. `getAssertion` runs against a fake `navigator.credentials.get` (`ask`) and a fake
 * `fetch` (`send`), so a test can see what would be sent. Failures appear as text in the element
 * `webauthn-message`, which outlives a call and therefore has to be removed or emptied between
 * checks.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import '../../webauthn-fido';

interface Assertion {
  status?: string;
  challenge: string;
  allowCredentials: { id: string; type: string }[];
}
type Credential = Record<'CredentialId' | 'SignatureCounter' | 'PublicKey', unknown>;

/**
 * Imports run before this line, so the functions already exist. They are called here without
 * `window` in front, so they can't depend on `this`.
 */
const { getAssertion, coerceToBase64Url, coerceToArrayBuffer } = window as unknown as {
  getAssertion: (
    options: Assertion | '',
    credentials: Credential[] | '',
    address: string,
    userName: string,
  ) => Promise<void>;
  coerceToBase64Url: (value: unknown, name: string) => string;
  coerceToArrayBuffer: (value: unknown, name: string) => ArrayBuffer;
};

const options: Assertion = {
  status: 'ok',
  challenge: '-_8',
  allowCredentials: [{ id: '-_8', type: 'public-key' }],
};
/**
 * The first two records are the same credential in different forms. The bytes 251 and 255 are
 * "+/8=" in Base64 and "-_8" in Base64url, the form used in `options`. The third record has other
 * bytes and never matches.
 */
const known = [
  { CredentialId: '+/8=', SignatureCounter: 1, PublicKey: 'old' },
  { CredentialId: [251, 255], SignatureCounter: 2, PublicKey: 'new' },
  { CredentialId: 'AAAA', SignatureCounter: 3, PublicKey: 'other' },
];
const bytes = new Uint8Array([251, 255]).buffer;

describe('a WebAuthn sign-in', () => {
  const ask = vi.fn();
  const send = vi.fn();

  beforeEach(() => {
    // The body of a `Response` can be read only once, so a test that sends more than one request
    // needs more responses.
    vi.stubGlobal('fetch', send.mockReset().mockResolvedValue(Response.json({})));
    vi.spyOn(navigator.credentials, 'get').mockImplementation(ask.mockReset());
    // This has to follow `mockReset` above, which would discard the result.
    ask.mockResolvedValue({
      id: '-_8',
      rawId: bytes,
      type: 'public-key',
      getClientExtensionResults: () => ({}),
      response: { authenticatorData: bytes, clientDataJSON: bytes, signature: bytes },
    });
  });

  afterEach(() => {
    document.getElementById('webauthn-message')?.remove();
    vi.unstubAllGlobals();
    vi.restoreAllMocks();
  });

  // Undefined means that there is no message element at all, which differs from an empty one.
  const message = () => document.getElementById('webauthn-message')?.textContent;

  it('sends the signed response with the newest record of the credential', async () => {
    await getAssertion(options, known, 'https://main.test/verify', 'zoë m');
    const [address, { body }] = send.mock.calls[0] as [string, { body: string }];
    // The name is encoded as UTF-8 for the address: "ë" becomes %C3%AB and the space %20.
    expect(address).toBe('https://main.test/verify?userName=zo%C3%AB%20m');
    // The bytes are sent as Base64url, and `clientDataJSON` is spelled `clientDataJson` in the
    // request. Of the two matching records, the one with counter 2 is expected.
    expect(JSON.parse(body)).toEqual({
      AuthAttRawResponse: {
        id: '-_8',
        rawId: '-_8',
        type: 'public-key',
        extensions: {},
        response: { authenticatorData: '-_8', clientDataJson: '-_8', signature: '-_8' },
      },
      AsserOptions: options,
      UsedCredential: { signatureCounter: 2, publicKey: 'new' },
    });
    expect(message()).toBeUndefined();
  });

  it('shows why it failed, and sends no request', async () => {
    const failed = 'Failed to use passwordless login';
    await getAssertion('', known, '/verify', 'anna.reed');
    expect(message()).toBe('You are not enrolled with FIDO2');
    await getAssertion({ ...options, status: 'error' }, known, '/verify', 'anna.reed');
    expect(message()).toBe(failed);
    expect(ask).not.toHaveBeenCalled();

    // The next failure shows the same text, so empty the element first. Otherwise, the old message
    // would satisfy the check.
    document.getElementById('webauthn-message')!.textContent = '';
    // Leaves only the "AAAA" record, so none belongs to the credential that signs.
    await getAssertion(options, known.slice(2), '/verify', 'anna.reed');
    expect(message()).toBe(failed);

    document.getElementById('webauthn-message')!.textContent = '';
    ask.mockRejectedValue(new DOMException('The person said no.', 'NotAllowedError'));
    await getAssertion(options, known, '/verify', 'anna.reed');
    expect(message()).toBe(failed);
    // Covers all four failures above, including those that happen after the options were accepted.
    expect(send).not.toHaveBeenCalled();
  });

  it('rejects values that are not bytes', () => {
    // The message has to contain the name passed as the second argument, so that the faulty field
    // can be found.
    expect(() => coerceToBase64Url(7, 'id')).toThrow("could not coerce 'id' to string");
    expect(() => coerceToArrayBuffer(7, 'id')).toThrow(TypeError);
  });
});
