import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { EventService } from '../events/event.service';
import { RecordChanges } from '../events/record-changes';
import { CacheBucket, CacheService } from './cache.service';

const bucket = CacheBucket.USER_SUMMARY;
const HALF_HOUR = 1_800_000;

describe('the cache', () => {
  beforeEach(() => {
    localStorage.clear();
    vi.useFakeTimers({ toFake: ['Date'], now: new Date('2024-05-01T10:15:30Z') });
  });
  afterEach(() => {
    vi.useRealTimers();
    localStorage.clear();
  });

  /** Returns a new instance of the service, as after a reload of the page. */
  const reopened = () => {
    TestBed.resetTestingModule();
    return TestBed.inject(CacheService);
  };

  /**
   * Requests the data for a key. `replies` contains a subject for each request that was really
   * sent.
   */
  function asker(cache: CacheService) {
    const replies: Subject<string | undefined>[] = [];
    const seen: unknown[] = [];
    const ask = () =>
      cache
        .getOrLoad(bucket, 'x', () => {
          const reply = new Subject<string | undefined>();
          replies.push(reply);
          return reply;
        })
        .subscribe({ next: (data) => seen.push(data), error: () => seen.push('failed') });
    return { replies, seen, ask };
  }

  it('sends one request for all callers, and another one after half an hour', () => {
    const { replies, seen, ask } = asker(TestBed.inject(CacheService));
    ask().unsubscribe();
    ask();
    replies[0].next('one');
    vi.setSystemTime(Date.now() + HALF_HOUR);
    ask();
    expect(seen).toEqual(['one', 'one']);
    expect(replies).toHaveLength(1);
    vi.setSystemTime(Date.now() + 1);
    ask();
    expect(replies).toHaveLength(2);
  });

  it('loads the data again after a change with an unknown outcome', () => {
    const { replies, seen, ask } = asker(TestBed.inject(CacheService));
    ask();
    replies[0].next('enabled');
    TestBed.inject(RecordChanges).reportUnknownOutcome();
    ask();
    replies[1].next('disabled');
    expect(seen).toEqual(['enabled', 'disabled']);
  });

  it('caches an empty response, but not a failure', () => {
    const { replies, seen, ask } = asker(TestBed.inject(CacheService));
    ask();
    ask();
    replies[0].error(new Error('offline'));
    expect(seen).toEqual(['failed', 'failed']);
    ask();
    replies[1].next(undefined);
    ask();
    expect(seen).toEqual(['failed', 'failed', undefined, undefined]);
    expect(replies).toHaveLength(2);
  });

  it('restores valid data after a reload, but no running requests', async () => {
    const cache = TestBed.inject(CacheService);
    cache.createKey({ useBucket: bucket, key: 'pending' });
    cache.setItem(bucket, 'known', { data: 7 });
    await Promise.resolve();
    expect(JSON.parse(localStorage.getItem('mainBucket') ?? '')).toEqual({
      ALL_CONNECTORS: {},
      USER_SUMMARY: {
        known: { data: 7, creationDate: '2024-05-01T10:15:30.000Z', durationMili: HALF_HOUR },
      },
      APPROVER_LISTS: {},
    });
    expect(reopened().getItem(bucket, 'known')?.data).toBe(7);
    expect(reopened().createKey({ useBucket: bucket, key: 'pending' })).toBe(true);
    vi.setSystemTime(Date.now() + HALF_HOUR + 1);
    expect(reopened().createKey({ useBucket: bucket, key: 'known' })).toBe(true);
  });

  it.each(['no JSON', '7', '{"USER_SUMMARY":{"x":null}}'])(
    'starts with an empty cache if the stored data is %s',
    (stored) => {
      localStorage.setItem('mainBucket', stored);
      expect(reopened().createKey({ useBucket: bucket, key: 'x' })).toBe(true);
    },
  );

  it("deletes all data when the user signs out, and doesn't store later responses", async () => {
    const cache = TestBed.inject(CacheService);
    const { replies, ask } = asker(cache);
    cache.setItem(bucket, 'known', { data: 7 });
    ask();
    TestBed.inject(EventService).loggedOut();
    replies[0].next('late');
    await Promise.resolve();
    expect(localStorage.getItem('mainBucket')).toBeNull();
    expect(cache.getItem(bucket, 'known') ?? cache.getItem(bucket, 'x')).toBeUndefined();
  });
});
