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
  about: string;
  choices: Partial<Record<string, StoredValue>>;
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
  unanswered?: readonly StoredDraft['choices'][];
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
  get(about: string | undefined, name: string): { value: unknown } | undefined {
    const choice = this.choice(about, name);
    return choice && 'secret' in choice ? this.secrets.get(choice.secret) : choice;
  }

  /** Returns whether the user entered a secret that a reload has deleted. */
  wasLostOnReload(about: string | undefined, name: string) {
    return !!this.choice(about, name) && !this.get(about, name);
  }

  /** Returns whether the draft contains any values. `startNewDraft` may leave an empty draft. */
  hasDraft(about: string) {
    return this.drafts().some((each) => each.about === about && Object.keys(each.choices).length);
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
   * Clears the draft because the user starts the action from scratch. Call this wherever an action
   * begins: in menus, at buttons such as "Add", "Remove", "Create" and "Edit", and after selecting
   * the user that an action changes.
   *
   * A page can't do this when it opens. It also opens when the user continues an action, and then
   * the draft must stay.
   */
  startNewDraft(about: string) {
    const [draft] = this.find(about);
    if (!draft) return;
    // Keep the values only if a request to create a record got no response. The record may not
    // exist, and the user may want to try again. In all other cases, clear the values. On a page
    // that edits a record, they would look like saved values.
    const isToShow = draft.isNew && draft.unanswered?.length;
    this.change(about, isToShow ? { unanswered: [] } : { choices: {}, sentBy: undefined });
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
  wasInterruptedByReload(about: string) {
    const { sentBy = performance.timeOrigin } = this.find(about)[0] ?? {};
    if (sentBy === performance.timeOrigin) return false;
    this.change(about, { sentBy: undefined });
    return true;
  }

  /** Deletes the draft after the action was carried out or canceled. */
  delete(about: string) {
    const [draft, others] = this.find(about);
    if (draft) this.write(others);
  }

  unconfirmedDrafts(about: string | undefined) {
    return this.find(about)[0]?.unanswered ?? [];
  }

  /**
   * Marks the draft before the request is sent, and removes the mark when a response arrives. If
   * there is no response, or if a reload interrupts the request, the mark remains.
   */
  trackResponse<Reply>(about: string, isNew = false): MonoTypeOperatorFunction<Reply> {
    return (call) =>
      defer(() => {
        const { choices = {}, unanswered = [] } = this.find(about)[0] ?? {};
        const sent = [...unanswered, choices];
        this.change(about, { sentBy: performance.timeOrigin, unanswered: sent, isNew });
        const settle = (answer: unknown) => {
          // Don't restore a draft that was deleted before the response arrived, for example by a
          // logout.
          if (answer instanceof NoResponse || !this.find(about)[0]) return;
          this.change(about, { sentBy: undefined, unanswered });
        };
        return call.pipe(tap<Reply>({ next: settle, error: settle }));
      });
  }

  private choice(about: string | undefined, name: string) {
    return this.drafts().find((each) => each.about === about)?.choices[name];
  }

  private change(about: string, changes: Partial<StoredDraft>) {
    const [draft = { about, choices: {} }, others] = this.find(about);
    this.write([{ ...draft, ...changes }, ...others]);
  }

  private find(about: string | undefined) {
    this.read();
    const drafts = untracked(this.drafts);
    return [
      drafts.find((each) => each.about === about),
      drafts.filter((each) => each.about !== about),
    ] as const;
  }

  private read() {
    const text = this.storage.localGet(StorageKeys.CHOICES, false) ?? '';
    if (text === this.text) return;
    this.text = text;
    this.drafts.set(this.storage.localGet<StoredDraft[]>(StorageKeys.CHOICES) ?? []);
  }

  private write(drafts: readonly StoredDraft[]) {
    this.drafts.set(drafts);
    this.text = JSON.stringify(drafts);
    try {
      this.storage.localSet(StorageKeys.CHOICES, this.text);
    } catch {
      // The tab's storage is full. Store an empty list, so that a reload doesn't restore outdated
      // values.
      this.text = '[]';
      this.storage.localSet(StorageKeys.CHOICES, this.text);
    }
    const held = new Set(
      drafts.flatMap(({ choices }) =>
        Object.values(choices).map((choice) => choice && 'secret' in choice && choice.secret),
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
 * `about` identifies the action and its user or record. By default, it's the page's address without
 * the query. While `about` returns undefined, nothing is stored. To start the same action from
 * scratch, use `startNewDraft` or `navigateWithNewDraft` of `DraftStore`. `onChoice` is called
 * before each value is stored.
 *
 * If the user reloads the page while the action's request is still running, the outcome is unknown.
 * The page then shows a message after the reload.
 *
 * Must be called in an injection context.
 */
export function savedDraft(
  about: () => string | undefined = ownAddress(),
  onChoice?: () => unknown,
) {
  const store = inject(DraftStore);
  // Inject `UtilityService` only when there is a message to show. Most services that use drafts
  // need no dialogs.
  const injector = inject(Injector);
  effect(() => {
    const subject = about();
    if (subject !== undefined && store.wasInterruptedByReload(subject))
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
      const enteredValue = computed(() => store.get(about(), name));
      const field = linkedSignal(() =>
        enteredValue() ? (enteredValue()!.value as Value) : defaultValue(),
      );
      const setField = field.set.bind(field);
      const set = (value: Value) => {
        onChoice?.();
        const subject = untracked(about);
        if (subject === undefined) setField(value);
        else store.set(subject, name, value, memoryOnly);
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
    wasLostOnReload: (name: string) => store.wasLostOnReload(about(), name),
    /**
     * Tracks the request that carries out the action. If no response arrives, the server may have
     * saved the values.
     *
     * Set `isNew` if the action creates a record. If no response arrives, the record may not exist.
     * The page then shows the entered values again when the user next starts this action.
     */
    trackResponse: <Reply>(isNew = false) => store.trackResponse<Reply>(untracked(about)!, isNew),
    /**
     * Returns the values of all requests that got no response. The server may have saved them, even
     * if the loaded record shows other values. So a page that sends only changed fields must also
     * compare its fields with these values.
     */
    unconfirmedValues: <Value>(name: string) =>
      store
        .unconfirmedDrafts(untracked(about))
        .flatMap(({ [name]: choice }) =>
          choice && 'value' in choice ? [choice.value as Value] : [],
        ),
    /** Deletes the draft after the action was carried out or canceled. */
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
