import {
  computed,
  inject,
  linkedSignal,
  Service,
  signal,
  untracked,
  type WritableSignal,
} from '@angular/core';
import { NavigationStart, Router } from '@angular/router';
import { filter } from 'rxjs';
import { onLogout } from '../events/on-logout';
import { StorageKeys } from '../vocabulary/storage-keys';
import { StorageService } from './storage.service';

/** One of a secret names what only the memory holds. */
type Choice = { value: unknown } | { secret: string };

interface Subject {
  about: string;
  choices: Partial<Record<string, Choice>>;
}

/**
 * So many actions are kept as somebody may have begun and come back to. An approver chooses dates for a whole list of
 * requests before the first is decided: an account whose date is forgotten would be deleted now.
 */
const MOST = 50;

/** Holds for this tab what somebody has chosen. Pages read and set it through `keptChoices`. */
@Service()
export class Choices {
  private readonly storage = inject(StorageService);
  private text = '';
  /** The one that changed last comes first. */
  private readonly kept = signal<readonly Subject[]>([]);
  /** By names that no other secret gets, so that only whoever has the choice itself finds it. */
  private readonly secrets = new Map<string, { value: unknown }>();

  constructor() {
    this.read();
    // Each session has its own, and begins and ends with another page.
    inject(Router)
      .events.pipe(filter((event) => event instanceof NavigationStart))
      .subscribe(() => this.read());
    onLogout(() => this.secrets.clear());
  }

  /** Undefined until it was made, and for a secret that a reload has taken. */
  made(about: string | undefined, name: string): { value: unknown } | undefined {
    const choice = this.choice(about, name);
    return choice && 'secret' in choice ? this.secrets.get(choice.secret) : choice;
  }

  /** Whether it was made, and was a secret that a reload has taken. */
  isLost(about: string | undefined, name: string) {
    return !!this.choice(about, name) && !this.made(about, name);
  }

  /** Whether anything was chosen for it. */
  hasAny(about: string) {
    return this.kept().some((each) => each.about === about);
  }

  make(about: string, name: string, value: unknown, isSecret: boolean) {
    this.read();
    let choice: Choice = { value };
    if (isSecret) {
      choice = { secret: `${Date.now()}-${Math.random()}` };
      this.secrets.set(choice.secret, { value });
    }
    const [former, others] = this.find(about);
    this.write([{ about, choices: { ...former?.choices, [name]: choice } }, ...others]);
  }

  /** The action was carried out, or its person or record was picked anew. */
  end(about: string) {
    this.read();
    const [former, others] = this.find(about);
    if (former) this.write(others);
  }

  /** The same for all subjects that begin like this. */
  endAll(beginning: string) {
    this.read();
    const kept = untracked(this.kept);
    const left = kept.filter(({ about }) => !about.startsWith(beginning));
    if (left.length < kept.length) this.write(left);
  }

  private choice(about: string | undefined, name: string) {
    return this.kept().find((each) => each.about === about)?.choices[name];
  }

  private find(about: string) {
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
    this.kept.set(this.storage.localGet<Subject[]>(StorageKeys.CHOICES) ?? []);
  }

  private write(all: readonly Subject[]) {
    const kept = all.slice(0, MOST);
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

export type KeptChoices = ReturnType<typeof keptChoices>;

/**
 * What somebody chooses and types on a page for an action. It comes back with the page, whatever way they leave and
 * return, also by a reload, until the action was carried out. Call it while being constructed.
 *
 * `about` names what is chosen for: the action, and its person or record. Without one, nothing is kept. Another
 * text is another action, which begins anew. Where somebody picks that person or record, also the same one again,
 * `end` of `Choices` makes it begin anew too. `onChoice` is told before each choice is kept.
 */
export function keptChoices(about: () => string | undefined, onChoice?: () => unknown) {
  const store = inject(Choices);
  return {
    /**
     * Shows what `proposal` gives, which may change as answers come, until the person has chosen; from then on, what
     * they chose. Set it only to that. It is kept as JSON. Secrets, and what JSON can't hold, such as files, stay in
     * memory: after a reload the proposal is back, so a secret belongs into one choice with what is ticked for it.
     */
    of<Value>(
      name: string,
      proposal: () => Value,
      { isSecret = false } = {},
    ): WritableSignal<Value> {
      const made = computed(() => store.made(about(), name));
      const shown = linkedSignal(() => (made() ? (made()!.value as Value) : proposal()));
      const setShown = shown.set.bind(shown);
      const set = (value: Value) => {
        onChoice?.();
        const subject = untracked(about);
        if (subject === undefined) setShown(value);
        else store.make(subject, name, value, isSecret);
      };
      return Object.assign(shown, {
        set,
        update: (change: (value: Value) => Value) => set(change(untracked(shown))),
      });
    },
    /** Whether it was chosen, and was a secret that a reload has taken: its step has to be taken again. */
    isLost: (name: string) => store.isLost(about(), name),
    /** Forgets all of it, once the action was carried out. */
    end() {
      const subject = untracked(about);
      if (subject !== undefined) store.end(subject);
    },
  };
}
