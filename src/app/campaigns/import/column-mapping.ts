import type {
  AGProperty,
  AssignmentImport,
  AssignmentImportColumnMapping,
  ImportColumn,
  MappedProperty,
} from '../assignment-import';

/** Mapping of a property while the user is editing it. */
export interface PropertyMapping extends MappedProperty {
  /**
   * Selected columns. An entry is undefined if the user has added a column but hasn't selected it
   * yet.
   */
  columns: readonly (ImportColumn | undefined)[];
  /** Whether the mapping includes the property. Required properties are always included. */
  selected: boolean;
  /** Whether the property's section is expanded. */
  show: boolean;
  required: boolean;
  /** Columns that can still be selected for the property. */
  availableColumns: readonly ImportColumn[];
}

/** Mapping of all properties, in the order in which they are displayed. */
export interface ColumnMapping extends AssignmentImportColumnMapping {
  mappedProperties: PropertyMapping[];
}

/** An uploaded import, and the properties that its columns can be mapped to. */
export interface UploadedImport {
  assignmentImport: AssignmentImport;
  agProperties: AGProperty[];
}

/**
 * Returns the columns sorted by number. Columns without a name are omitted, because a definition
 * can't refer to them.
 */
export function columnsInOrder({ columns }: AssignmentImport) {
  return (columns ?? [])
    .filter((column) => column.columnName)
    .sort((one, other) => one.columnNumber - other.columnNumber);
}

export function requiredFirst(properties: readonly AGProperty[]) {
  return properties.toSorted((one, other) => Number(other.required) - Number(one.required));
}

/** Maps a property to the columns whose names match one of its possible definitions. */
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

/** Returns the user's mapping of each property, or the automatic mapping if there is none. */
export function currentMapping(
  { assignmentImport, agProperties }: UploadedImport,
  chosen?: ColumnMapping,
): ColumnMapping {
  const columns = columnsInOrder(assignmentImport);
  // A restored draft contains copies of the columns. Replace them with the original objects,
  // because columns are compared by reference.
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

/**
 * Returns the mapping for a new import that replaces a previous one. The user's manual changes are
 * transferred.
 */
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
 * Transfers the user's mapping of a property to the columns of a new import. If a column is missing
 * there, the user must select another one. Returns undefined if the user hadn't changed the
 * automatic mapping.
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

/**
 * Finds the column with the same name in another import. If there are several, the one at the same
 * position among them is returned.
 */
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

/** Sorts the columns by character code, so that uppercase letters come first. */
function sortColumns(columns: readonly ImportColumn[]) {
  return columns.toSorted(({ columnName: one }, { columnName: other }) =>
    one < other ? -1 : Number(one > other),
  );
}

const placeholderOf = (column?: ImportColumn) => (column ? `{${column.columnName}}` : '');

/** Adds a property to the mapping, without any columns, or removes it. */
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

/**
 * Selects the column at a position. If no column was selected there, the new one is appended to the
 * definition. Otherwise, the definition is rebuilt from all selected columns.
 */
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

/**
 * Removes a column name from a definition, regardless of its case. Some letters become longer in
 * lowercase, so positions in a lowercase copy of the definition would be wrong.
 */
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

/**
 * Returns the available columns, including those that were just removed. A removed column isn't
 * available if the definition contains it a second time.
 */
function withFreedColumns(
  columns: readonly (ImportColumn | undefined)[],
  { columns: used, availableColumns }: PropertyMapping,
) {
  const freedColumns = columns
    .filter((column) => !!column)
    .filter((column) => !used.includes(column));
  return sortColumns([...new Set([...availableColumns, ...freedColumns])]);
}

/** Returns the request body, or undefined if a column hasn't been selected yet. */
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
