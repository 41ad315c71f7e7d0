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
 * Subscribes while the page is on the screen, and unsubscribes when the user leaves the page. Ionic
 * keeps earlier pages alive in the background, and they must not react to events there.
 *
 * Must be called in an injection context of the page component.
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
 * Returns a signal that is true while the page of this component is on the screen. Must be called
 * in an injection context.
 */
export function onScreen() {
  const isOnScreen = signal(true);
  onScreenChange((isNow) => isOnScreen.set(isNow));
  return isOnScreen.asReadonly();
}

/**
 * Calls `follow` whenever the page of this component appears or is left. Must be called in an
 * injection context.
 */
export function onScreenChange(follow: (isOnScreen: boolean) => void) {
  onPageEvent('ionViewWillEnter', () => follow(true));
  onPageEvent('ionViewWillLeave', () => follow(false));
}

function onPageEvent(type: string, follow: () => void) {
  const host = inject<ElementRef<HTMLElement>>(ElementRef, { optional: true });
  const listener = ({ target }: Event) => {
    if (host && (target as Node).contains(host.nativeElement)) follow();
  };
  // These events don't bubble, and the component isn't part of its page yet while it's being
  // constructed. So listen on the document.
  document.addEventListener(type, listener, true);
  inject(DestroyRef).onDestroy(() => document.removeEventListener(type, listener, true));
}

/**
 * Restarts the current page as if the user had left and reopened it. The router can't do this,
 * because it doesn't navigate to an address that is already open.
 */
export function reopenPage() {
  const pages = 'app-split-layout ion-router-outlet > .ion-page:not(.ion-page-hidden)';
  const page = document.querySelector(pages);
  for (const type of ['ionViewWillLeave', 'ionViewWillEnter', 'ionViewDidEnter'])
    page?.dispatchEvent(new CustomEvent(type));
}

/** Event for a page that was preserved while the user had to sign in again. */
export const PAGE_RESUMED = 'pageResumed';

/**
 * Calls `reload` when the user has signed in again after their session expired, so that failed
 * requests are repeated. Must be called in an injection context.
 */
export const onResumed = (reload: () => void) => onPageEvent(PAGE_RESUMED, reload);

/**
 * Prevents a late response from opening a page if the user has pressed another row or left the page
 * in the meantime.
 *
 * Call the returned function when the user presses a row. It returns a check. When the response has
 * arrived, call the check, and open the page only if it returns true.
 *
 * Must be called in an injection context of the page component.
 */
export function createPressCheck() {
  const router = inject(Router);
  let presses = 0;
  // If the user leaves the page, or the page is restarted, ignore the responses to earlier presses.
  // The address may stay the same, so `isStillOnPage` doesn't notice this.
  onScreenChange(() => presses++);
  return () => {
    // Cancel the navigation that an earlier press may have started.
    router.currentNavigation()?.abort();
    const press = ++presses;
    const isStillOnPage = createPageCheck(router);
    return () => press === presses && isStillOnPage();
  };
}

/**
 * Clears the user's input when the user leaves the page of this component, and updates the view at
 * once. Ionic doesn't redraw hidden pages, so passwords would stay in their fields.
 *
 * Must be called in an injection context.
 */
export function onPageLeave(forget: () => void) {
  const view = inject(ChangeDetectorRef);
  onPageEvent('ionViewWillLeave', () => {
    forget();
    view.detectChanges();
  });
}

/**
 * Defines what the header's back button does on this page: an action, or the address to open.
 *
 * If the page has several steps, pass `isLaterStep`. While it returns true, the browser's Back does
 * the same as the back button. Otherwise, the browser would leave the page, and the user's input
 * would be lost.
 *
 * Must be called in an injection context of the page component.
 */
export function onBackButton(back: string | (() => void), isLaterStep?: () => boolean) {
  const events = inject(EventService);
  const router = inject(Router);
  const step = typeof back === 'string' ? () => void router.navigateByUrl(back) : back;
  if (isLaterStep) {
    const { nativeElement: page } = inject<ElementRef<HTMLElement>>(ElementRef);
    // Use `computed`, so that the effect doesn't run again between two later steps. Otherwise, it
    // would put this page's Back handler above an open message, and Back would change the step
    // instead of closing the message.
    const hasLaterStep = computed(isLaterStep);
    const updateLayer = () =>
      hasLaterStep() ? addLayer(page, step, historyPosition()) : removeLayer(page);
    effect(updateLayer);
    // Update the layer when the user returns to the page, because the page's position in the
    // history may have changed.
    onScreenChange((isOnScreen) => isOnScreen && updateLayer());
    inject(DestroyRef).onDestroy(() => removeLayer(page));
  }
  whileOnScreen(() =>
    events.sessionUpdate.pipe(filter((event) => event === SessionEvent.BackPage)).subscribe(step),
  );
}
