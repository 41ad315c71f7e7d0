import { beforeEach, expect, it } from 'vitest';
import { keepOnly } from '../testing/device.fixture';
import { StorageService } from './storage.service';

beforeEach(() => keepOnly());

it('leaves a tab nothing that an earlier version had kept for all', () => {
  const stored = { approverDetail: '{}', menuEntry: '{}', anonPmToken: 'a.b.c' };
  Object.assign(localStorage, stored, { accessToken: 'a.b.c' });
  const storage = new StorageService();
  const keys = ['approverDetail', 'anonPmToken', 'accessToken', 'menuEntry'];
  expect(keys.filter((key) => storage.localGet(key, false))).toEqual(['menuEntry']);
});

it('keeps what led to a session, and drops it when another one has begun elsewhere', () => {
  const storage = new StorageService();
  storage.localSet('pmSessionId', 'proof');
  storage.beginSession();
  expect(storage.localGet('pmSessionId', false)).toBe('proof');

  localStorage.setItem('sessionId', 'of another tab');
  expect(storage.localGet('pmSessionId', false)).toBeUndefined();
  storage.localSet('pmSessionId', 'another proof');
  expect(storage.localGet('pmSessionId', false)).toBe('another proof');
});
