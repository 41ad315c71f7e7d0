import { ChangeDetectorRef, computed, DestroyRef, effect, ElementRef, inject } from '@angular/core';
import { Router } from '@angular/router';
import { filter, type Subscription } from 'rxjs';
import { EventService, SessionEvent } from './event.service';
import { layOnPage, liftFromPage, stepsSoFar } from './history-steps';

/**
 * Follows something while the page is on screen. Ionic keeps pages alive below the one on show, where
 * they must not react. Call it while the page is being constructed.
 */
export function whileOnScreen(follow: () => Subscription) {
  const { nativeElement: page } = inject<ElementRef<HTMLElement>>(ElementRef);
  let following: Subscription | undefined;
  const end = () => following?.unsubscribe();
  page.addEventListener('ionViewWillEnter', () => {
    end();
    following = follow();
  });
  page.addEventListener('ionViewWillLeave', end);
  inject(DestroyRef).onDestroy(end);
}

/**
 * Tells a page, or any component within one, when that page comes on screen and when it is left. Call it while
 * the component is being constructed.
 */
export function onScreenChange(follow: (isOnScreen: boolean) => void) {
  const { nativeElement: host } = inject<ElementRef<HTMLElement>>(ElementRef);
  const ended = new AbortController();
  const listener = ({ target, type }: Event) => {
    if ((target as Node).contains(host)) follow(type === 'ionViewWillEnter');
  };
  // These events don't bubble, and a component doesn't know its page while it is being constructed.
  for (const type of ['ionViewWillEnter', 'ionViewWillLeave']) {
    document.addEventListener(type, listener, { capture: true, signal: ended.signal });
  }
  inject(DestroyRef).onDestroy(() => ended.abort());
}

/** Lets the page on screen begin as if it had been left and opened: no step leads from an address to the same one. */
export function enterAgain() {
  const pages = 'app-split-layout ion-router-outlet > .ion-page:not(.ion-page-hidden)';
  const page = document.querySelector(pages);
  for (const type of ['ionViewWillLeave', 'ionViewWillEnter', 'ionViewDidEnter'])
    page?.dispatchEvent(new CustomEvent(type));
}

/** What a page hears that stayed as it was while its person had to sign in again. */
export const RESUMED = 'pageResumed';

/** For what has failed by the session's end, and is to be loaded again. Call it while being constructed. */
export function onResumed(reload: () => void) {
  const host = inject<ElementRef<HTMLElement>>(ElementRef, { optional: true });
  const listener = ({ target }: Event) =>
    (!host || (target as Node).contains(host.nativeElement)) && reload();
  document.addEventListener(RESUMED, listener, true);
  inject(DestroyRef).onDestroy(() => document.removeEventListener(RESUMED, listener, true));
}

/**
 * For a step that comes after an answer, such as opening the next page: whoever has gone elsewhere meanwhile
 * stays there. Call this while the page is being constructed: `visit = sameVisit()`. Then `isHere = visit()` when the
 * work begins, and `isHere()` says later whether the page was not left since.
 */
export function sameVisit() {
  let changes = 0;
  onScreenChange(() => changes++);
  return () => {
    const begun = changes;
    return () => changes === begun;
  };
}

/**
 * As `sameVisit`, for rows that open only after an answer: of several that were pressed meanwhile, the last one
 * counts. Call it while the page is being constructed.
 */
export function lastPress() {
  const router = inject(Router);
  const visit = sameVisit();
  let presses = 0;
  return () => {
    // The page of the one before may be on its way already.
    router.currentNavigation()?.abort();
    const press = ++presses;
    const isStillHere = visit();
    return () => press === presses && isStillHere() && !router.currentNavigation();
  };
}

/**
 * Forgets what was typed into a page when it is left. Below the next page nothing redraws it, and
 * passwords would stay in their fields. Call it while the page is being constructed.
 */
export function onLeave(forget: () => void) {
  const { nativeElement: page } = inject<ElementRef<HTMLElement>>(ElementRef);
  const view = inject(ChangeDetectorRef);
  page.addEventListener('ionViewWillLeave', () => {
    forget();
    view.detectChanges();
  });
}

/**
 * What the header's back button does on this page. The browser's Back does the same while `isFurther`: at a later step
 * of a page's own, it would leave with all that was chosen. Call it while the page is being constructed.
 */
export function onBack(step: () => void, isFurther?: () => boolean) {
  const events = inject(EventService);
  if (isFurther) {
    const { nativeElement: page } = inject<ElementRef<HTMLElement>>(ElementRef);
    // From one later step to the next, it stays below a message that has come over it.
    const isLaid = computed(isFurther);
    const lay = () => (isLaid() ? layOnPage(page, step, stepsSoFar()) : liftFromPage(page));
    effect(lay);
    // It may be somewhere else in the history now.
    onScreenChange((isOnScreen) => isOnScreen && lay());
    inject(DestroyRef).onDestroy(() => liftFromPage(page));
  }
  whileOnScreen(() =>
    events.sessionUpdate.pipe(filter((event) => event === SessionEvent.BackPage)).subscribe(step),
  );
}
