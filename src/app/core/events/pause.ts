/** A break in long work, in which a slow phone answers the person. */
export function pause() {
  return new Promise<void>((resolve) => setTimeout(resolve));
}
