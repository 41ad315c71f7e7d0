/** Puts off what the first page doesn't need, but not for long. */
export function whenIdle(action: () => void) {
  if ('requestIdleCallback' in window) requestIdleCallback(action, { timeout: 5000 });
  else setTimeout(action, 2000);
}
