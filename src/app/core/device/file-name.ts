/** A name from outside, without a way into other folders. */
export function safeFileName(name: string) {
  const last = name.split(/[\\/]/).at(-1) ?? '';
  const plain = last.replace(/\p{Cc}/gu, '').trim();
  if (/^\.*$/.test(plain)) return 'report';
  return plain.startsWith('.') ? `report${plain}` : plain;
}

/** One of our own titles as a file's name. All of it counts, also what stands before a slash. */
export function titleAsFileName(title: string) {
  return title.replace(/[\\/:*?"<>|]/g, '_');
}
