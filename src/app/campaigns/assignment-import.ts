/** A file of who has what, for a campaign to audit. */
export interface AssignmentImport {
  id: number;
  symbolicName: string;
  description?: string | null;
  /** In no fixed order. */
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
  /** Base64 without a prefix. */
  data: string;
  encoding: string;
  importType: ImportType;
}

/** A file that was chosen, and what is sent of it. */
export interface ChosenFile {
  file: File;
  fields: Omit<NewAssignmentImport, 'symbolicName'>;
  /** The names of its columns, once the server has told them. */
  columns: readonly string[];
}

/** What is sent to make an import. */
export interface NewAssignmentImport extends ImportFile {
  description: string;
  symbolicName: string;
  /** Without its extension. */
  originalFileName: string;
}

/** What the server wants to know of an assignment. */
export interface AGProperty {
  id: number;
  name: string;
  required: boolean;
  /** Such as "{First Name} {Last Name}", with the columns between braces. */
  possibleDefinitions: string[];
}

/** Which columns make which property. */
export interface AssignmentImportColumnMapping {
  assignmentImportId: number;
  mappedProperties: MappedProperty[];
}

export interface MappedProperty {
  agPropertyId: number;
  definition: string;
  /** Each once. */
  assignmentImportColumnsId: number[];
}
