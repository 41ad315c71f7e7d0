import { Service } from '@angular/core';
import { StorageKeys, TabKeys } from '../constants/storage-keys';

/**
 * What stays on the device. Texts are kept as they are, everything else as JSON. The key alone decides whether all
 * tabs share a value or each has its own.
 */
@Service()
export class StorageService {
  constructor() {
    forgetEarlierVersion();
    dropOtherSession();
  }

  /** Undefined when nothing readable is there. Texts are read with `parse` off, or "123" becomes a number. */
  localGet<Value = string>(key: string, parse?: true): Value | undefined;
  localGet(key: string, parse: false): string | undefined;
  localGet(key: string, parse = true): unknown {
    const text = storageFor(key).getItem(key);
    if (text === null || text === 'null' || text === 'undefined') return undefined;
    if (!parse) return text;
    try {
      return JSON.parse(text) as unknown;
    } catch {
      return undefined;
    }
  }

  localSet(key: string, value: unknown) {
    storageFor(key).setItem(key, typeof value === 'string' ? value : String(JSON.stringify(value)));
  }

  localRemove(key: string) {
    storageFor(key).removeItem(key);
  }

  localClear() {
    localStorage.clear();
    for (const key of TabKeys) sessionStorage.removeItem(key);
  }

  /** Begins a session for all tabs. This one keeps what it holds for itself, which belongs to the sign-in. */
  beginSession() {
    dropOtherSession();
    const id = String(Date.now());
    localStorage.setItem(StorageKeys.SESSION_ID, id);
    sessionStorage.setItem(StorageKeys.SESSION_ID, id);
  }
}

/** For those who can't inject the service. */
export function storageFor(key: string) {
  if (!TabKeys.has(key)) return localStorage;
  dropOtherSession();
  return sessionStorage;
}

/**
 * Forgets what this tab holds of an earlier session: one that was asleep, restored or duplicated has heard nothing of
 * the sign-out.
 */
function dropOtherSession() {
  const id = localStorage.getItem(StorageKeys.SESSION_ID) ?? '';
  if ((sessionStorage.getItem(StorageKeys.SESSION_ID) ?? '') === id) return;
  for (const key of TabKeys) sessionStorage.removeItem(key);
  sessionStorage.setItem(StorageKeys.SESSION_ID, id);
}

/** An earlier version kept `TabKeys` for all tabs, and a token for unlocking an account also as the session's. */
function forgetEarlierVersion() {
  const token = localStorage.getItem(StorageKeys.ANON_PM_TOKEN);
  if (token && token === localStorage.getItem(StorageKeys.ACCESS_TOKEN)) {
    localStorage.removeItem(StorageKeys.ACCESS_TOKEN);
  }
  for (const key of TabKeys) localStorage.removeItem(key);
}
