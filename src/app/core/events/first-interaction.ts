import { loadOnce } from './load-once';

const MAX_WAIT = 6000;
const interactionEvents = ['pointermove', 'pointerdown', 'keydown', 'wheel'] as const;

/**
 * Resolves when the user starts to use the page, or six seconds after the application has started.
 * Await this promise before you fetch code that isn't needed yet, because fetching slows down the
 * page on a slow phone.
 */
export const firstInteraction = loadOnce(
  () =>
    new Promise<void>((resolve) => {
      const resolveOnce = () => {
        for (const sign of interactionEvents) removeEventListener(sign, resolveOnce, true);
        resolve();
      };
      for (const sign of interactionEvents) addEventListener(sign, resolveOnce, true);
      setTimeout(resolveOnce, MAX_WAIT - performance.now());
    }),
);
