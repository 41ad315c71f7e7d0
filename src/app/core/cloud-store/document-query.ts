/** What a document holds. Times are dates. */
export type Fields = Record<string, unknown>;

export interface DocumentQuery {
  where?: (readonly [field: string, sign: '==' | '>' | '>=', value: unknown])[];
  /** The field by whose time the documents are ordered. */
  newestFirst?: string;
}
