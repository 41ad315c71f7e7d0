/** Adds the section to the open sections, or removes it if it was open. */
export function toggledSection(open: readonly string[], id: string) {
  return open.includes(id) ? open.filter((each) => each !== id) : [...open, id];
}

/** Scrolls to a section. The delay lets the browser first render a section that was just opened. */
export function scrollToSection(page: HTMLElement, id: string, delay: number) {
  setTimeout(() => page.querySelector(`#${CSS.escape(id)}`)?.scrollIntoView(), delay);
}

/** Compares names by character code, so that uppercase letters come first. */
export function compareNames(one: string, other: string) {
  return Number(one > other) - Number(one < other);
}
