import type {
  AGProperty,
  AssignmentImport,
  AssignmentImportColumnMapping,
  ImportColumn,
  MappedProperty,
} from '../assignment-import';

/** A property while its columns are being chosen. */
export interface PropertyMapping extends MappedProperty {
  /** Undefined where a column has yet to be chosen. */
  columns: readonly (ImportColumn | undefined)[];
  /** Whether the property is part of the mapping. Required ones always are. */
  selected: boolean;
  /** Whether its box is unfolded. */
  show: boolean;
  required: boolean;
  /** What can still be chosen for it. */
  availableColumns: readonly ImportColumn[];
}

/** One entry for each property, in their order. */
export interface ColumnMapping extends AssignmentImportColumnMapping {
  mappedProperties: PropertyMapping[];
}

/** An import at the server, and what its columns can be mapped to. */
export interface UploadedImport {
  assignmentImport: AssignmentImport;
  agProperties: AGProperty[];
}

/** Those that a definition can name: a heading may have an empty cell. */
export function columnsInOrder({ columns }: AssignmentImport) {
  return (columns ?? [])
    .filter((column) => column.columnName)
    .sort((one, other) => one.columnNumber - other.columnNumber);
}

export function requiredFirst(properties: readonly AGProperty[]) {
  return properties.toSorted((one, other) => Number(other.required) - Number(one.required));
}

/** Maps what the names of the columns tell by themselves. */
export function automaticMapping(
  { id, required, possibleDefinitions }: AGProperty,
  columns: readonly ImportColumn[],
): PropertyMapping {
  const entry = { agPropertyId: id, assignmentImportColumnsId: [], required: !!required };
  for (const definition of possibleDefinitions ?? []) {
    const matchedColumns = columnNamesIn(definition).map((name) => findColumn(name, columns));
    if (matchedColumns.includes(undefined)) continue;
    const availableColumns = columns.filter((column) => !matchedColumns.includes(column));
    return {
      ...entry,
      definition,
      columns: matchedColumns,
      selected: true,
      show: true,
      availableColumns,
    };
  }
  return {
    ...entry,
    definition: '',
    columns: [],
    selected: entry.required,
    show: entry.required,
    availableColumns: sortColumns(columns),
  };
}

/** What was chosen for an import, in the order of the properties; for the rest, what is proposed. */
export function currentMapping(
  { assignmentImport, agProperties }: UploadedImport,
  chosen?: ColumnMapping,
): ColumnMapping {
  const columns = columnsInOrder(assignmentImport);
  // What was kept in the meantime may have copies of them.
  const currentColumn = (column?: ImportColumn) => columns.find(({ id }) => id === column?.id);
  const mappedProperties = agProperties.map((property) => {
    const entry = chosen?.mappedProperties.find(({ agPropertyId }) => agPropertyId === property.id);
    return entry
      ? {
          ...entry,
          columns: entry.columns.map(currentColumn),
          availableColumns: entry.availableColumns.map((column) => currentColumn(column)!),
        }
      : automaticMapping(property, columns);
  });
  return { assignmentImportId: assignmentImport.id, mappedProperties };
}

/** The mapping of a new import that takes the place of a former one: what was chosen by hand for that stays. */
export function transferMapping(
  uploaded: UploadedImport,
  previous: UploadedImport,
  mapping: ColumnMapping,
): ColumnMapping {
  const columns = columnsInOrder(uploaded.assignmentImport);
  const previousColumns = columnsInOrder(previous.assignmentImport);
  const mappedProperties = uploaded.agProperties.map((property) => {
    const entry = mapping.mappedProperties.find(({ agPropertyId }) => agPropertyId === property.id);
    const manualMapping =
      entry &&
      transferProperty(
        entry,
        automaticMapping(property, previousColumns),
        previousColumns,
        columns,
      );
    return manualMapping ?? automaticMapping(property, columns);
  });
  return { assignmentImportId: uploaded.assignmentImport.id, mappedProperties };
}

/**
 * What was chosen by hand for another import of the same data, with the columns of this one. Undefined where the
 * former was only proposed. A column that this import lacks leaves its place open, to be chosen.
 */
export function transferProperty(
  previous: PropertyMapping,
  proposal: PropertyMapping,
  previousColumns: readonly ImportColumn[],
  columns: readonly ImportColumn[],
): PropertyMapping | undefined {
  const isUnchangedProposal =
    previous.selected === proposal.selected &&
    previous.definition === proposal.definition &&
    previous.columns.length === proposal.columns.length &&
    previous.columns.every((column, slot) => column === proposal.columns[slot]);
  if (isUnchangedProposal) return undefined;
  const found = previous.columns.map(
    (column) => column && matchingColumn(columns, column, previousColumns),
  );
  const missingColumns = previous.columns.filter((column, slot) => column && !found[slot]);
  return {
    ...previous,
    columns: found,
    definition: missingColumns.reduce(
      (text, column) => withoutName(text, placeholderOf(column)),
      previous.definition,
    ),
    availableColumns: previous.selected
      ? sortColumns(columns.filter((each) => !found.includes(each)))
      : [],
  };
}

