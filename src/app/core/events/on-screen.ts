import {
  ChangeDetectorRef,
  computed,
  DestroyRef,
  effect,
  ElementRef,
  inject,
  signal,
} from '@angular/core';
import { Router } from '@angular/router';
import { filter, type Subscription } from 'rxjs';
import { EventService, SessionEvent } from './event.service';
import { addLayer, removeLayer, historyPosition } from './history-steps';
import { createPageCheck } from './page-check';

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

/** Whether its page is on screen, for a page or any component within one. Call it while being constructed. */
export function onScreen() {
  const isOnScreen = signal(true);
  onScreenChange((isNow) => isOnScreen.set(isNow));
  return isOnScreen.asReadonly();
}

/** Tells the same when the page comes or is left, for what must happen then. Call it while being constructed. */
export function onScreenChange(follow: (isOnScreen: boolean) => void) {
  onPageEvent('ionViewWillEnter', () => follow(true));
  onPageEvent('ionViewWillLeave', () => follow(false));
}

function onPageEvent(type: string, follow: () => void) {
  const host = inject<ElementRef<HTMLElement>>(ElementRef, { optional: true });
  const listener = ({ target }: Event) => {
    if (host && (target as Node).contains(host.nativeElement)) follow();
  };
  // These events don't bubble, and a component doesn't know its page while it is being constructed.
  document.addEventListener(type, listener, true);
  inject(DestroyRef).onDestroy(() => document.removeEventListener(type, listener, true));
}

/** Lets the page on screen begin as if it had been left and opened: no step leads from an address to the same one. */
export function reopenPage() {
  const pages = 'app-split-layout ion-router-outlet > .ion-page:not(.ion-page-hidden)';
  const page = document.querySelector(pages);
  for (const type of ['ionViewWillLeave', 'ionViewWillEnter', 'ionViewDidEnter'])
    page?.dispatchEvent(new CustomEvent(type));
}

/** What a page hears that stayed as it was while its person had to sign in again. */
export const PAGE_RESUMED = 'pageResumed';

/** For what has failed by the session's end, and is to be loaded again. Call it while being constructed. */
export const onResumed = (reload: () => void) => onPageEvent(PAGE_RESUMED, reload);

/**
 * For rows that open only after an answer: whoever has gone elsewhere meanwhile stays there, and of several that were
 * pressed the last one counts. Call it while the page is being constructed.
 */
export function createPressCheck() {
  const router = inject(Router);
  let presses = 0;
  // The page may also begin anew under the same address.
  onScreenChange(() => presses++);
  return () => {
    // The page of the one before may be on its way already.
    router.currentNavigation()?.abort();
    const press = ++presses;
    const isStillOnPage = createPageCheck(router);
    return () => press === presses && isStillOnPage();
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
 * What the header's back button does on this page, or the address that it leads to. The browser's Back does the same
 * while `isLaterStep`: at a later step of a page's own, it would leave with all that was chosen. Call it while the page is
 * being constructed.
 */
export function onBackButton(back: string | (() => void), isLaterStep?: () => boolean) {
  const events = inject(EventService);
  const router = inject(Router);
  const step = typeof back === 'string' ? () => void router.navigateByUrl(back) : back;
  if (isLaterStep) {
    const { nativeElement: page } = inject<ElementRef<HTMLElement>>(ElementRef);
    // From one later step to the next, it stays below a message that has come over it.
    const isLaid = computed(isLaterStep);
    const lay = () => (isLaid() ? addLayer(page, step, historyPosition()) : removeLayer(page));
    effect(lay);
    // It may be somewhere else in the history now.
    onScreenChange((isOnScreen) => isOnScreen && lay());
    inject(DestroyRef).onDestroy(() => removeLayer(page));
  }
  whileOnScreen(() =>
    events.sessionUpdate.pipe(filter((event) => event === SessionEvent.BackPage)).subscribe(step),
  );
}
