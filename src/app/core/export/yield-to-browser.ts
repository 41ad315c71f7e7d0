const MAX_BLOCKING_TIME = 25;

/**
 * Returns a function that keeps the page responsive during long tasks on the main thread. Call and
 * await it regularly during the task.
 */
export function createYieldTimer() {
  // The first call always pauses, because the main thread may already have been busy for a while.
  let start = -Infinity;
  return async () => {
    if (performance.now() - start < MAX_BLOCKING_TIME) return;
    await yieldToBrowser();
    start = performance.now();
  };
}

/** Works like `map`, but keeps the page responsive while it converts thousands of items. */
export async function mapInSteps<Item, Result>(
  items: readonly Item[],
  map: (item: Item, at: number) => Result,
) {
  const yieldIfDue = createYieldTimer();
  const results: Result[] = [];
  for (const [at, item] of items.entries()) {
    await yieldIfDue();
    results.push(map(item, at));
  }
  return results;
}

/**
 * Lets the browser process taps and redraw the page. Unlike a timer, this isn't delayed while the
 * page is in the background.
 */
export function yieldToBrowser() {
  return new Promise<void>((resolve) => {
    const { port1, port2 } = new MessageChannel();
    port1.onmessage = () => {
      port1.close();
      resolve();
    };
    port2.postMessage(undefined);
  });
}
