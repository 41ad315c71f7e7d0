import { loadOnce } from './load-once';

/** In case no page ever comes, as in a test of a single part. */
const LONGEST_WAIT = 3000;

/** Resolves when the first page can be seen. What it may do without until then comes after it. */
export const firstPageRendered = loadOnce(
  () =>
    new Promise<void>((resolve) => {
      // Two frames on, the first of them is on the screen.
      const drawn = () =>
        requestAnimationFrame(() => requestAnimationFrame(() => setTimeout(resolve)));
      document.addEventListener('ionViewDidEnter', drawn, { capture: true, once: true });
      setTimeout(resolve, LONGEST_WAIT);
    }),
);
