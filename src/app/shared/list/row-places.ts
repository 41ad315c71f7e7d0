/** How far beyond the screen a row still counts as near, in pixels. */
const MARGIN = 400;

/** Where each row begins, and as the last entry where the list ends. */
export function topsOf(heights: readonly number[]) {
  const tops = [0];
  heights.forEach((height, index) => tops.push(tops[index] + height));
  return tops;
}

/** The row at this distance from the list's top; beyond its ends, the first or the last. */
export function indexAt(tops: readonly number[], distance: number) {
  let [first, last] = [0, tops.length - 2];
  while (first < last) {
    const middle = Math.ceil((first + last) / 2);
    if (tops[middle] <= distance) first = middle;
    else last = middle - 1;
  }
  return first;
}

/** The rows near a screen that begins `edge` below the list's top: from that edge down, then from it up. */
export function indexesNear(tops: readonly number[], edge: number, screenHeight: number) {
  const start = indexAt(tops, edge);
  const down = indexAt(tops, edge + screenHeight + MARGIN) - start + 1;
  const up = start - indexAt(tops, edge - MARGIN);
  return [
    ...Array.from({ length: down }, (_, at) => start + at),
    ...Array.from({ length: up }, (_, at) => start - 1 - at),
  ];
}
