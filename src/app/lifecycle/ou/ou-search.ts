import { computed, DestroyRef, inject, signal } from '@angular/core';
import { map, Subscription } from 'rxjs';
import { hideKeyboard } from '../../core/device/has-keyboard';
import { onPageLeave } from '../../core/events/on-screen';
import { failureText } from '../../core/http/outcome';
import type { LifecycleFlow } from '../lifecycle-flow';
import { isOuNotFound, MoveOuService, type OuRecord } from './move-ou.service';

const PAUSE = 700;

export type OuSearch = ReturnType<typeof ouSearch>;

/**
 * Searches for organizational units in the domain of the selected user, and stores which unit was
 * selected. Call this function while the page is being constructed.
 */
export function ouSearch(flow: LifecycleFlow, onFound?: () => void) {
  const moveouService = inject(MoveOuService);
  const text = flow.draft.field('ouText', () => '');
  /**
   * Search text without surrounding spaces, because copied text often ends with a space. The field
   * keeps the spaces, because the user may be about to type another word.
   */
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

  onPageLeave(stop);
  inject(DestroyRef).onDestroy(stop);

  return {
    text: text.asReadonly(),
    name,
    /** Result of the last search: the organizational units, or an error message. */
    answer: answer.asReadonly(),
    ous: computed(() => answer()?.ous ?? []),
    /**
     * The selected organizational unit. It isn't cleared when the user changes the text, so the
     * page must check whether it still matches the text.
     */
    selectedOu,
    /** True from the first keystroke until the response arrives. */
    isPending: isPending.asReadonly(),

    /** Searches when the user stops typing. Cancels the search for the previous text. */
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

    /** Cancels the search if its request hasn't been sent yet. */
    cancelUnsentSearch() {
      if (request.closed) stop();
    },

    /** Selects an organizational unit, and shows its name in the search field. */
    selectUnit(ou: OuRecord) {
      reset();
      selectedOu.set(ou);
      text.set(ou.canonicalName);
    },

    clearSearch() {
      reset();
      text.set('');
    },

    hideKeyboard,
  };
}
