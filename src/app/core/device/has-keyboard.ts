/**
 * Returns whether the device has a mouse, and so probably a physical keyboard. On touch screens, a
 * focused field opens an on-screen keyboard, which hides part of the page.
 */
export function hasKeyboard() {
  return matchMedia('(pointer: fine)').matches;
}

/**
 * Hides the on-screen keyboard. Call this when the user starts a search, because the keyboard would
 * hide the results.
 */
export function hideKeyboard() {
  if (!hasKeyboard()) (document.activeElement as HTMLElement | null)?.blur();
}
