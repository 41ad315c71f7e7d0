import { loadOnce } from './load-once';

const QUIET_TIME = 6000;
const signs = ['pointermove', 'pointerdown', 'keydown', 'wheel'] as const;

/**
 * Resolves when the person begins to use the page, or has had some seconds to look at it. Whatever is fetched
 * sooner takes the network and the processor of a slow phone away from the page itself.
 */
export const firstInteraction = loadOnce(
  () =>
    new Promise<void>((resolve) => {
      const begin = () => {
        for (const sign of signs) removeEventListener(sign, begin, true);
        resolve();
      };
      for (const sign of signs) addEventListener(sign, begin, true);
      setTimeout(begin, QUIET_TIME - performance.now());
    }),
);
