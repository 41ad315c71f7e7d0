/**
 * Creates a queue that runs one step at a time. A step starts when the previous one has finished or
 * failed.
 */
export function createQueue() {
  let last: Promise<unknown> = Promise.resolve();
  return <Result>(step: () => Promise<Result>) => {
    const done = last.then(step);
    last = done.catch(() => undefined);
    return done;
  };
}
