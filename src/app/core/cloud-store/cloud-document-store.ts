import { Service } from '@angular/core';
import { defer, of, switchMap, type Observable } from 'rxjs';
import { loadOnce } from '../events/load-once';
import { cloud } from '../providers';
import type { DocumentProvider } from './document-provider';
import type { DocumentQuery, Fields } from './document-query';

/** Takes the place of the store if the company has no cloud project: there are no documents, and none are written. */
const emptyStore: DocumentProvider = {
  collection: () => of([]),
  document: () => of(undefined),
  add: () => Promise.resolve(),
  replace: () => Promise.resolve(),
  update: () => Promise.resolve(),
  delete: () => Promise.resolve(),
};

/**
 * Documents that everybody sees change at once. Reading fails while the store is out of reach: `pageResource` with
 * `isLive` goes on trying. The provider is loaded when something is first asked for.
 */
@Service()
export class CloudDocumentStore implements DocumentProvider {
  private readonly provider = loadOnce(cloud?.documents ?? (() => Promise.resolve(emptyStore)));

  /** The whole list, and again after every change. Each document has its name as `id`. */
  collection<Document = Fields>(path: string, query: DocumentQuery = {}) {
    return defer(this.provider).pipe(
      switchMap((provider) => provider.collection(path, query)),
    ) as Observable<(Document & { id: string })[]>;
  }

  /** Undefined while there is none. */
  document<Document = Fields>(path: string) {
    return defer(this.provider).pipe(
      switchMap((provider) => provider.document(path)),
    ) as Observable<Document | undefined>;
  }

  async add(collection: string, fields: Fields) {
    await (await this.provider()).add(collection, fields);
  }

  /** Writes the whole document, whether there was one or not. */
  async replace(path: string, fields: Fields) {
    await (await this.provider()).replace(path, fields);
  }

  /** Writes the given fields and leaves the others. */
  async update(path: string, fields: Fields) {
    await (await this.provider()).update(path, fields);
  }

  async delete(path: string) {
    await (await this.provider()).delete(path);
  }
}
