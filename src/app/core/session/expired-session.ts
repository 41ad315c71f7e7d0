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
 * Preserves the state of a tab when the server ends its session. If the same user signs in again,
 * the state is restored. For any other user, it's deleted.
 *
 * Pages and secrets stay in memory. The values in the tab's storage also survive a reload, because
 * many users reload the page before they sign in again.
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

  /**
   * Notifies the preserved pages that their user has signed in again. Does nothing if no pages are
   * preserved.
   */
  resume() {
    if (this.isInMemory) this.events.resumed();
    this.isInMemory = false;
  }

  /**
   * Deletes the preserved data when the user signs out. Unlike `clearMemory`, it doesn't emit the
   * logout event, because `AuthService` does that for every logout.
   */
  forget() {
    sessionStorage.removeItem(KEY);
    this.isInMemory = false;
  }

  /**
   * Closes the pages that were preserved for the user whose session expired. Call this if another
   * user signs in, or uses the tab without signing in.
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
