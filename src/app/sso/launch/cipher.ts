import { environment } from '../../../settings/environment';
import type { Bytes } from './form-signature';

/**
 * Decrypts one field of a credential record. Null when it can't be. `isWide` says that its record has two bytes for
 * each letter, where the field itself may not tell.
 */
export async function strip(cipher: Bytes, accessKey: string, isTwoByteText = false) {
  const text = await decrypt(cipher, accessKey);
  return text === null ? null : sb(text, isTwoByteText);
}

/** For a field that has only plain letters, such as the kind of a place. */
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
 * Reads a text that has two bytes for each letter. Nobody types control characters: where they stand at odd positions,
 * they are the second bytes of letters. Any other text stays whole.
 */
export function sb(text: string, isWide = false) {
  if (!isWide && !isTwoByte(text)) return text;
  return new TextDecoder('utf-16le').decode(
    Uint8Array.from(text, (letter) => letter.charCodeAt(0)),
  );
}

const isTwoByte = (text: string) =>
  Array.from(text).some((letter, at) => at % 2 === 1 && letter < ' ');
