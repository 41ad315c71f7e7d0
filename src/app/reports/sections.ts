/** The open sections, after the head of one was tapped. */
export function toggledSection(open: readonly string[], id: string) {
  return open.includes(id) ? open.filter((each) => each !== id) : [...open, id];
}

/** Brings a section to the top, once what was opened for it has been drawn. */
export function scrollToSection(page: HTMLElement, id: string, delay: number) {
  setTimeout(() => page.querySelector(`#${CSS.escape(id)}`)?.scrollIntoView(), delay);
}

/** By code unit, so capitals come first. */
export function compareNames(one: string, other: string) {
  return Number(one > other) - Number(one < other);
}
