/** On a touch screen, the keyboard that comes with a field would cover what there is to read first. */
export function hasKeyboard() {
  return matchMedia('(pointer: fine)').matches;
}

/** At Enter in a search: it would cover what is found. */
export function hideKeyboard() {
  if (!hasKeyboard()) (document.activeElement as HTMLElement | null)?.blur();
}
