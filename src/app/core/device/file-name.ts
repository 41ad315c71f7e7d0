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
 * Converts a title from this application to a file name. Replaces slashes, because `safeFileName`
 * would remove the text before them.
 */
export function titleAsFileName(title: string) {
  return title.replace(/[\\/:*?"<>|]/g, '_');
}
