import { DestroyRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { filter, skip } from 'rxjs';
import { EventService, SessionEvent } from './event.service';

/**
 * For whoever keeps something of a person: it goes when they sign out. After the server has ended their session it
 * goes only when somebody else comes. Call it while being constructed.
 */
export function onLogout(forget: () => void) {
  sessionEvents(SessionEvent.Logout)
    .pipe(takeUntilDestroyed(inject(DestroyRef)))
    .subscribe(forget);
}

/** Those of some kinds, from now on. Call it where `inject` works. */
export function sessionEvents(...kinds: SessionEvent[]) {
  return inject(EventService).sessionUpdate.pipe(
    skip(1),
    filter((event) => event !== undefined && kinds.includes(event)),
  );
}
