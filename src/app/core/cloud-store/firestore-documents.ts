import { initializeApp } from 'firebase/app';
import {
  addDoc,
  collection,
  deleteDoc,
  doc,
  initializeFirestore,
  memoryEagerGarbageCollector,
  memoryLocalCache,
  onSnapshot,
  orderBy,
  query,
  setDoc,
  Timestamp,
  updateDoc,
  where,
  type DocumentData,
  type DocumentSnapshot,
  type QuerySnapshot,
} from 'firebase/firestore';
import { map, Observable, type Observer } from 'rxjs';
import type { CloudProject } from '../../../settings/settings';
import type { DocumentProvider } from './document-provider';
import type { DocumentQuery, Fields } from './document-query';

export class FirestoreDocuments implements DocumentProvider {
  private readonly store;

  constructor(project: CloudProject) {
    // Use a cache that deletes results when they are no longer in use. With the default cache, the
    // library would first emit earlier results, even if the store is available.
    const localCache = memoryLocalCache({ garbageCollector: memoryEagerGarbageCollector() });
    this.store = initializeFirestore(initializeApp(project), { localCache });
  }

  collection(path: string, { where: conditions = [], newestFirst }: DocumentQuery) {
    const found = query(
      collection(this.store, path),
      ...conditions.map((condition) => where(...condition)),
      ...(newestFirst ? [orderBy(newestFirst, 'desc')] : []),
    );
    return answers<QuerySnapshot>(
      (observer) => onSnapshot(found, observer),
      ({ empty }) => empty,
    ).pipe(map(({ docs }) => docs.map((one) => ({ ...withDates(one.data()), id: one.id }))));
  }

  document(path: string) {
    return answers<DocumentSnapshot>(
      (observer) => onSnapshot(doc(this.store, path), observer),
      (found) => !found.exists(),
    ).pipe(map((found) => (found.exists() ? withDates(found.data()) : undefined)));
  }

  add(path: string, fields: Fields) {
    return addDoc(collection(this.store, path), fields);
  }

  replace(path: string, fields: Fields) {
    return setDoc(doc(this.store, path), fields);
  }

  update(path: string, fields: Fields) {
    return updateDoc(doc(this.store, path), fields);
  }

  delete(path: string) {
    return deleteDoc(doc(this.store, path));
  }
}

/**
 * Emits the results of a query. If the store is unavailable, the library doesn't report an error,
 * but emits the content of its cache.
 *
 * If the first result is an empty cache, throws an error, because callers would assume that there
 * are no documents. Later, an empty cache is correct, because the user may have deleted the
 * documents.
 */
function answers<Snapshot extends QuerySnapshot | DocumentSnapshot>(
  listen: (observer: Omit<Observer<Snapshot>, 'complete'>) => () => void,
  isEmpty: (snapshot: Snapshot) => boolean,
) {
  return new Observable<Snapshot>((observer) =>
    listen({
      next: (snapshot) => observer.next(snapshot),
      error: (error) => observer.error(error),
    }),
  ).pipe(
    map((snapshot, index) => {
      if (index === 0 && snapshot.metadata.fromCache && isEmpty(snapshot)) {
        throw new Error("Couldn't reach the document store.");
      }
      return snapshot;
    }),
  );
}

/**
 * Converts the store's timestamps to `Date` objects. When documents are written, no conversion is
 * needed, because the store accepts `Date` objects.
 */
function withDates(fields: DocumentData): Fields {
  return Object.fromEntries(
    Object.entries(fields).map(([name, value]: [string, unknown]) => [
      name,
      value instanceof Timestamp ? value.toDate() : value,
    ]),
  );
}
