/** A test for the items of one list, in their order: whether one with the same key came before. */
export function createDuplicateCheck<Item>(keyOf: (item: Item) => string) {
  const known = new Set<string>();
  return (item: Item) => known.size === known.add(keyOf(item)).size;
}
