import { Service } from '@angular/core';
import { defer, of, switchMap, type Observable } from 'rxjs';
import { loadOnce } from '../events/load-once';
import { cloud } from '../providers';
import type { DocumentProvider } from './document-provider';
import type { DocumentQuery, Fields } from './document-query';

/** Used if the company has no cloud project. Contains no documents, and ignores changes. */
const emptyStore: DocumentProvider = {
  collection: () => of([]),
  document: () => of(undefined),
  add: () => Promise.resolve(),
  replace: () => Promise.resolve(),
  update: () => Promise.resolve(),
  delete: () => Promise.resolve(),
};

/**
 * Reads and changes documents in the company's cloud project. All users see each change at once.
 * While the project is unavailable, reading fails. `pageResource` with `isLive` then tries again
 * until it succeeds.
 */
@Service()
export class CloudDocumentStore implements DocumentProvider {
  private readonly provider = loadOnce(cloud?.documents ?? (() => Promise.resolve(emptyStore)));

  /**
   * Emits all documents of a collection, and again after every change. The `id` of a document is
   * its name.
   */
  collection<Document = Fields>(path: string, query: DocumentQuery = {}) {
    return defer(this.provider).pipe(
      switchMap((provider) => provider.collection(path, query)),
    ) as Observable<(Document & { id: string })[]>;
  }

  /** Emits the document and its changes. Emits undefined while the document doesn't exist. */
  document<Document = Fields>(path: string) {
    return defer(this.provider).pipe(
      switchMap((provider) => provider.document(path)),
    ) as Observable<Document | undefined>;
  }

  async add(collection: string, fields: Fields) {
    await (await this.provider()).add(collection, fields);
  }

  /** Creates the document, or replaces all its fields. */
  async replace(path: string, fields: Fields) {
    await (await this.provider()).replace(path, fields);
  }

  /** Changes the given fields of a document, and keeps the others. */
  async update(path: string, fields: Fields) {
    await (await this.provider()).update(path, fields);
  }

  async delete(path: string) {
    await (await this.provider()).delete(path);
  }
}
