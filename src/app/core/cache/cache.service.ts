import { inject, Service, signal } from '@angular/core';
import { BehaviorSubject, filter, map, take, throwIfEmpty, type Observable } from 'rxjs';
import { onLogout } from '../events/on-logout';
import { onUnknownOutcome } from '../events/record-changes';
import { StorageService } from '../storage/storage.service';
import { StorageKeys } from '../constants/storage-keys';

export const CacheBucket = {
  ALL_CONNECTORS: 'ALL_CONNECTORS',
  USER_SUMMARY: 'USER_SUMMARY',
  APPROVER_LISTS: 'APPROVER_LISTS',
} as const;
export type CacheBucket = (typeof CacheBucket)[keyof typeof CacheBucket];

/** Without `data`, the server was asked and has nothing. */
export interface CacheValue<Data = unknown> {
  data?: Data | undefined;
}
export interface CacheEntry<Data = unknown> extends CacheValue<Data> {
  creationDate: Date;
  durationMili: number;
}

/** Undefined while the answer is on its way. */
type Cell = BehaviorSubject<CacheEntry | undefined>;
type StoredBucket = Record<string, CacheEntry & { creationDate: string }>;

/** How long everything stays valid. */
const DURATION = 30 * 60 * 1000;
const buckets = Object.values(CacheBucket);

/** Answers of the servers that several screens show. They outlast a reload, but not a sign-out. */
@Service()
export class CacheService {
  private readonly storage = inject(StorageService);
  private readonly cells = Object.fromEntries(
    buckets.map((bucket) => [bucket, new Map<string, Cell>()]),
  ) as Record<CacheBucket, Map<string, Cell>>;
  private isSaveDue = false;

  /** Counts how often somebody asked for fresh data. Who shows some loads it again when this changes. */
  readonly refreshes = signal(0);

  constructor() {
    const stored = this.storage.localGet<Record<string, StoredBucket>>(StorageKeys.MAIN_BUCKET);
    for (const bucket of buckets) {
      for (const [key, value] of Object.entries(stored?.[bucket] ?? {})) {
        const entry = { ...value, creationDate: new Date(value?.creationDate) };
        if (isValid(entry)) this.cells[bucket].set(key, new BehaviorSubject<Cell['value']>(entry));
      }
    }
    // Whether somebody's account was disabled or not, their card says only if it asks anew.
    onUnknownOutcome(() => buckets.forEach((bucket) => this.cleanBucket(bucket)));
    onLogout(() => {
      for (const bucket of buckets) this.cells[bucket].clear();
      this.isSaveDue = false;
      this.storage.localRemove(StorageKeys.MAIN_BUCKET);
    });
  }

  /**
   * What is cached under a key, or else what `load` brings. However many ask at the same time, it loads
   * once. A failure reaches all who wait and is not kept: whoever asks next starts anew.
   */
  getOrLoad<Data>(bucket: CacheBucket, key: string, load: () => Observable<Data | undefined>) {
    const isMissing = this.createKey({ useBucket: bucket, key });
    const cell = this.cells[bucket].get(key) as Cell;
    if (isMissing) {
      // Not ended by the screen that asked first: others may wait for the answer too.
      load()
        .pipe(throwIfEmpty())
        .subscribe({
          next: (data) => {
            // The bucket may have been emptied in the meantime, even for another person.
            if (this.cells[bucket].get(key) === cell) this.setItem(bucket, key, { data });
            else cell.next(entryOf({ data }));
          },
          error: (error) => {
            if (this.cells[bucket].get(key) === cell) this.cells[bucket].delete(key);
            cell.error(error);
          },
        });
    }
    return cell.pipe(
      filter((entry) => !!entry),
      take(1),
      map(({ data }) => data as Data | undefined),
    );
  }

  /** True when the caller has to load the data and call `setItem`; else it waits for `getObservedItem`. */
  createKey({
    useBucket,
    key,
    defaultValue,
  }: {
    useBucket: CacheBucket;
    key: string;
    defaultValue?: CacheValue;
  }) {
    if (this.isPresent(useBucket, key)) return false;
    const value = defaultValue && entryOf(defaultValue);
    this.cells[useBucket].set(key, new BehaviorSubject<Cell['value']>(value));
    this.save();
    return true;
  }

  setItem(bucket: CacheBucket, key: string, value: CacheValue) {
    const entry = entryOf(value);
    if (this.isPresent(bucket, key)) this.cells[bucket].get(key)?.next(entry);
    else this.cells[bucket].set(key, new BehaviorSubject<Cell['value']>(entry));
    this.save();
  }

  /** Only for a key that is there, as `createKey` says. Starts with what is there; undefined is still on its way. */
  getObservedItem(bucket: CacheBucket, key: string) {
    return (this.cells[bucket].get(key) as Cell).asObservable();
  }

  getItem(bucket: CacheBucket, key: string) {
    const entry = this.cells[bucket].get(key)?.value;
    return entry && ageOf(entry) < entry.durationMili ? entry : undefined;
  }

  cleanBucket(bucket: CacheBucket) {
    this.cells[bucket].clear();
    this.save();
    if (bucket === CacheBucket.USER_SUMMARY) this.refreshes.update((count) => count + 1);
  }

  private isPresent(bucket: CacheBucket, key: string) {
    const cell = this.cells[bucket].get(key);
    return !!cell && (!cell.value || isValid(cell.value));
  }

  /** Once for all changes of a moment: a list of people brings a hundred. */
  private save() {
    if (this.isSaveDue) return;
    this.isSaveDue = true;
    queueMicrotask(() => {
      if (!this.isSaveDue) return;
      this.isSaveDue = false;
      const valid = buckets.map((bucket) => [
        bucket,
        Object.fromEntries(
          [...this.cells[bucket]]
            .map(([key, { value }]) => [key, value] as const)
            .filter(([, value]) => value && isValid(value)),
        ),
      ]);
      try {
        this.storage.localSet(StorageKeys.MAIN_BUCKET, Object.fromEntries(valid));
      } catch {
        // The device is full. What matters more needs the room.
        this.storage.localRemove(StorageKeys.MAIN_BUCKET);
      }
    });
  }
}

function entryOf(value: CacheValue): CacheEntry {
  return { ...value, creationDate: new Date(), durationMili: DURATION };
}

function ageOf({ creationDate }: CacheEntry) {
  return Date.now() - creationDate.getTime();
}

function isValid(entry: CacheEntry) {
  return ageOf(entry) <= entry.durationMili;
}
