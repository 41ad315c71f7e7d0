import type { AssignmentImport } from './assignment-import';

/**
 * Creates a function that returns a unique name for each item. If several items have the same name,
 * a number such as the ID is appended.
 */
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
