import type { Observable } from 'rxjs';
import type { DocumentQuery, Fields } from './document-query';

/** What a provider of documents does. Paths have a slash between their segments. */
export interface DocumentProvider {
  collection(path: string, query: DocumentQuery): Observable<Fields[]>;
  document(path: string): Observable<Fields | undefined>;
  add(collection: string, fields: Fields): Promise<unknown>;
  replace(path: string, fields: Fields): Promise<unknown>;
  update(path: string, fields: Fields): Promise<unknown>;
  delete(path: string): Promise<unknown>;
}
