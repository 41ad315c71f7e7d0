/**
 * Runs an action when the browser is idle, but after five seconds at the latest. Use it for work
 * that the first page doesn't need. Safari can't report idle time, so the action runs there after
 * `pause` ms.
 */
export function whenIdle(action: () => void, pause = 2000) {
  if ('requestIdleCallback' in window) requestIdleCallback(action, { timeout: 5000 });
  else setTimeout(action, pause);
}
