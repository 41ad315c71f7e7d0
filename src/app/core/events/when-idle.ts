/** Puts off what the first page doesn't need, but not for long. Safari can't tell when it is idle: it waits `yieldBriefly`. */
export function whenIdle(action: () => void, pause = 2000) {
  if ('requestIdleCallback' in window) requestIdleCallback(action, { timeout: 5000 });
  else setTimeout(action, pause);
}
