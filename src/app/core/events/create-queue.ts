/** Makes a queue: each step begins when the one before has ended, whether that went well or not. */
export function createQueue() {
  let last: Promise<unknown> = Promise.resolve();
  return <Result>(step: () => Promise<Result>) => {
    const done = last.then(step);
    last = done.catch(() => undefined);
    return done;
  };
}
