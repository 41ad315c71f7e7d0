const LONGEST_STRETCH = 25;

/** For long work on the page's thread: await what this gives again and again, and the page keeps answering. */
export function createYieldTimer() {
  // The first time is a pause as well, since much may have happened before.
  let start = -Infinity;
  return async () => {
    if (performance.now() - start < LONGEST_STRETCH) return;
    await yieldToBrowser();
    start = performance.now();
  };
}

/** Like `map`, for lists of thousands. */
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

/** Lets taps and drawing go first. Unlike a timer, this isn't slowed down while the page is in the background. */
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
