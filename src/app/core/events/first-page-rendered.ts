import { loadOnce } from './load-once';

/**
 * Time in ms after which `firstPageRendered` resolves even if no page is displayed, as in a test of
 * a single component.
 */
const MAX_WAIT = 3000;

/**
 * Resolves when the first page is visible. Await this promise before work that the first page
 * doesn't need.
 */
export const firstPageRendered = loadOnce(
  () =>
    new Promise<void>((resolve) => {
      // Wait for two frames. The browser draws the page in the first one.
      const resolveAfterPaint = () =>
        requestAnimationFrame(() => requestAnimationFrame(() => setTimeout(resolve)));
      document.addEventListener('ionViewDidEnter', resolveAfterPaint, {
        capture: true,
        once: true,
      });
      setTimeout(resolve, MAX_WAIT);
    }),
);
