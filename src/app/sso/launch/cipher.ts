import { environment } from '../../../settings/environment';
import type { Bytes } from './form-signature';

/**
 * Decrypts a field of a credential record. Returns null if decryption fails. Set `isTwoByteText` if
 * the record uses two bytes per character, because this can't be detected in every text.
 */
export async function strip(cipher: Bytes, accessKey: string, isTwoByteText = false) {
  const text = await decrypt(cipher, accessKey);
  return text === null ? null : sb(text, isTwoByteText);
}

/**
 * Returns whether an encrypted text uses two bytes per character. The text must consist of ASCII
 * characters, such as the type of a form field's locator.
 */
export async function hasTwoBytes(cipher: Bytes, accessKey: string) {
  return isTwoByte((await decrypt(cipher, accessKey)) ?? '');
}

async function decrypt(cipher: Bytes, accessKey: string) {
  try {
    const bytes = Uint8Array.from(accessKey.slice(0, 32), (letter) => letter.charCodeAt(0));
    const key = await crypto.subtle.importKey('raw', bytes, 'AES-CBC', false, ['decrypt']);
    const iv = Uint8Array.from(environment.credentialVector);
    const plain = await crypto.subtle.decrypt(
      { name: 'AES-CBC', iv },
      key,
      Uint8Array.from(cipher),
    );
    return String.fromCharCode(...new Uint8Array(plain));
  } catch (error) {
    console.error(`error in function _strip. Error = ${String(error)}`);
    return null;
  }
}

/**
 * Decodes text that has two bytes per character, and returns any other text unchanged. In most
 * alphabets, the second byte of each character looks like a control character. Users don't type
 * control characters, so a control character at an odd position means that the text has two bytes
 * per character.
 */
export function sb(text: string, isTwoByteText = false) {
  if (!isTwoByteText && !isTwoByte(text)) return text;
  return new TextDecoder('utf-16le').decode(
    Uint8Array.from(text, (letter) => letter.charCodeAt(0)),
  );
}

const isTwoByte = (text: string) =>
  Array.from(text).some((letter, at) => at % 2 === 1 && letter < ' ');
