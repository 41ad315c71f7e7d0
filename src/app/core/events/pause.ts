/** Interrupts long work briefly, so that a slow phone can respond to the user. */
export function yieldBriefly() {
  return new Promise<void>((resolve) => setTimeout(resolve));
}
