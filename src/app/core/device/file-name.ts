/**
 * Removes folders and control characters from a file name that comes from outside the application.
 */
export function safeFileName(name: string) {
  const last = name.split(/[\\/]/).at(-1) ?? '';
  const plain = last.replace(/\p{Cc}/gu, '').trim();
  if (/^\.*$/.test(plain)) return 'report';
  return plain.startsWith('.') ? `report${plain}` : plain;
}

/**
 * Converts a title from this application to a file name. Slashes are replaced, so that the text
 * before them is kept.
 */
export function titleAsFileName(title: string) {
  return title.replace(/[\\/:*?"<>|]/g, '_');
}
