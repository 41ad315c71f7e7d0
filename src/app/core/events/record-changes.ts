import { computed, DestroyRef, inject, Service, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { catchError, EMPTY, Subject, switchMap, tap, type Observable } from 'rxjs';
import { whileOnScreen } from './on-screen';

/** By what all lists know a record. Each kind has its own numbers. */
export interface RecordKey {
  kind: 'request' | 'workItem' | 'assignment' | 'review' | 'group';
  id: number | string;
}

export interface RecordChange {
  rows: readonly RecordKey[];
  /** What is new about them. Without it they have left the person's lists, as after a decision. */
  change?: object;
  /** They have left, though the server may still list them for a while. */
  isQueued?: boolean;
}

/** In ms. So long a server may take for what it has filed. */
const LONGEST_WORK = 600_000;

/**
 * What became of records, wherever that happened, also in another tab: when an answer comes, the person may have gone
 * back to a list that was loaded before.
 */
@Service()
export class RecordChanges {
  private readonly news = new Subject<RecordChange>();
  private readonly otherTabs = new BroadcastChannel('rowNews');
  readonly changed = this.news.asObservable();
  /** Nobody knows what became of a change: what lists have loaded may be out of date. */
  readonly outcomeUnknown = new Subject<void>();
  private outcomeUnknownUntil = 0;

  constructor() {
    this.otherTabs.onmessage = ({ data }) => this.news.next(data as RecordChange);
    inject(DestroyRef).onDestroy(() => this.otherTabs.close());
  }

  /** For a change that got no answer. Without a network its lists can't be loaded before that is back. */
  reportUnknownOutcome() {
    this.outcomeUnknownUntil = Date.now() + LONGEST_WORK;
    if (navigator.onLine) this.outcomeUnknown.next();
    else addEventListener('online', () => this.outcomeUnknown.next(), { once: true });
  }

  /** For each notice of finished work: it may be that change, which the server had only filed. */
  reportFinishedWork() {
    if (Date.now() < this.outcomeUnknownUntil) this.outcomeUnknown.next();
  }

  publish(change: RecordChange) {
    this.news.next(change);
    this.otherTabs.postMessage(change);
  }
}

/** For what shows whether a change was made, where that is no list. Call it while being constructed. */
export function onUnknownOutcome(renew: () => unknown) {
  inject(RecordChanges)
    .outcomeUnknown.pipe(takeUntilDestroyed())
    .subscribe(() => renew());
}

/** Whether these are done with, so that nobody is to decide on them again. */
export function removesAny(news: RecordChange, rows: readonly RecordKey[]) {
  return !news.change && rows.some((row) => affects(news, row));
}

export function affects({ rows }: RecordChange, { kind, id }: RecordKey) {
  return rows.some((row) => row.kind === kind && row.id === id);
}

/**
 * Whether the record that a page shows has left the person's lists since, by something else than what the page itself
 * is busy with. `isWaiting` asks the server that: after a decision without an answer, the page says itself whether it
 * was taken. Call it while being constructed.
 */
export function wasRemovedFromLists<Row>(
  record: () => Row | undefined,
  nameOf: (record: Row) => RecordKey,
  isBusy: () => boolean,
  isStillPending?: (record: Row) => Observable<boolean>,
) {
  const shown = computed(() => {
    const present = record();
    return present && [nameOf(present)];
  });
  const departure = signal<RecordChange>({ rows: [] });
  const changes = inject(RecordChanges);
  changes.changed
    .pipe(takeUntilDestroyed())
    .subscribe((change) => removesAny(change, shown() ?? []) && departure.set(change));
  if (isStillPending) {
    // The page may show the next record by the time that the answer comes, or none yet when it asks.
    const ask = () => {
      const [present, rows] = [record(), shown()];
      if (!present || !rows) return EMPTY;
      return isStillPending(present).pipe(
        tap((is) => is || changes.publish({ rows })),
        catchError(() => EMPTY),
      );
    };
    whileOnScreen(() => changes.outcomeUnknown.pipe(switchMap(ask)).subscribe());
  }
  return computed(() => removesAny(departure(), shown() ?? []) && !isBusy());
}
