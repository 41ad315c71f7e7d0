/** SHA-512 of the text's UTF-8 bytes, as 128 lower-case hexadecimal digits. Servers keep answers in this form. */
export async function answerDigest(answer: string) {
  const digest = await crypto.subtle.digest('SHA-512', new TextEncoder().encode(answer));
  return Array.from(new Uint8Array(digest), (byte) => byte.toString(16).padStart(2, '0')).join('');
}
