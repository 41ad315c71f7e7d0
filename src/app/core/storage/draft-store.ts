import {
  computed,
  effect,
  inject,
  Injector,
  linkedSignal,
  Service,
  signal,
  untracked,
  type WritableSignal,
} from '@angular/core';
import { NavigationStart, Router, type NavigationExtras } from '@angular/router';
import { defer, filter, tap, type MonoTypeOperatorFunction } from 'rxjs';
import { onLogout } from '../events/on-logout';
import { UtilityService } from '../feedback/utility.service';
import { NoResponse } from '../http/refusal';
import { AppMessages } from '../constants/app-messages';
import { StorageKeys } from '../constants/storage-keys';
import { StorageService } from './storage.service';

/** One of a secret names what only the memory holds. */
type StoredValue = { value: unknown } | { secret: string };

interface StoredDraft {
  about: string;
  choices: Partial<Record<string, StoredValue>>;
  /** Until an answer comes: when the page was loaded. A later load may have cut it off, or the word that none came. */
  sentBy?: number | undefined;
  /** What was chosen each time that it went out without an answer, also if a later try was refused. */
  unanswered?: readonly StoredDraft['choices'][];
  /** It creates something. */
  isNew?: boolean;
}

/**
 * Holds for this tab what somebody has chosen. Pages read and set it through `savedDraft`. However much that is, all of
 * it stays: an approver chooses dates for a whole list of requests before the first is decided, and an account whose date
 * is forgotten would be deleted now.
 */
@Service()
export class DraftStore {
  private readonly router = inject(Router);
  private readonly storage = inject(StorageService);
  private text = '';
  /** The one that changed last comes first. */
  private readonly kept = signal<readonly StoredDraft[]>([]);
  /** By names that no other secret gets, so that only whoever has the choice itself finds it. */
  private readonly secrets = new Map<string, { value: unknown }>();

  constructor() {
    this.read();
    // Each session has its own, and begins and ends with another page.
    this.router.events
      .pipe(filter((event) => event instanceof NavigationStart))
      .subscribe(() => this.read());
    onLogout(() => {
      this.secrets.clear();
      this.kept.set([]);
      this.text = '';
    });
  }

  /** Undefined until it was made, and for a secret that a reload has taken. */
  get(about: string | undefined, name: string): { value: unknown } | undefined {
    const choice = this.choice(about, name);
    return choice && 'secret' in choice ? this.secrets.get(choice.secret) : choice;
  }

  /** Whether it was made, and was a secret that a reload has taken. */
  wasLostOnReload(about: string | undefined, name: string) {
    return !!this.choice(about, name) && !this.get(about, name);
  }

  /** Whether anything was chosen for it. */
  hasDraft(about: string) {
    return this.kept().some((each) => each.about === about && Object.keys(each.choices).length);
  }

  set(about: string, name: string, value: unknown, memoryOnly: boolean) {
    let choice: StoredValue = { value };
    if (memoryOnly) {
      choice = { secret: `${Date.now()}-${Math.random()}` };
      this.secrets.set(choice.secret, { value });
    }
    this.change(about, { choices: { ...this.find(about)[0]?.choices, [name]: choice } });
  }

  /**
   * Says that somebody begins an action anew, and doesn't come back to it: what was kept for it is gone. Whatever opens
   * one calls it: menus, "Add", "Remove", "Create", "Edit", the choice of a person. No page can tell by itself, for the
   * next step of a flow arrives in the same way.
   */
  startNewDraft(about: string) {
    const [former] = this.find(about);
    if (!former) return;
    // Whoever changes something sees how it stands, and what had no answer would pass for that. What is created may not
    // be there: its page opens once more with what was entered.
    const isToShow = former.isNew && former.unanswered?.length;
    this.change(about, isToShow ? { unanswered: [] } : { choices: {}, sentBy: undefined });
  }

  /** The same for the action of a page, which it opens. */
  navigateWithNewDraft(commands: readonly unknown[], extras?: NavigationExtras) {
    const address = this.router.createUrlTree(commands, extras);
    this.startNewDraft(pathOf(this.router.serializeUrl(address)));
    return this.router.navigateByUrl(address);
  }

  /** Whether a reload has cut off its answer, or the word that none came. Says so once. */
  wasInterruptedByReload(about: string) {
    const { sentBy = performance.timeOrigin } = this.find(about)[0] ?? {};
    if (sentBy === performance.timeOrigin) return false;
    this.change(about, { sentBy: undefined });
    return true;
  }

  /** The action was carried out, or given up. */
  delete(about: string) {
    const [former, others] = this.find(about);
    if (former) this.write(others);
  }

  unconfirmedDrafts(about: string | undefined) {
    return this.find(about)[0]?.unanswered ?? [];
  }

