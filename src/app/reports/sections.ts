/** Returns the IDs of the open sections after the user has opened or closed one. */
export function toggledSection(open: readonly string[], id: string) {
  return open.includes(id) ? open.filter((each) => each !== id) : [...open, id];
}

/**
 * Scrolls to a section after a delay in ms. If the section was just opened, the browser must render
 * it first.
 */
export function scrollToSection(page: HTMLElement, id: string, delay: number) {
  setTimeout(() => page.querySelector(`#${CSS.escape(id)}`)?.scrollIntoView(), delay);
}

/** Compares names by character code, so that uppercase letters come first. */
export function compareNames(one: string, other: string) {
  return Number(one > other) - Number(one < other);
}
