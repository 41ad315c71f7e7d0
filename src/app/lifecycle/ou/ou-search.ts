import { DestroyRef, inject, signal } from '@angular/core';
import { map, Subscription } from 'rxjs';
import { PhoneShell } from '../../core/device/phone-shell';
import { onLeave } from '../../core/events/on-screen';
import type { LifecycleFlow } from '../lifecycle-flow';
import { MoveOuService, type OuRecord } from './move-ou.service';

const PAUSE = 700;

/** A field in which a unit of the target's domain is searched for and picked. Call it while being constructed. */
export function ouSearch(flow: LifecycleFlow, onAnswer?: (found: OuRecord[] | undefined) => void) {
  const moveouService = inject(MoveOuService);
  const { isPhone } = inject(PhoneShell);
  const text = flow.ofPerson(() => '');
  const ous = flow.ofPerson<OuRecord[]>(() => []);
  const selectedOu = flow.ofPerson<OuRecord | undefined>(() => undefined);
  const isPending = signal(false);
  let pause: ReturnType<typeof setTimeout> | undefined;
  let request = Subscription.EMPTY;

  function stop() {
    clearTimeout(pause);
    request.unsubscribe();
    isPending.set(false);
  }

  function forget() {
    stop();
    selectedOu.set(undefined);
    ous.set([]);
  }

  function search() {
    if (!text()) return forget();
    const { domain, userId } = flow.target();
    const take = (found?: OuRecord[]) => {
      ous.set(found ?? []);
      isPending.set(false);
      onAnswer?.(found);
    };
    request = moveouService
      .searchOU(domain, userId, text())
      .pipe(map((found) => found.filter((ou) => ou.distinguishedName && ou.canonicalName)))
      .subscribe({ next: take, error: () => take() });
  }

  onLeave(stop);
  inject(DestroyRef).onDestroy(stop);

  return {
    text: text.asReadonly(),
    ous: ous.asReadonly(),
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

    /** Drops a search that hasn't been sent yet. */
    dropUnsent() {
      if (request.closed) stop();
    },

    pick(ou: OuRecord) {
      forget();
      selectedOu.set(ou);
      text.set(ou.canonicalName);
    },

    /** Forgets the pick and the results. */
    forget,

    clear() {
      forget();
      text.set('');
    },

    hideKeyboard({ target }: Event) {
      if (isPhone) (target as HTMLElement).blur();
    },
  };
}
