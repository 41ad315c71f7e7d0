import { describe, expect, it, onTestFinished, vi } from 'vitest';
import { environment } from '../../../settings/environment';
import { appOf } from '../apps.fixture';
import { sb, strip } from './cipher';
import { getScript } from './fill-script';
import type { FormSignature, FormSignatureRecord } from './form-signature';
import { isSafeUrl, launchUrl } from './launch-url';

describe('the launch URL', () => {
  const session = { token: 'a/b=', oidc: { oidc_cookie: 'c&', oidc_session: 's' } };
  const [openId, both] = [{ IsOIDCAuth: true }, { IsOIDCAuth: true, IsSAML2Auth: true }];

  // prettier-ignore
  it.each([
    [both, 'https://id.test/vond/api', 'https://id.test/vond/SAML/SAMLLaunch?linkId=7&token=a%2Fb%3D'],
    [openId, 'http://id:81/SelfService', 'http://id:81/SelfService/sso/OpenIDConnect/Launch?oidc_cookie=c%26&oidc_session=s&token=a%2Fb%3D&target_id=7'],
    [{ TargetSiteUrl: 'https://wiki.test' }, 'https://id.test/other', 'https://wiki.test'],
  ])('is built from %j and the server URL %s', (fields, baseUrl, address) => {
    expect(launchUrl(appOf('App', { Id: 7, ...fields }), { ...session, baseUrl })).toBe(address);
  });

  it('throws an error without a valid server URL or an OpenID Connect session', () => {
    const app = appOf('App', openId);
    expect(() => launchUrl(app, { ...session, baseUrl: 'https://id.test/other' })).toThrow();
    expect(() => launchUrl(app, { token: 't', baseUrl: 'https://id.test/vond' })).toThrow();
  });

  it.each([
    ['https://wiki.test', true],
    ['boxopendirect://', true],
    [' Java\tScript:alert(1)', false],
    ['data:text/html,x', false],
    ['VBScript:x', false],
    ['wiki', false],
    ['', false],
  ])('"%s" can be opened: %s', (address, isFine) => expect(isSafeUrl(address)).toBe(isFine));
});

const accessKey = `${'k'.repeat(32)}-and-more`;
const garbage = [1, 2, 3];

async function encrypt(text: string) {
  const bytes = new TextEncoder().encode('k'.repeat(32));
  const key = await crypto.subtle.importKey('raw', bytes, 'AES-CBC', false, ['encrypt']);
  const iv = Uint8Array.from(environment.credentialVector);
  const plain = Uint16Array.from(text, (letter) => letter.charCodeAt(0));
  return [...new Uint8Array(await crypto.subtle.encrypt({ name: 'AES-CBC', iv }, key, plain))];
}

describe('decryption', () => {
  it.each(['', 'Zoë', 'sixteen bytes!!!', 'Kosten€1', 'Zażółć', 'Ωμέγα', '密码ab'])(
    'returns "%s" without padding if it has two bytes per character',
    async (text) => expect(await strip(await encrypt(text), accessKey)).toBe(text),
  );

  it.each(['plain', 'Zoë', 'ab cd', '¬ é'])(
    'returns "%s" unchanged if it has one byte per character',
    (text) => {
      expect(sb(text)).toBe(text);
    },
  );
});

describe('the fill script', () => {
  const field = async (kind: string, locator: string) => ({
    KeyBytes: await encrypt(kind),
    ValueBytes: await encrypt(locator),
  });
  const password = `"'\\\n</script>$&";window.hacked=1;//`;

  /** Runs the script in a test page, and returns the values of its fields. */
  async function fill(
    Signature: FormSignature,
    more: Partial<FormSignatureRecord['Credentials']> = {},
  ) {
    const Credentials = { uBytes: await encrypt('a$&n'), pBytes: await encrypt(password), ...more };
    const frame = document.body.appendChild(document.createElement('iframe'));
    onTestFinished(() => frame.remove());
    const page = frame.contentWindow as Window & typeof globalThis;
    page.document.body.innerHTML = `<input id="a$&n_field" value="-"><button id="go"></button>
      <textarea name="pass">-</textarea><textarea name="pass">-</textarea><input class="firm" value="-">`;
    const sent = vi.fn();
    page.document.getElementById('go')!.addEventListener('click', sent);
    page.eval(await getScript({ nsi: '0', Signature, Credentials }, accessKey));
    const fields = page.document.querySelectorAll<HTMLInputElement>('input, textarea');
    return { values: Array.from(fields, ({ value }) => value), sent, page };
  }
  const whole = async () => ({
    Company: await field('accessor', '.firm'),
    UserName: await field('id', 'elsewhere'),
    UserName_Mobile: await field(' id ', ' $$$USERNAME$$$_field:extra'),
    Password: await field('name', 'pass'),
    Submit: await field('id', 'go'),
  });

  it('fills in each type of field with the exact text, and then submits the form', async () => {
    const { values, sent, page } = await fill(await whole(), {
      cBytes: await encrypt('Harborline'),
    });
    expect(values).toEqual(['a$&n', password, password, 'Harborline']);
    expect('hacked' in page).toBe(false);
    expect(sent).not.toHaveBeenCalled();
    await vi.waitFor(() => expect(sent).toHaveBeenCalledOnce(), { timeout: 20_000 });
  });

  it.each([
    ['empty', async () => await encrypt('')],
    ['unreadable', () => Promise.resolve(garbage)],
  ])('leaves the button to the user if the stored password is %s', async (_, pBytes) => {
    const { values, sent } = await fill(await whole(), { pBytes: await pBytes() });
    expect(values).toEqual(['a$&n', '-', '-', '']);
    await new Promise((resolve) => setTimeout(resolve, 600));
    expect(sent).not.toHaveBeenCalled();
  });

  it('decodes a user name that consists only of Chinese characters', async () => {
    const { values } = await fill(
      { UserName: await field('accessor', '.firm') },
      { uBytes: await encrypt('田中') },
    );
    expect(values.at(-1)).toBe('田中');
  });

  it('skips missing fields, and fields whose value cannot be decrypted', async () => {
    const signature = { ...(await whole()), Company: await field('id', 'missing') };
    expect((await fill(signature, { pBytes: garbage })).values).toEqual(['a$&n', '-', '-', '-']);
  });

  it('stops at a locator that cannot be decrypted', async () => {
    const signature = {
      ...(await whole()),
      UserName_Mobile: { KeyBytes: garbage, ValueBytes: garbage },
    };
    expect((await fill(signature)).values).toEqual(['-', '-', '-', '']);
  });
});