/** Of several columns with one name, the one at the same place among them. */
function matchingColumn(
  columns: readonly ImportColumn[],
  column: ImportColumn,
  previousColumns: readonly ImportColumn[],
) {
  const columnsWithSameName = (all: readonly ImportColumn[]) =>
    all.filter(({ columnName }) => columnName.toLowerCase() === column.columnName.toLowerCase());
  return columnsWithSameName(columns)[columnsWithSameName(previousColumns).indexOf(column)] as
    ImportColumn | undefined;
}

function columnNamesIn(definition: string) {
  return definition.match(/[^{}]+(?=\})/g) ?? [];
}

function findColumn(name: string, columns: readonly ImportColumn[]) {
  return columns.find(({ columnName }) => columnName.toLowerCase() === name.toLowerCase());
}

/** By the codes of the letters, so that capitals come first. */
function sortColumns(columns: readonly ImportColumn[]) {
  return columns.toSorted(({ columnName: one }, { columnName: other }) =>
    one < other ? -1 : Number(one > other),
  );
}

const placeholderOf = (column?: ImportColumn) => (column ? `{${column.columnName}}` : '');

/** Takes a property into the mapping, with nothing chosen yet, or out of it. */
export function toggledProperty(
  entry: PropertyMapping,
  columns: readonly ImportColumn[],
): PropertyMapping {
  if (entry.required) return entry;
  const selected = !entry.selected;
  return {
    ...entry,
    definition: '',
    columns: [],
    selected,
    show: selected,
    availableColumns: selected ? columns : [],
  };
}

export function withEmptySlot(entry: PropertyMapping): PropertyMapping {
  return { ...entry, columns: [...entry.columns, undefined] };
}

/** An empty slot adds its column to the definition. Another column in a filled one writes it anew. */
export function withColumn(
  entry: PropertyMapping,
  slot: number,
  column: ImportColumn,
  allColumns: readonly ImportColumn[],
): PropertyMapping {
  const columns = entry.columns.with(slot, column);
  if (!entry.columns[slot]) {
    const definition = entry.definition + placeholderOf(column);
    const availableColumns = entry.availableColumns.filter((each) => each !== column);
    return { ...entry, columns, definition, availableColumns };
  }
  const definition = columns.map(placeholderOf).join('');
  const availableColumns = sortColumns(allColumns.filter((each) => !columns.includes(each)));
  return { ...entry, columns, definition, availableColumns };
}

export function withoutSlot(entry: PropertyMapping, slot: number): PropertyMapping {
  const column = entry.columns[slot];
  const columns = entry.columns.toSpliced(slot, 1);
  if (!column) return { ...entry, columns };
  return {
    ...entry,
    columns,
    definition: withoutName(entry.definition, placeholderOf(column)),
    availableColumns: withFreedColumns([column], { ...entry, columns }),
  };
}

/** The definition may be the server's, with other capitals than the file. Some capitals are longer when small. */
function withoutName(definition: string, name: string) {
  for (let at = 0; at < definition.length; at++) {
    const end = at + name.length;
    if (definition.slice(at, end).toLowerCase() === name.toLowerCase())
      return definition.slice(0, at) + definition.slice(end);
  }
  return definition;
}

export function withoutColumns(entry: PropertyMapping): PropertyMapping {
  const availableColumns = withFreedColumns(entry.columns, { ...entry, columns: [] });
  return { ...entry, columns: [], definition: '', availableColumns };
}

/** A definition may name a column twice, so one of them may still be in use. */
function withFreedColumns(
  columns: readonly (ImportColumn | undefined)[],
  { columns: used, availableColumns }: PropertyMapping,
) {
  const freedColumns = columns
    .filter((column) => !!column)
    .filter((column) => !used.includes(column));
  return sortColumns([...new Set([...availableColumns, ...freedColumns])]);
}

/** What is sent. Undefined while a column has yet to be chosen. */
export function toMappingRequest({
  assignmentImportId,
  mappedProperties,
}: ColumnMapping): AssignmentImportColumnMapping | undefined {
  const selected = mappedProperties.filter((entry) => entry.selected);
  if (selected.some(({ columns }) => columns.includes(undefined))) return undefined;
  return {
    assignmentImportId,
    mappedProperties: selected.map(({ agPropertyId, definition, columns }) => ({
      agPropertyId,
      definition,
      assignmentImportColumnsId: [...new Set(columns.map((column) => column!.id))],
    })),
  };
}
