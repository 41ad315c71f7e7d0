/**
 * Runs work that the first page doesn't need once the browser is idle. Safari can't report that, so
 * the work starts there after `pause` ms.
 */
export function whenIdle(action: () => void, pause = 2000) {
  if ('requestIdleCallback' in window) requestIdleCallback(action, { timeout: 5000 });
  else setTimeout(action, pause);
}
