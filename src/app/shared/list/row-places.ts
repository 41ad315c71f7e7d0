/** Rows within this distance from the screen, in pixels, are also rendered. */
const MARGIN = 400;

/** Returns the top position of each row, followed by the total height of the list. */
export function topsOf(heights: readonly number[]) {
  const tops = [0];
  heights.forEach((height, index) => tops.push(tops[index] + height));
  return tops;
}

/**
 * Returns the index of the row at a distance from the top of the list. For a distance outside the
 * list, returns the first or last row.
 */
export function indexAt(tops: readonly number[], distance: number) {
  let [first, last] = [0, tops.length - 2];
  while (first < last) {
    const middle = Math.ceil((first + last) / 2);
    if (tops[middle] <= distance) first = middle;
    else last = middle - 1;
  }
  return first;
}

/**
 * Returns the indexes of the rows in and near the visible area. `edge` is the distance from the top
 * of the list to the top of the visible area. The rows below this edge come first, followed by
 * those above it, from bottom to top.
 */
export function indexesNear(tops: readonly number[], edge: number, screenHeight: number) {
  const start = indexAt(tops, edge);
  const down = indexAt(tops, edge + screenHeight + MARGIN) - start + 1;
  const up = start - indexAt(tops, edge - MARGIN);
  return [
    ...Array.from({ length: down }, (_, at) => start + at),
    ...Array.from({ length: up }, (_, at) => start - 1 - at),
  ];
}
