/** Message for users whose password can't be sent. */
export const NOT_ONE_BYTE = 'This password has an unsupported character, such as € or an emoji.';

/**
 * Returns whether all characters fit into one byte. The servers expect one byte per character, and
 * would misread all others.
 */
export function isOneByte(text: string) {
  return !/[^\0-\xff]/.test(text);
}

/**
 * Returns the text in Base64, with one byte per character. Throws an error if a character doesn't
 * fit into one byte, so call `isOneByte` first.
 */
export function toOneByteBase64(text: string) {
  return btoa(text);
}
