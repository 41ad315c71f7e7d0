import type { AssignmentImport } from './assignment-import';

/** Names for the items of one list, by which people tell them apart: those that are alike have their numbers beside them. */
export function createUniqueNames<Item>(
  items: readonly Item[],
  nameOf: (item: Item) => string,
  numberOf: (item: Item) => number,
) {
  const counts = new Map<string, number>();
  for (const name of items.map(nameOf)) counts.set(name, (counts.get(name) ?? 0) + 1);
  return (item: Item) => {
    const name = nameOf(item);
    return (counts.get(name) ?? 0) > 1 ? `${name} (${numberOf(item)})` : name;
  };
}

export function uniqueImportNames(imports: readonly AssignmentImport[]) {
  const nameOf = ({ id, symbolicName }: AssignmentImport) => symbolicName || `Import ${id}`;
  return createUniqueNames(imports, nameOf, ({ id }) => id);
}
