import { inject, Service } from '@angular/core';
import { EventService } from '../events/event.service';
import { historyPosition } from '../events/history-steps';
import { storageFor } from '../storage/storage.service';
import { TabKeys } from '../constants/storage-keys';
import type { MenuEntry } from '../constants/menu-items';

/** What the user was doing in this tab when the server ended their session. */
interface ExpiredSessionRecord {
  /** The server's address and the user's key, because each server has its own users. */
  person: string;
  page: string;
  /** Position of the page in the browser's history. */
  steps: number;
  menuEntry?: MenuEntry | undefined;
}

const KEY = 'lapsedSession';

/**
 * Preserves the state of a tab when the server ends its session. Only the same user gets it back,
 * by signing in again.
 *
 * Pages and secrets stay in memory. Values in the tab's storage also survive a reload, which many
 * users try first.
 */
@Service()
export class ExpiredSession {
  private readonly events = inject(EventService);
  private isInMemory = false;

  save(record: Omit<ExpiredSessionRecord, 'steps'>) {
    const held = [...TabKeys].map((key) => [key, sessionStorage.getItem(key)] as const);
    const kept = { ...record, steps: historyPosition(), held: held.filter(([, value]) => value) };
    sessionStorage.setItem(KEY, JSON.stringify(kept));
    this.isInMemory = true;
  }

  /** Returns whether the pages of this user are still in memory. */
  isAwaiting(person: string) {
    return this.isInMemory && read()?.person === person;
  }

  /**
   * Restores the tab's stored values if the same user has signed in again, and returns what they
   * were doing. For any other user, the preserved data is deleted.
   */
  restore(person: string): ExpiredSessionRecord | undefined {
    const record = read();
    sessionStorage.removeItem(KEY);
    if (record?.person !== person) return void this.clearMemory();
    for (const [key, value] of record.held) storageFor(key).setItem(key, value);
    return record;
  }

  /** Announces that the user of the preserved pages has signed in again. */
  resume() {
    if (this.isInMemory) this.events.resumed();
    this.isInMemory = false;
  }

  /**
   * Deletes the preserved data when the user signs out. The logout itself is announced elsewhere.
   */
  forget() {
    sessionStorage.removeItem(KEY);
    this.isInMemory = false;
  }

  /**
   * Closes the preserved pages because another user signs in, or uses the tab without signing in.
   */
  clearMemory() {
    if (this.isInMemory) this.events.loggedOut();
    this.isInMemory = false;
  }
}

function read() {
  return JSON.parse(sessionStorage.getItem(KEY) ?? 'null') as
    (ExpiredSessionRecord & { held: [string, string][] }) | null;
}
