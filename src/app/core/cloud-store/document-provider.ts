import type { Observable } from 'rxjs';
import type { DocumentQuery, Fields } from './document-query';

/** Interface of a document store. The segments of paths are separated by slashes. */
export interface DocumentProvider {
  collection(path: string, query: DocumentQuery): Observable<Fields[]>;
  document(path: string): Observable<Fields | undefined>;
  add(collection: string, fields: Fields): Promise<unknown>;
  replace(path: string, fields: Fields): Promise<unknown>;
  update(path: string, fields: Fields): Promise<unknown>;
  delete(path: string): Promise<unknown>;
}
