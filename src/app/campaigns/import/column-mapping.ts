import type {
  AGProperty,
  AssignmentImport,
  AssignmentImportColumnMapping,
  ImportColumn,
  MappedProperty,
} from '../assignment-import';

/** A property and the columns that are mapped to it, with the state of its form fields. */
export interface PropertyMapping extends MappedProperty {
  /**
   * Selected columns. If the user has added a column field but hasn't selected a column in it, the
   * entry is undefined.
   */
  columns: readonly (ImportColumn | undefined)[];
  /** Whether the property is part of the mapping. Always true for required properties. */
  selected: boolean;
  /** Whether the property's section is expanded. */
  show: boolean;
  required: boolean;
  /** Columns that the user can still select for the property. */
  availableColumns: readonly ImportColumn[];
}

/** The mapped columns of all properties, in the order in which the properties are displayed. */
export interface ColumnMapping extends AssignmentImportColumnMapping {
  mappedProperties: PropertyMapping[];
}

/** An uploaded import, and the properties that its columns can be mapped to. */
export interface UploadedImport {
  assignmentImport: AssignmentImport;
  agProperties: AGProperty[];
}

/**
 * Returns the columns in the order of the file. Columns without a name are omitted, because a
 * definition refers to columns by name.
 */
export function columnsInOrder({ columns }: AssignmentImport) {
  return (columns ?? [])
    .filter((column) => column.columnName)
    .sort((one, other) => one.columnNumber - other.columnNumber);
}

export function requiredFirst(properties: readonly AGProperty[]) {
  return properties.toSorted((one, other) => Number(other.required) - Number(one.required));
}

/**
 * Maps a property to the first of its possible definitions whose columns all exist in the file. A
 * definition is a text such as "{First Name} {Last Name}".
 */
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

/**
 * Returns the columns that the user has mapped to each property. Properties that the user hasn't
 * edited are mapped automatically.
 */
export function currentMapping(
  { assignmentImport, agProperties }: UploadedImport,
  chosen?: ColumnMapping,
): ColumnMapping {
  const columns = columnsInOrder(assignmentImport);
  // After a reload, the user's mapping contains copies of the columns. Replace them with the
  // original objects, because columns are compared by reference.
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
 * Returns the mapping after the user has replaced the uploaded file. Columns that the user mapped
 * manually are mapped again if the new file has them. All others are mapped automatically.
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
 * Transfers the user's own mapping of a property to a new file. If the new file lacks a column, the
 * property has an empty column field, so that the user must select another one. Returns undefined
 * if the user hadn't changed the automatic mapping.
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
  const isColumnMissing =
    found.includes(undefined) ||
    columnNamesIn(previous.definition).some((name) => !findColumn(name, columns));
  if (isColumnMissing)
    return {
      ...previous,
      columns: [undefined],
      definition: '',
      availableColumns: sortColumns(columns),
    };
  return {
    ...previous,
    columns: found,
    availableColumns: previous.selected
      ? sortColumns(columns.filter((each) => !found.includes(each)))
      : [],
  };
}

/**
 * Finds the column with the same name in the new file. If several columns have this name, the first
 * one in the old file matches the first one in the new file, and so on.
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

/**
 * Adds a property to the mapping, but without columns. If the mapping already contains the
 * property, removes it.
 */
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
 * Selects a column in the column field with the index `slot`. If the field was empty, the column is
 * appended to the property's definition, a text such as "{First Name} {Last Name}". Otherwise, the
 * definition is rebuilt from all selected columns.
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
 * Removes a column name from a definition, ignoring case, because the server may write the name
 * differently. Don't search in a lowercase copy of the definition: some letters, such as "İ",
 * become two characters in lowercase, which shifts the positions.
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
 * Returns the columns that can be selected after some were removed. If the user selected a column
 * twice and removed it once, it isn't available yet.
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

/**
 * Returns an error message if a column field is empty, or if no column is mapped at all. Users can
 * also type the name of a column into a definition.
 */
export function missingColumnError({ mappedProperties }: ColumnMapping) {
  const selected = mappedProperties.filter((entry) => entry.selected);
  if (selected.some(({ columns }) => columns.includes(undefined)))
    return 'Please map all selected columns before continuing with the import mapping creation.';
  const hasColumn = selected.some(
    ({ columns, definition }) => columns.length || columnNamesIn(definition).length,
  );
  return hasColumn ? undefined : 'Please map at least one column.';
}

/** Returns the request body. Every column field must have a column. */
export function toMappingRequest({
  assignmentImportId,
  mappedProperties,
}: ColumnMapping): AssignmentImportColumnMapping {
  return {
    assignmentImportId,
    mappedProperties: mappedProperties
      .filter((entry) => entry.selected)
      .map(({ agPropertyId, definition, columns }) => ({
        agPropertyId,
        definition,
        assignmentImportColumnsId: [...new Set(columns.map((column) => column!.id))],
      })),
  };
}
