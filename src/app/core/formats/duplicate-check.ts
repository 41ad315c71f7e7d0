/**
 * Returns a function that checks the items of a list, one after the other. It returns true if an
 * earlier item had the same key.
 */
export function createDuplicateCheck<Item>(keyOf: (item: Item) => string) {
  const known = new Set<string>();
  return (item: Item) => known.size === known.add(keyOf(item)).size;
}
