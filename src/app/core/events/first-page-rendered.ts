import { loadOnce } from './load-once';

/** In ms. Ends the wait if no page is ever displayed, as in a test of a single component. */
const MAX_WAIT = 3000;

/**
 * Resolves when the first page is visible. Await this promise before work that the first page
 * doesn't need.
 */
export const firstPageRendered = loadOnce(
  () =>
    new Promise<void>((resolve) => {
      // The page is on the screen when the second frame begins.
      const resolveAfterPaint = () =>
        requestAnimationFrame(() => requestAnimationFrame(() => setTimeout(resolve)));
      document.addEventListener('ionViewDidEnter', resolveAfterPaint, {
        capture: true,
        once: true,
      });
      setTimeout(resolve, MAX_WAIT);
    }),
);
