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

/** Value of a field. A secret, such as a password, stays in memory. Only its key is stored. */
type StoredValue = { value: unknown } | { secret: string };

interface StoredDraft {
  key: string;
  values: Partial<Record<string, StoredValue>>;
  /**
   * Identifies the page load that sent the request (`performance.timeOrigin`). Deleted when a
   * response arrives.
   *
   * If this value is from an earlier page load, the user doesn't know the outcome. The reload has
   * either interrupted the request, or removed the message that there was no response.
   */
  sentBy?: number | undefined;
  /**
   * Values of each request that got no response. They are kept even if a later request is refused,
   * because the server may have carried out the earlier one.
   */
  unanswered?: readonly StoredDraft['values'][];
  /** Whether the action creates a record. */
  isNew?: boolean;
}

/**
 * Stores the unsaved input of this tab. Pages read and write it through `savedDraft`.
 *
 * Don't limit the number of drafts. An approver may set dates for many requests before deciding on
 * the first one. If the date for deleting an account were lost, the account would be deleted at
 * once.
 */
@Service()
export class DraftStore {
  private readonly router = inject(Router);
  private readonly storage = inject(StorageService);
  private text = '';
  /** Sorted by the time of the last change, the most recent draft first. */
  private readonly drafts = signal<readonly StoredDraft[]>([]);
  /**
   * Secrets by their keys. Each key is random, and only the draft contains it. So the secret can't
   * be found after its draft was deleted.
   */
  private readonly secrets = new Map<string, { value: unknown }>();

  constructor() {
    this.read();
    // The stored drafts change when a session begins or ends. Both cause a navigation, so read the
    // drafts again at every navigation.
    this.router.events
      .pipe(filter((event) => event instanceof NavigationStart))
      .subscribe(() => this.read());
    onLogout(() => {
      this.secrets.clear();
      this.drafts.set([]);
      this.text = '';
    });
  }

  /**
   * Returns undefined if no value is stored. Secrets are only in memory, so after a reload it also
   * returns undefined for them.
   */
  get(key: string | undefined, name: string): { value: unknown } | undefined {
    const stored = this.storedValue(key, name);
    return stored && 'secret' in stored ? this.secrets.get(stored.secret) : stored;
  }

  /** Returns whether the user entered a secret that a reload has deleted. */
  wasLostOnReload(key: string | undefined, name: string) {
    return !!this.storedValue(key, name) && !this.get(key, name);
  }

  /** Returns whether the draft contains any values. `startNewDraft` may leave an empty draft. */
  hasDraft(key: string) {
    return this.drafts().some((each) => each.key === key && Object.keys(each.values).length);
  }

  set(key: string, name: string, value: unknown, memoryOnly: boolean) {
    let stored: StoredValue = { value };
    if (memoryOnly) {
      stored = { secret: `${Date.now()}-${Math.random()}` };
      this.secrets.set(stored.secret, { value });
    }
    this.change(key, { values: { ...this.find(key)[0]?.values, [name]: stored } });
  }

  /**
   * Clears the draft because the user starts the action from scratch. Call this wherever an action
   * begins: in menus, at buttons such as "Add", "Remove", "Create" and "Edit", and after selecting
   * the user that an action changes.
   *
   * A page can't do this when it opens. It also opens when the user continues an action, and then
   * the draft must stay.
   */
  startNewDraft(key: string) {
    const [draft] = this.find(key);
    if (!draft) return;
    // Keep the values only if a request to create a record got no response. The record may not
    // exist, and the user may want to try again. In all other cases, clear the values. On a page
    // that edits a record, they would look like saved values.
    const isToShow = draft.isNew && draft.unanswered?.length;
    this.change(key, isToShow ? { unanswered: [] } : { values: {}, sentBy: undefined });
  }

  /** Opens the page of an action, and clears its draft first. */
  navigateWithNewDraft(commands: readonly unknown[], extras?: NavigationExtras) {
    const address = this.router.createUrlTree(commands, extras);
    this.startNewDraft(pathOf(this.router.serializeUrl(address)));
    return this.router.navigateByUrl(address);
  }

  /**
   * Returns whether the page was reloaded before a response arrived, so that the outcome of the
   * request is unknown. Returns true only once per request.
   */
  wasInterruptedByReload(key: string) {
    const { sentBy = performance.timeOrigin } = this.find(key)[0] ?? {};
    if (sentBy === performance.timeOrigin) return false;
    this.change(key, { sentBy: undefined });
    return true;
  }

  /** Deletes the draft after the action was carried out or canceled. */
  delete(key: string) {
    const [draft, others] = this.find(key);
    if (draft) this.write(others);
  }

  unconfirmedDrafts(key: string | undefined) {
    return this.find(key)[0]?.unanswered ?? [];
  }

  /**
   * Marks the draft before the request is sent, and removes the mark when a response arrives. If
   * there is no response, or if a reload interrupts the request, the mark remains.
   */
  trackResponse<Reply>(key: string, isNew = false): MonoTypeOperatorFunction<Reply> {
    return (call) =>
      defer(() => {
        const { values = {}, unanswered = [] } = this.find(key)[0] ?? {};
        const sent = [...unanswered, values];
        this.change(key, { sentBy: performance.timeOrigin, unanswered: sent, isNew });
        const settle = (answer: unknown) => {
          // Don't restore a draft that was deleted before the response arrived, for example by a
          // logout.
          if (answer instanceof NoResponse || !this.find(key)[0]) return;
          this.change(key, { sentBy: undefined, unanswered });
        };
        return call.pipe(tap<Reply>({ next: settle, error: settle }));
      });
  }

