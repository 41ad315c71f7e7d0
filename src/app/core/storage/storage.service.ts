import { Service } from '@angular/core';
import { StorageKeys, TabKeys } from '../constants/storage-keys';

/**
 * Stores values on the device. Strings are stored unchanged, everything else as JSON. The key alone
 * decides whether all tabs share a value or each tab has its own.
 */
@Service()
export class StorageService {
  constructor() {
    forgetEarlierVersion();
    dropOtherSession();
  }

  /**
   * Returns the stored value, or undefined if there is none or it can't be read. For strings, set
   * `parse` to false, because "123" would otherwise become a number.
   */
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

  /**
   * Starts a session for all tabs. Keeps the values that this tab has stored for itself during the
   * sign-in.
   */
  beginSession() {
    dropOtherSession();
    const id = String(Date.now());
    localStorage.setItem(StorageKeys.SESSION_ID, id);
    sessionStorage.setItem(StorageKeys.SESSION_ID, id);
  }
}

/** Returns the storage that contains the key. For code that can't inject `StorageService`. */
export function storageFor(key: string) {
  if (!TabKeys.has(key)) return localStorage;
  dropOtherSession();
  return sessionStorage;
}

/**
 * Deletes this tab's values if they belong to an earlier session. This happens in tabs that were
 * suspended, restored or duplicated, because they haven't noticed the logout.
 */
function dropOtherSession() {
  const id = localStorage.getItem(StorageKeys.SESSION_ID) ?? '';
  if ((sessionStorage.getItem(StorageKeys.SESSION_ID) ?? '') === id) return;
  for (const key of TabKeys) sessionStorage.removeItem(key);
  sessionStorage.setItem(StorageKeys.SESSION_ID, id);
}

/**
 * Removes values that an earlier version of the application has stored. That version shared the
 * values of `TabKeys` between all tabs. It also stored the token for unlocking an account as the
 * access token of the session.
 */
function forgetEarlierVersion() {
  const token = localStorage.getItem(StorageKeys.ANON_PM_TOKEN);
  if (token && token === localStorage.getItem(StorageKeys.ACCESS_TOKEN)) {
    localStorage.removeItem(StorageKeys.ACCESS_TOKEN);
  }
  for (const key of TabKeys) localStorage.removeItem(key);
}
