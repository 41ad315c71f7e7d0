/** What to tell a person whose password can't be sent. */
export const NOT_ONE_BYTE = 'This password has a character that the server cannot read.';

/** The servers read passwords one byte a character; letters beyond that would arrive as others. */
export function isOneByte(text: string) {
  return !/[^\0-\xff]/.test(text);
}

/** Base64 of a text, one byte a character. Throws for what it can't hold: ask `isOneByte` first. */
export function toOneByteBase64(text: string) {
  return btoa(text);
}
