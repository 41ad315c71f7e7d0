import { effect } from '@angular/core';

/** In ms. Whoever presses sooner means what stood there before. */
const UNSEEN = 500;

/**
 * For rows and tiles that open at a press, and move when a list comes by itself. Says whether they came to stand
 * elsewhere just now, so that the press is to do nothing. `order` names them as they stand. Call it while being
 * constructed.
 */
export function createRecentMoveCheck(order: () => string) {
  let movedAt = -Infinity;
  let before = '';
  effect(() => {
    const now = order();
    if (before) movedAt = performance.now();
    before = now;
  });
  return () => performance.now() - movedAt < UNSEEN;
}
