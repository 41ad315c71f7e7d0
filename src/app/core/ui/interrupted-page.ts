import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { SessionEvent } from '../events/event.service';
import { sessionEvents } from '../events/on-logout';
import { PAGE_RESUMED } from '../events/on-screen';

const ENTER = 'ionViewWillEnter';
const LEAVE = 'ionViewWillLeave';
/** Dialogs enter and leave, too. */
const PAGE = 'app-split-layout ion-router-outlet > .ion-page';

/**
 * Where the server ends a session, the sign-in page covers what the person was doing. A page on which they had begun
 * something doesn't hear of that: it would forget what they have typed and chosen. It is told to leave once they go
 * elsewhere after all, or somebody else comes. Any other page is left as always, and loads anew. Until `ended`.
 */
export function preserveInterruptedPage(ended: AbortSignal) {
  let isBegun = false;
  let isAwaited = false;
  let kept: Element | null = null;

  function letGo() {
    const page = kept;
    kept = null;
    page?.dispatchEvent(new CustomEvent(LEAVE));
  }

  function enter(event: Event) {
    if (!(event.target as Element).matches(PAGE)) return;
    isBegun = isAwaited && event.target === kept;
    if (!isAwaited) return;
    isAwaited = false;
    if (!isBegun) return letGo();
    event.stopPropagation();
    kept!.dispatchEvent(new CustomEvent(PAGE_RESUMED));
    kept = null;
  }

  // The window hears of everything ahead of the page and whoever follows it.
  const options = { capture: true, signal: ended };
  for (const type of ['input', 'click']) addEventListener(type, () => (isBegun = true), options);
  addEventListener(ENTER, enter, options);
  addEventListener(LEAVE, (event) => event.target === kept && event.stopPropagation(), options);

  sessionEvents(SessionEvent.Expired, SessionEvent.Login, SessionEvent.Logout)
    .pipe(takeUntilDestroyed())
    .subscribe((event) => {
      isAwaited = event === SessionEvent.Login;
      if (event === SessionEvent.Logout) letGo();
      if (event === SessionEvent.Expired)
        kept = isBegun ? document.querySelector(`${PAGE}:not(.ion-page-hidden)`) : null;
    });
}
