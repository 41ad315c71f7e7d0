/** Copies the text, and returns whether this has worked. Browsers may refuse it. */
export async function copyToClipboard(text: string) {
  if (!text) return false;
  try {
    await navigator.clipboard.writeText(text);
    return true;
  } catch {
    return false;
  }
}
