/** A break in long work, in which a slow phone answers the person. */
export function yieldBriefly() {
  return new Promise<void>((resolve) => setTimeout(resolve));
}
