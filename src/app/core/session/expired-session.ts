import { inject, Service } from '@angular/core';
import { EventService } from '../events/event.service';
import { historyPosition } from '../events/history-steps';
import { storageFor } from '../storage/storage.service';
import { TabKeys } from '../constants/storage-keys';
import type { MenuEntry } from '../constants/menu-items';

/** What somebody was doing in this tab when the server ended their session. */
interface ExpiredSessionRecord {
  /** With their server, which has its own people. */
  person: string;
  page: string;
  /** How deep the page lies in the browser's history. */
  steps: number;
  menuEntry?: MenuEntry | undefined;
}

const KEY = 'lapsedSession';

/**
 * Keeps what a tab holds when the server ends its session. Only the same person finds it, by signing in again. Pages
 * and secrets wait in memory. What the tab had stored outlasts a reload, too, which many people try first.
 */
@Service()
export class ExpiredSession {
  private readonly events = inject(EventService);
  private isInMemory = false;

  save(lapse: Omit<ExpiredSessionRecord, 'steps'>) {
    const held = [...TabKeys].map((key) => [key, sessionStorage.getItem(key)] as const);
    const kept = { ...lapse, steps: historyPosition(), held: held.filter(([, value]) => value) };
    sessionStorage.setItem(KEY, JSON.stringify(kept));
    this.isInMemory = true;
  }

  /** Whether their pages are still here. */
  isAwaiting(person: string) {
    return this.isInMemory && read()?.person === person;
  }

  /** For whoever has signed in: what they were doing, once. For anybody else it goes. */
  restore(person: string): ExpiredSessionRecord | undefined {
    const lapse = read();
    sessionStorage.removeItem(KEY);
    if (lapse?.person !== person) return void this.clearMemory();
    for (const [key, value] of lapse.held) storageFor(key).setItem(key, value);
    return lapse;
  }

  /** Once its person is signed in. */
  resume() {
    if (this.isInMemory) this.events.resumed();
    this.isInMemory = false;
  }

  /** For a sign-out, of which everybody hears anyway. */
  forget() {
    sessionStorage.removeItem(KEY);
    this.isInMemory = false;
  }

  /** For whoever uses the tab without signing in, too. */
  clearMemory() {
    if (this.isInMemory) this.events.loggedOut();
    this.isInMemory = false;
  }
}

function read() {
  return JSON.parse(sessionStorage.getItem(KEY) ?? 'null') as
    (ExpiredSessionRecord & { held: [string, string][] }) | null;
}
