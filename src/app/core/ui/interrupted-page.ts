import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { SessionEvent } from '../events/event.service';
import { sessionEvents } from '../events/on-logout';
import { PAGE_RESUMED } from '../events/on-screen';

const ENTER = 'ionViewWillEnter';
const LEAVE = 'ionViewWillLeave';
/** Selector for pages. Doesn't match dialogs, which also fire the two events above. */
const PAGE = 'app-split-layout ion-router-outlet > .ion-page';

/**
 * Preserves the page on which the session expired, if the user had begun to enter something there.
 *
 * A page deletes its input when it receives the leave event. So this function holds back that event
 * while the sign-in page is displayed. The page receives the event later, if the user opens another
 * page after signing in, or if another user signs in.
 *
 * If the user hadn't entered anything, the page receives the event at once. It loads its data again
 * after the user has signed in.
 *
 * The listeners are removed when `ended` aborts.
 */
export function preserveInterruptedPage(ended: AbortSignal) {
  let hasInput = false;
  let hasSignedInAgain = false;
  let preservedPage: Element | null = null;

  function leavePreservedPage() {
    const page = preservedPage;
    preservedPage = null;
    page?.dispatchEvent(new CustomEvent(LEAVE));
  }

  function enter(event: Event) {
    if (!(event.target as Element).matches(PAGE)) return;
    hasInput = hasSignedInAgain && event.target === preservedPage;
    if (!hasSignedInAgain) return;
    hasSignedInAgain = false;
    if (!hasInput) return leavePreservedPage();
    event.stopPropagation();
    preservedPage!.dispatchEvent(new CustomEvent(PAGE_RESUMED));
    preservedPage = null;
  }

  // Listen on the window, because its listeners run first. They can then hold back an event from
  // the page and its components.
  const options = { capture: true, signal: ended };
  for (const type of ['input', 'click']) addEventListener(type, () => (hasInput = true), options);
  addEventListener(ENTER, enter, options);
  addEventListener(
    LEAVE,
    (event) => event.target === preservedPage && event.stopPropagation(),
    options,
  );

  sessionEvents(SessionEvent.Expired, SessionEvent.Login, SessionEvent.Logout)
    .pipe(takeUntilDestroyed())
    .subscribe((event) => {
      hasSignedInAgain = event === SessionEvent.Login;
      if (event === SessionEvent.Logout) leavePreservedPage();
      if (event === SessionEvent.Expired)
        preservedPage = hasInput ? document.querySelector(`${PAGE}:not(.ion-page-hidden)`) : null;
    });
}
