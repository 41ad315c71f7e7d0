import { inject, Service, signal } from '@angular/core';
import { BehaviorSubject, filter, map, take, throwIfEmpty, type Observable } from 'rxjs';
import { onLogout } from '../events/on-logout';
import { onUnknownOutcome } from '../events/record-changes';
import { StorageService } from '../storage/storage.service';
import { StorageKeys } from '../constants/storage-keys';

/** Groups of cached data. Each group can be cleared separately. */
export const CacheBucket = {
  /** Always empty. Only listed because the stored format contains it. */
  ALL_CONNECTORS: 'ALL_CONNECTORS',
  /** Data that the summary cards of users display, such as names and accounts. */
  USER_SUMMARY: 'USER_SUMMARY',
  /** Always empty. Only listed because the stored format contains it. */
  APPROVER_LISTS: 'APPROVER_LISTS',
} as const;
export type CacheBucket = (typeof CacheBucket)[keyof typeof CacheBucket];

/** Cached data. If `data` is undefined, the server has responded that there is none. */
export interface CacheValue<Data = unknown> {
  data?: Data | undefined;
}
export interface CacheEntry<Data = unknown> extends CacheValue<Data> {
  creationDate: Date;
  durationMili: number;
}

/** An entry of the cache. Its value is undefined while the data is loading. */
type CacheCell = BehaviorSubject<CacheEntry | undefined>;
type StoredBucket = Record<string, CacheEntry & { creationDate: string }>;

/** Time in ms after which cached data expires. */
const DURATION = 30 * 60 * 1000;
const buckets = Object.values(CacheBucket);

/**
 * Caches server responses that several pages display. The cached data survives a reload, but is
 * deleted when the user signs out.
 */
@Service()
export class CacheService {
  private readonly storage = inject(StorageService);
  private readonly cells = Object.fromEntries(
    buckets.map((bucket) => [bucket, new Map<string, CacheCell>()]),
  ) as Record<CacheBucket, Map<string, CacheCell>>;
  private isSaveDue = false;

  /**
   * Increases each time the user summaries are deleted from the cache. Components that display a
   * summary then load it again.
   */
  readonly refreshes = signal(0);

  constructor() {
    const stored = this.storage.localGet<Record<string, StoredBucket>>(StorageKeys.MAIN_BUCKET);
    for (const bucket of buckets) {
      for (const [key, value] of Object.entries(stored?.[bucket] ?? {})) {
        const entry = { ...value, creationDate: new Date(value?.creationDate) };
        if (isValid(entry))
          this.cells[bucket].set(key, new BehaviorSubject<CacheCell['value']>(entry));
      }
    }
    // If a change got no response, cached data may be outdated. For example, the user in a cached
    // summary may have been disabled.
    onUnknownOutcome(() => buckets.forEach((bucket) => this.cleanBucket(bucket)));
    onLogout(() => {
      for (const bucket of buckets) this.cells[bucket].clear();
      this.isSaveDue = false;
      this.storage.localRemove(StorageKeys.MAIN_BUCKET);
    });
  }

  /**
   * Returns the cached data for a key, or loads it with `load`. Simultaneous callers share one
   * request. If this request fails, all of them get the error. The error isn't cached, so the next
   * caller tries again.
   */
  getOrLoad<Data>(bucket: CacheBucket, key: string, load: () => Observable<Data | undefined>) {
    const isMissing = this.createKey({ useBucket: bucket, key });
    const cell = this.cells[bucket].get(key) as CacheCell;
    if (isMissing) {
      // Don't cancel the request when the first caller unsubscribes, because others may still need
      // the response.
      load()
        .pipe(throwIfEmpty())
        .subscribe({
          next: (data) => {
            // The user may have signed out since the request was sent. In this case, the bucket
            // belongs to the next user, and must not contain this response.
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

  /**
   * If the key doesn't exist, creates it and returns true. The caller must then load the data and
   * call `setItem`. If the key exists, returns false, and `getObservedItem` emits the data as soon
   * as it has loaded.
   */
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
    this.cells[useBucket].set(key, new BehaviorSubject<CacheCell['value']>(value));
    this.save();
    return true;
  }

  setItem(bucket: CacheBucket, key: string, value: CacheValue) {
    const entry = entryOf(value);
    if (this.isPresent(bucket, key)) this.cells[bucket].get(key)?.next(entry);
    else this.cells[bucket].set(key, new BehaviorSubject<CacheCell['value']>(entry));
    this.save();
  }

  /**
   * Emits the data and all later changes. If the data is still loading, emits undefined first. The
   * key must exist (see `createKey`).
   */
  getObservedItem(bucket: CacheBucket, key: string) {
    return (this.cells[bucket].get(key) as CacheCell).asObservable();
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

  /**
   * Stores the cache on the device. Waits until the current task has ended, because a list of users
   * may change a hundred entries in one task.
   */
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
        // The storage of the device is full. Make room for more important data.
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
