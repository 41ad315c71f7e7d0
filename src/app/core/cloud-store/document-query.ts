/** Fields of a document. Points in time are `Date` objects. */
export type Fields = Record<string, unknown>;

export interface DocumentQuery {
  where?: (readonly [field: string, sign: '==' | '>' | '>=', value: unknown])[];
  /** Name of a date field. Documents are sorted by this field, newest first. */
  newestFirst?: string;
}
