/**
 * Returns the SHA-512 hash of the UTF-8 text, as 128 lowercase hexadecimal digits. Servers store
 * answers in this format.
 */
export async function answerDigest(answer: string) {
  const digest = await crypto.subtle.digest('SHA-512', new TextEncoder().encode(answer));
  return Array.from(new Uint8Array(digest), (byte) => byte.toString(16).padStart(2, '0')).join('');
}