  private storedValue(key: string | undefined, name: string) {
    return this.drafts().find((each) => each.key === key)?.values[name];
  }

  private change(key: string, changes: Partial<StoredDraft>) {
    const [draft = { key, values: {} }, others] = this.find(key);
    this.write([{ ...draft, ...changes }, ...others]);
  }

  private find(key: string | undefined) {
    this.read();
    const drafts = untracked(this.drafts);
    return [
      drafts.find((each) => each.key === key),
      drafts.filter((each) => each.key !== key),
    ] as const;
  }

  private read() {
    const text = this.storage.localGet(StorageKeys.DRAFTS, false) ?? '';
    if (text === this.text) return;
    this.text = text;
    this.drafts.set(this.storage.localGet<StoredDraft[]>(StorageKeys.DRAFTS) ?? []);
  }

  private write(drafts: readonly StoredDraft[]) {
    this.drafts.set(drafts);
    this.text = JSON.stringify(drafts);
    try {
      this.storage.localSet(StorageKeys.DRAFTS, this.text);
    } catch {
      // The tab's storage is full. Store an empty list, so that a reload doesn't restore outdated
      // values.
      this.text = '[]';
      this.storage.localSet(StorageKeys.DRAFTS, this.text);
    }
    const held = new Set(
      drafts.flatMap(({ values }) =>
        Object.values(values).map((stored) => stored && 'secret' in stored && stored.secret),
      ),
    );
    for (const secret of this.secrets.keys()) if (!held.has(secret)) this.secrets.delete(secret);
  }
}

export type SavedDraft = ReturnType<typeof savedDraft>;

/**
 * Saves what the user enters on a page for an action. The input is restored when the user returns
 * or reloads the page, until the action is carried out.
 *
 * `key` identifies the action and its user or record. By default, it's the page's address without
 * the query. While `key` returns undefined, nothing is stored. To start the same action from
 * scratch, use `startNewDraft` or `navigateWithNewDraft` of `DraftStore`. `onInput` is called
 * before each value is stored.
 *
 * If the user reloads the page while the action's request is still running, the outcome is unknown.
 * The page then shows a message after the reload.
 *
 * Must be called in an injection context.
 */
export function savedDraft(key: () => string | undefined = ownAddress(), onInput?: () => unknown) {
  const store = inject(DraftStore);
  // Inject `UtilityService` only when there is a message to show. Most services that use drafts
  // need no dialogs.
  const injector = inject(Injector);
  effect(() => {
    const draftKey = key();
    if (draftKey !== undefined && store.wasInterruptedByReload(draftKey))
      void injector.get(UtilityService).displayErrorAlert(AppMessages.NO_ANSWER);
  });
  return {
    /**
     * Returns a signal with the user's input. Until the user has entered something, the signal
     * follows `defaultValue`, which may change while data loads. Set the signal only in response to
     * user input.
     *
     * Values are stored as JSON. Set `memoryOnly` for secrets, and for values that JSON can't
     * represent, such as files. After a reload, such a field has its default value again.
     *
     * If a secret is only valid for a selected item, such as a password for an account, store the
     * secret and the selection in one field. A reload then resets both.
     */
    field<Value>(
      name: string,
      defaultValue: () => Value,
      { memoryOnly = false } = {},
    ): WritableSignal<Value> {
      const enteredValue = computed(() => store.get(key(), name));
      const field = linkedSignal(() =>
        enteredValue() ? (enteredValue()!.value as Value) : defaultValue(),
      );
      const setField = field.set.bind(field);
      const set = (value: Value) => {
        onInput?.();
        const draftKey = untracked(key);
        if (draftKey === undefined) setField(value);
        else store.set(draftKey, name, value, memoryOnly);
      };
      return Object.assign(field, {
        set,
        update: (change: (value: Value) => Value) => set(change(untracked(field))),
      });
    },
    /**
     * Returns whether a reload has deleted a secret that the user entered in this field. The user
     * must then enter it again.
     */
    wasLostOnReload: (name: string) => store.wasLostOnReload(key(), name),
    /**
     * Tracks the request that carries out the action. If no response arrives, the server may have
     * saved the values.
     *
     * Set `isNew` if the action creates a record. If no response arrives, the record may not exist.
     * The page then shows the entered values again when the user next starts this action.
     */
    trackResponse: <Reply>(isNew = false) => store.trackResponse<Reply>(untracked(key)!, isNew),
    /**
     * Returns the values of all requests that got no response. The server may have saved them, even
     * if the loaded record shows other values. So a page that sends only changed fields must also
     * compare its fields with these values.
     */
    unconfirmedValues: <Value>(name: string) =>
      store
        .unconfirmedDrafts(untracked(key))
        .flatMap(({ [name]: stored }) =>
          stored && 'value' in stored ? [stored.value as Value] : [],
        ),
    /** Deletes the draft after the action was carried out or canceled. */
    clear() {
      const draftKey = untracked(key);
      if (draftKey !== undefined) store.delete(draftKey);
    },
  };
}

const pathOf = (address: string) => address.split('?')[0];

function ownAddress() {
  const path = pathOf(inject(Router).url);
  return () => path;
}
