/*
 * Checks which values survive the creation of `StorageService` and a change of session. Both
 * storages are shared state, so they are reset before each test.
 */
import { beforeEach, expect, it } from 'vitest';
import { resetStorage } from '../testing/device.fixture';
import { StorageService } from './storage.service';

beforeEach(() => resetStorage());

it('values that an earlier version shared between all tabs are removed', () => {
  const stored = { approverDetail: '{}', menuEntry: '{}', anonPmToken: 'a.b.c' };
  // `accessToken` is removed only because it equals `anonPmToken`.
  Object.assign(localStorage, stored, { accessToken: 'a.b.c' });
  const storage = new StorageService();
  const keys = ['approverDetail', 'anonPmToken', 'accessToken', 'menuEntry'];
  expect(keys.filter((key) => storage.localGet(key, false))).toEqual(['menuEntry']);
});

it('values stored during the sign-in are kept until another session starts in another tab', () => {
  const storage = new StorageService();
  storage.localSet('pmSessionId', 'proof');
  storage.beginSession();
  expect(storage.localGet('pmSessionId', false)).toBe('proof');

  // The session IDs of the two storages now differ. The next read drops this tab's values and
  // adopts the new ID, so the later write is kept.
  localStorage.setItem('sessionId', 'of another tab');
  expect(storage.localGet('pmSessionId', false)).toBeUndefined();
  storage.localSet('pmSessionId', 'another proof');
  expect(storage.localGet('pmSessionId', false)).toBe('another proof');
});
