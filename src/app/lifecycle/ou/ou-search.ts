import { computed, DestroyRef, inject, signal } from '@angular/core';
import { map, Subscription } from 'rxjs';
import { hideKeyboard } from '../../core/device/has-keyboard';
import { onLeave } from '../../core/events/on-screen';
import { failureText } from '../../core/http/outcome';
import type { LifecycleFlow } from '../lifecycle-flow';
import { isOuNotFound, MoveOuService, type OuRecord } from './move-ou.service';

const PAUSE = 700;

export type OuSearch = ReturnType<typeof ouSearch>;

/** A field in which a unit of the target's domain is searched for and picked. Call it while being constructed. */
export function ouSearch(flow: LifecycleFlow, onFound?: () => void) {
  const moveouService = inject(MoveOuService);
  const text = flow.draft.field('ouText', () => '');
  /** What was copied often has a blank behind it. In the field it stays: another word may follow. */
  const name = computed(() => text().trim());
  const answer = flow.resetForEachPerson<{ ous?: OuRecord[]; failure?: string } | undefined>(
    () => undefined,
  );
  const selectedOu = flow.draft.field<OuRecord | undefined>('pickedOu', () => undefined);
  const isPending = signal(false);
  let pause: ReturnType<typeof setTimeout> | undefined;
  let request = Subscription.EMPTY;

  function stop() {
    clearTimeout(pause);
    request.unsubscribe();
    isPending.set(false);
  }

  function reset() {
    stop();
    selectedOu.set(undefined);
    answer.set(undefined);
  }

  function search() {
    if (!name()) return reset();
    const { domain, userId } = flow.target();
    const showResult = (ous?: OuRecord[], failure?: string) => {
      answer.set({ ous, failure });
      isPending.set(false);
      if (ous?.length) onFound?.();
    };
    request = moveouService
      .searchOU(domain, userId, name())
      .pipe(map((found) => found.filter((ou) => ou.distinguishedName && ou.canonicalName)))
      .subscribe({
        next: showResult,
        error: (error: unknown) =>
          isOuNotFound(error) ? showResult([]) : showResult(undefined, failureText(error)),
      });
  }

  onLeave(stop);
  inject(DestroyRef).onDestroy(stop);

  return {
    text: text.asReadonly(),
    name,
    /** Of the last search: the units, or why they are unknown. */
    answer: answer.asReadonly(),
    ous: computed(() => answer()?.ous ?? []),
    /** It stays when the text changes: whether it still counts is for the page to say. */
    selectedOu,
    /** From a keystroke to the answer. */
    isPending: isPending.asReadonly(),

    /** Searches once the person pauses. Only the last text is answered. */
    type(typed: string) {
      stop();
      text.set(typed);
      isPending.set(true);
      pause = setTimeout(search, PAUSE);
    },

    retry() {
      stop();
      answer.set(undefined);
      isPending.set(true);
      search();
    },

    /** Drops a search that hasn't been sent yet. */
    cancelUnsentSearch() {
      if (request.closed) stop();
    },

    pick(ou: OuRecord) {
      reset();
      selectedOu.set(ou);
      text.set(ou.canonicalName);
    },

    /** Forgets the pick and the results. */
    forget: reset,

    clear() {
      reset();
      text.set('');
    },

    hideKeyboard,
  };
}
