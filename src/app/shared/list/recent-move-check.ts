import { effect } from '@angular/core';

/** In ms. A tap within this time after the rows have moved was probably meant for another row. */
const RECENT_MOVE = 500;

/**
 * Returns a function that reports whether the rows or tiles of a list have just changed their
 * positions. The page then ignores a tap, because the user may have aimed at another row. `order`
 * returns the current order of the rows as text. Call this function in an injection context.
 */
export function createRecentMoveCheck(order: () => string) {
  let movedAt = -Infinity;
  let before = '';
  effect(() => {
    const now = order();
    if (before) movedAt = performance.now();
    before = now;
  });
  return () => performance.now() - movedAt < RECENT_MOVE;
}
