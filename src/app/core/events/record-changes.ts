import { computed, DestroyRef, inject, Service, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { catchError, EMPTY, Subject, switchMap, tap, type Observable } from 'rxjs';
import { whileOnScreen } from './on-screen';

/** Identifies a record in all lists. IDs are unique only within a kind. */
export interface RecordKey {
  /**
   * Access reviews have two kinds: "review" for those on the access-governance server, and
   * "assignment" for legacy ones.
   */
  kind: 'request' | 'workItem' | 'assignment' | 'review' | 'group';
  id: number | string;
}

export interface RecordChange {
  rows: readonly RecordKey[];
  /**
   * New values of the changed fields. If omitted, the records are removed from the user's lists,
   * for example after a decision.
   */
  change?: object;
  /** Whether the server has only queued the change. It may still list the records for a while. */
  isQueued?: boolean;
}

/** Maximum time in ms that the server needs to carry out a queued change. */
const MAX_QUEUE_TIME = 600_000;

/**
 * Reports changed records to all pages and tabs. Lists need this, because the response to a change
 * may arrive when the user has already returned to a list that was loaded earlier.
 */
@Service()
export class RecordChanges {
  private readonly changes = new Subject<RecordChange>();
  private readonly otherTabs = new BroadcastChannel('rowNews');
  readonly changed = this.changes.asObservable();
  /** Emits if the outcome of a change is unknown, because loaded lists may then be out of date. */
  readonly outcomeUnknown = new Subject<void>();
  private outcomeUnknownUntil = 0;

  constructor() {
    this.otherTabs.onmessage = ({ data }) => this.changes.next(data as RecordChange);
    inject(DestroyRef).onDestroy(() => this.otherTabs.close());
  }

  /**
   * Reports that a change got no response, so that lists are reloaded. If the device is offline,
   * waits until the network is back.
   */
  reportUnknownOutcome() {
    this.outcomeUnknownUntil = Date.now() + MAX_QUEUE_TIME;
    if (navigator.onLine) this.outcomeUnknown.next();
    else addEventListener('online', () => this.outcomeUnknown.next(), { once: true });
  }

  /**
   * Reports that the server has finished queued work. If an earlier change got no response, the
   * finished work may be that change. In this case, lists are reloaded.
   */
  reportFinishedWork() {
    if (Date.now() < this.outcomeUnknownUntil) this.outcomeUnknown.next();
  }

  publish(change: RecordChange) {
    this.changes.next(change);
    this.otherTabs.postMessage(change);
  }
}

/**
 * Calls `renew` if the outcome of a change is unknown. Use this for views that aren't lists,
 * because lists reload by themselves. Must be called in an injection context.
 */
export function onUnknownOutcome(renew: () => unknown) {
  inject(RecordChanges)
    .outcomeUnknown.pipe(takeUntilDestroyed())
    .subscribe(() => renew());
}

/**
 * Returns whether the change removes any of these rows from the lists. If so, the user must not
 * decide on them again.
 */
export function removesAny(change: RecordChange, rows: readonly RecordKey[]) {
  return !change.change && rows.some((row) => affects(change, row));
}

export function affects({ rows }: RecordChange, { kind, id }: RecordKey) {
  return rows.some((row) => row.kind === kind && row.id === id);
}

/** Returns the rows of a stored list after the change. */
export function withRecordChange<Row>(
  rows: readonly Row[],
  recordChange: RecordChange,
  keyOf: (row: Row) => RecordKey,
) {
  const isAffected = (row: Row) => affects(recordChange, keyOf(row));
  if (!recordChange.change) return rows.filter((row) => !isAffected(row));
  return rows.map((row) => (isAffected(row) ? { ...row, ...recordChange.change } : row));
}

/**
 * Returns a signal that is true if the displayed record was removed from the user's lists, for
 * example by a decision in another tab. While `isBusy` returns true, the page itself is changing
 * the record, and the signal stays false.
 *
 * If the outcome of a change is unknown, `isStillPending` asks the server whether the record still
 * needs a decision.
 *
 * Must be called in an injection context.
 */
export function wasRemovedFromLists<Row>(
  record: () => Row | undefined,
  keyOf: (record: Row) => RecordKey,
  isBusy: () => boolean,
  isStillPending?: (record: Row) => Observable<boolean>,
) {
  const displayedRows = computed(() => {
    const present = record();
    return present && [keyOf(present)];
  });
  const removal = signal<RecordChange>({ rows: [] });
  const changes = inject(RecordChanges);
  changes.changed
    .pipe(takeUntilDestroyed())
    .subscribe((change) => removesAny(change, displayedRows() ?? []) && removal.set(change));
  if (isStillPending) {
    // Remember which record is checked, because the page may show another one when the response
    // arrives.
    const checkRecord = () => {
      const [present, rows] = [record(), displayedRows()];
      if (!present || !rows) return EMPTY;
      return isStillPending(present).pipe(
        tap((isPending) => isPending || changes.publish({ rows })),
        catchError(() => EMPTY),
      );
    };
    whileOnScreen(() => changes.outcomeUnknown.pipe(switchMap(checkRecord)).subscribe());
  }
  return computed(() => removesAny(removal(), displayedRows() ?? []) && !isBusy());
}
