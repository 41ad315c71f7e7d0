import { createCipheriv } from 'node:crypto';
import type { FormSignatureRecord } from '../../src/app/sso/launch/form-signature.ts';
import type { Application } from './applications.ts';

/** Same value as `credentialVector` in the development settings. */
const VECTOR = 'Harborline piers';

/**
 * Returns the sign-in forms of an application and the user's credentials, encrypted with the
 * application's access key.
 */
export function formRecordOf(app: Application, server: string): FormSignatureRecord {
  function encrypt(text: string) {
    const cipher = createCipheriv('aes-256-cbc', app.AccessKey.slice(0, 32), VECTOR);
    return [...cipher.update(text, 'utf16le'), ...cipher.final()];
  }
  const byId = (id: string) => ({ KeyBytes: encrypt('id'), ValueBytes: encrypt(id) });
  const page = { HrefBytes: encrypt(`${server}/sites/${app.site}/login`), Submit: byId('go') };
  const [UserName, Password] = [byId('user'), byId('pass')];
  return {
    nsi: '0',
    ...(app.pages === 2
      ? {
          Signatures: [
            { ...page, UserName },
            { ...page, Password },
          ],
        }
      : { Signature: { ...page, UserName, Password }, Signatures: null }),
    Credentials: { uBytes: encrypt(app.TargetUser), pBytes: encrypt(app.password) },
  };
}
