/*
 * Reads and writes documents in Firestore. Reads are observables that emit again after each change
 * until the subscriber leaves or an error ends them, while writes are single promises.
 */
import { initializeApp } from 'firebase/app';
import {
  addDoc,
  collection,
  deleteDoc,
  doc,
  getFirestore,
  onSnapshot,
  orderBy,
  query,
  setDoc,
  Timestamp,
  updateDoc,
  where,
  type DocumentData,
} from 'firebase/firestore';
import { Observable } from 'rxjs';
import type { CloudProject } from '../../../settings/settings';
import type { DocumentProvider } from './cloud-document-store';
import type { DocumentQuery, Fields } from './document-query';

export class FirestoreDocuments implements DocumentProvider {
  private readonly store;

  constructor(project: CloudProject) {
    this.store = getFirestore(initializeApp(project));
  }

  collection(path: string, { where: conditions = [], newestFirst }: DocumentQuery) {
    // Sorting also filters: Firestore leaves out documents that lack the `newestFirst` field.
    const found = query(
      collection(this.store, path),
      ...conditions.map((condition) => where(...condition)),
      ...(newestFirst ? [orderBy(newestFirst, 'desc')] : []),
    );
    // `id` comes last, so it replaces a stored field of the same name. Returning the result of
    // `onSnapshot` lets unsubscribing stop the listener.
    return new Observable<Fields[]>((observer) =>
      onSnapshot(
        found,
        ({ docs }) => observer.next(docs.map((one) => ({ ...withDates(one.data()), id: one.id }))),
        (error) => observer.error(error),
      ),
    );
  }

  /**
   * Emits undefined while the document doesn't exist, but keeps listening, so a later creation
   * arrives too.
   */
  document(path: string) {
    return new Observable<Fields | undefined>((observer) =>
      onSnapshot(
        doc(this.store, path),
        (found) => observer.next(found.exists() ? withDates(found.data()) : undefined),
        (error) => observer.error(error),
      ),
    );
  }

  add(path: string, fields: Fields) {
    return addDoc(collection(this.store, path), fields);
  }

  /**
   * Creates the document if needed, and drops stored fields that aren't in `fields`.
   */
  replace(path: string, fields: Fields) {
    return setDoc(doc(this.store, path), fields);
  }

  /**
   * Keeps the other fields, and fails if the document doesn't exist.
   */
  update(path: string, fields: Fields) {
    return updateDoc(doc(this.store, path), fields);
  }

  delete(path: string) {
    return deleteDoc(doc(this.store, path));
  }
}

/** The store takes dates as they are, but gives its own kind of time. */
function withDates(fields: DocumentData): Fields {
  // Converts only top-level values. A `Timestamp` inside a nested object or array stays as it is.
  return Object.fromEntries(
    Object.entries(fields).map(([name, value]: [string, unknown]) => [
      name,
      value instanceof Timestamp ? value.toDate() : value,
    ]),
  );
}
