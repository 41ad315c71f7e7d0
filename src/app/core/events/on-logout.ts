import { DestroyRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { filter, skip } from 'rxjs';
import { EventService, SessionEvent } from './event.service';

/**
 * Calls `forget` when the user signs out, so that a service can delete the user's data. If the
 * session expires, the data stays until another user uses the tab.
 *
 * Must be called in an injection context.
 */
export function onLogout(forget: () => void) {
  sessionEvents(SessionEvent.Logout)
    .pipe(takeUntilDestroyed(inject(DestroyRef)))
    .subscribe(forget);
}

/**
 * Emits session events of the given kinds. Skips the event that was emitted before the
 * subscription. Must be called in an injection context.
 */
export function sessionEvents(...kinds: SessionEvent[]) {
  return inject(EventService).sessionUpdate.pipe(
    skip(1),
    filter((event) => event !== undefined && kinds.includes(event)),
  );
}
