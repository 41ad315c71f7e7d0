import { EventEmitter } from 'node:events';
import type { DocumentQuery, Fields } from '../../src/app/core/cloud-store/document-query.ts';
import { sampleDocuments } from '../data/documents.ts';
import { state } from '../state.ts';

/** Documents by path. A collection can exist below a document that doesn't exist itself. */
const documents = state(() => new Map<string, Fields>(sampleDocuments()));

export const documentEvents = new EventEmitter<{ change: [] }>();

export function documentAt(path: string) {
  return documents().get(path);
}

/** Creates or replaces a document. */
export function putDocument(path: string, fields: Fields) {
  documents().set(path, fields);
  documentEvents.emit('change');
}

export function addDocument(collection: string, fields: Fields) {
  const id = crypto.randomUUID();
  putDocument(`${collection}/${id}`, fields);
  return id;
}

export function deleteDocument(path: string) {
  documents().delete(path);
  documentEvents.emit('change');
}

/** Returns the documents of a collection. The last part of a document's path becomes its `id`. */
export function documentsIn(collection: string, { where = [], newestFirst }: DocumentQuery = {}) {
  const start = `${collection}/`;
  const found = Array.from(documents())
    .filter(([path]) => path.startsWith(start) && !path.includes('/', start.length))
    .map(([path, fields]): Fields => ({ ...fields, id: path.slice(start.length) }))
    .filter((fields) => where.every((condition) => isMet(condition, fields)));
  return newestFirst
    ? found.sort((one, other) => timeOf(other[newestFirst]) - timeOf(one[newestFirst]))
    : found;
}

function isMet([field, sign, wanted]: NonNullable<DocumentQuery['where']>[number], fields: Fields) {
  const value = fields[field] as number;
  // As in the real store, a document without the field doesn't match.
  if (value === undefined || typeof value !== typeof wanted) return false;
  if (sign === '==') return value === wanted;
  return sign === '>' ? value > (wanted as number) : value >= (wanted as number);
}

function timeOf(value: unknown) {
  return new Date(value as string).getTime() || 0;
}

export function isCollection(path: string) {
  return path.split('/').length % 2 === 1;
}