  /** For the call that carries an action out. Noted before it goes out: a reload may cut off the answer. */
  trackResponse<Reply>(about: string, isNew = false): MonoTypeOperatorFunction<Reply> {
    return (call) =>
      defer(() => {
        const { choices = {}, unanswered = [] } = this.find(about)[0] ?? {};
        const sent = [...unanswered, choices];
        this.change(about, { sentBy: performance.timeOrigin, unanswered: sent, isNew });
        const settle = (answer: unknown) => {
          // It may have ended meanwhile, or the session.
          if (answer instanceof NoResponse || !this.find(about)[0]) return;
          this.change(about, { sentBy: undefined, unanswered });
        };
        return call.pipe(tap<Reply>({ next: settle, error: settle }));
      });
  }

  private choice(about: string | undefined, name: string) {
    return this.kept().find((each) => each.about === about)?.choices[name];
  }

  private change(about: string, changes: Partial<StoredDraft>) {
    const [former = { about, choices: {} }, others] = this.find(about);
    this.write([{ ...former, ...changes }, ...others]);
  }

  private find(about: string | undefined) {
    this.read();
    const kept = untracked(this.kept);
    return [
      kept.find((each) => each.about === about),
      kept.filter((each) => each.about !== about),
    ] as const;
  }

  private read() {
    const text = this.storage.localGet(StorageKeys.CHOICES, false) ?? '';
    if (text === this.text) return;
    this.text = text;
    this.kept.set(this.storage.localGet<StoredDraft[]>(StorageKeys.CHOICES) ?? []);
  }

  private write(kept: readonly StoredDraft[]) {
    this.kept.set(kept);
    this.text = JSON.stringify(kept);
    try {
      this.storage.localSet(StorageKeys.CHOICES, this.text);
    } catch {
      // The tab's storage is full. A reload proposes anew then: what was chosen before must not come back.
      this.text = '[]';
      this.storage.localSet(StorageKeys.CHOICES, this.text);
    }
    const held = new Set(
      kept.flatMap(({ choices }) =>
        Object.values(choices).map((choice) => choice && 'secret' in choice && choice.secret),
      ),
    );
    for (const secret of this.secrets.keys()) if (!held.has(secret)) this.secrets.delete(secret);
  }
}

export type SavedDraft = ReturnType<typeof savedDraft>;

/**
 * What somebody chooses and types on a page for an action. It comes back with the page, whatever way they leave and
 * return, also by a reload, until the action was carried out. Call it while being constructed.
 *
 * `about` names what is chosen for: the action, and its person or record. As a rule that is the page's own
 * address, without its query. Where it gives nothing, nothing is kept. Another text is another action; `startNewDraft` and `navigateWithNewDraft`
 * of `DraftStore` make the same one begin anew. `onChoice` is told before each choice is kept.
 *
 * Whom a reload has kept from the answer reads so when the choices come back.
 */
export function savedDraft(
  about: () => string | undefined = ownAddress(),
  onChoice?: () => unknown,
) {
  const store = inject(DraftStore);
  // What can open dialogs is asked for only then: services keep choices too, and need none for that.
  const injector = inject(Injector);
  effect(() => {
    const subject = about();
    if (subject !== undefined && store.wasInterruptedByReload(subject))
      void injector.get(UtilityService).displayErrorAlert(AppMessages.NO_ANSWER);
  });
  return {
    /**
     * Shows what `proposal` gives, which may change as answers come, until the person has chosen; from then on, what
     * they chose. Set it only to that. It is kept as JSON. Secrets, and what JSON can't hold, such as files, stay in
     * memory: after a reload the proposal is back, so a secret belongs into one choice with what is ticked for it.
     */
    field<Value>(
      name: string,
      defaultValue: () => Value,
      { memoryOnly = false } = {},
    ): WritableSignal<Value> {
      const made = computed(() => store.get(about(), name));
      const shown = linkedSignal(() => (made() ? (made()!.value as Value) : defaultValue()));
      const setShown = shown.set.bind(shown);
      const set = (value: Value) => {
        onChoice?.();
        const subject = untracked(about);
        if (subject === undefined) setShown(value);
        else store.set(subject, name, value, memoryOnly);
      };
      return Object.assign(shown, {
        set,
        update: (change: (value: Value) => Value) => set(change(untracked(shown))),
      });
    },
    /** Whether it was chosen, and was a secret that a reload has taken: its step has to be taken again. */
    wasLostOnReload: (name: string) => store.wasLostOnReload(about(), name),
    /**
     * For the call that carries it out: without an answer, the server may have what was chosen. `isNew` where it creates
     * something: then the page opens once more with that when it is begun again.
     */
    trackResponse: <Reply>(isNew = false) => store.trackResponse<Reply>(untracked(about)!, isNew),
    /**
     * What was chosen when a call went out without an answer. The server may have any of it, whatever the record says: a
     * page that sends only what differs from what was loaded also sends what differs from these.
     */
    unconfirmedValues: <Value>(name: string) =>
      store
        .unconfirmedDrafts(untracked(about))
        .flatMap(({ [name]: choice }) =>
          choice && 'value' in choice ? [choice.value as Value] : [],
        ),
    /** Forgets all of it, once the action was carried out or given up. */
    clear() {
      const subject = untracked(about);
      if (subject !== undefined) store.delete(subject);
    },
  };
}

const pathOf = (address: string) => address.split('?')[0];

function ownAddress() {
  const path = pathOf(inject(Router).url);
  return () => path;
}
