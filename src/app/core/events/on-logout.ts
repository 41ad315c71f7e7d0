import { DestroyRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { filter, skip } from 'rxjs';
import { EventService, SessionEvent } from './event.service';

/** For whoever keeps something of a person: it goes when they sign out. Call it while being constructed. */
export function onLogout(forget: () => void) {
  inject(EventService)
    .sessionUpdate.pipe(
      skip(1),
      filter((event) => event === SessionEvent.Logout),
      takeUntilDestroyed(inject(DestroyRef)),
    )
    .subscribe(forget);
}
