/** An uploaded file that lists which users have which access, for a campaign to audit. */
export interface AssignmentImport {
  id: number;
  symbolicName: string;
  description?: string | null;
  /** Columns of the file, in no particular order. */
  columns: ImportColumn[];
}

export interface ImportColumn {
  id: number;
  columnName: string;
  columnNumber: number;
}

export const ImportType = { CSV: 0, WORKBOOK: 1 } as const;
export type ImportType = (typeof ImportType)[keyof typeof ImportType];

export interface ImportFile {
  /** File content as Base64, without the prefix of a data URL. */
  data: string;
  encoding: string;
  importType: ImportType;
}

/** A file that the user has selected, and the request fields for uploading it. */
export interface ChosenFile {
  file: File;
  fields: Omit<NewAssignmentImport, 'symbolicName'>;
  /** Names of the file's columns. Empty until the server has read the file. */
  columns: readonly string[];
}

/** Request body for creating an import. */
export interface NewAssignmentImport extends ImportFile {
  description: string;
  symbolicName: string;
  /** File name without the extension. */
  originalFileName: string;
}

/**
 * A property of an assignment, such as the user's name. Columns of the file can be mapped to it.
 */
export interface AGProperty {
  id: number;
  name: string;
  required: boolean;
  /**
   * Combinations of columns that are mapped to the property automatically, such as "{First Name}
   * {Last Name}".
   */
  possibleDefinitions: string[];
}

/** Request body for saving which columns of an import are mapped to which properties. */
export interface AssignmentImportColumnMapping {
  assignmentImportId: number;
  mappedProperties: MappedProperty[];
}

export interface MappedProperty {
  agPropertyId: number;
  definition: string;
  /** IDs of the columns in the definition, without duplicates. */
  assignmentImportColumnsId: number[];
}
