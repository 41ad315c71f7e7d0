import { PathLocationStrategy, type LocationChangeListener } from '@angular/common';
import { Injectable } from '@angular/core';
import { NavigationEnd, type Router } from '@angular/router';
import { filter, firstValueFrom, race, timer } from 'rxjs';

interface Entry {
  /** Number of navigations within the application that led to this history entry. */
  steps?: number;
  /**
   * Time at which another page of the application opened this page, in ms. Undefined if the user
   * opened the page by its address.
   */
  since?: number;
  /**
   * Whether this is a landing entry: an extra entry below the page's own. The browser's Back lands
   * there first, so that the application can close a dialog instead of leaving the page.
   */
  isLanding?: boolean;
  /** Whether the entry below this one is a landing entry. */
  hasLanding?: boolean;
}
const entry = () => (history.state ?? {}) as Entry;
export const historyPosition = () => Number(entry().steps) || 0;

/** Something that the browser's Back closes: a dialog, the side menu, or a later step of a page. */
interface Layer {
  close: () => unknown;
  /**
   * History position of the page, if the layer is a later step of a page. Undefined for all other
   * layers.
   *
   * While another page loads, the old page is still visible, but the current history position
   * already differs from this one. Back must then not change the step of the old page.
   */
  steps?: number;
}
/** All open layers, the oldest first. */
const layers = new Map<Element, Layer>();
/** Returns the topmost visible layer. Layers of hidden pages don't count. */
const topLayer = () =>
  [...layers].findLast(
    ([element, { steps = historyPosition() }]) =>
      steps === historyPosition() && element.getClientRects().length > 0,
  )?.[1];

/**
 * Adds a layer: a dialog, the side menu, or a later step of a page. The browser's Back then closes
 * the layer instead of leaving the page. For this purpose, the page gets an extra history entry, on
 * which Back lands.
 *
 * The extra entry stays when the user closes the layer by its own button, because the next layer
 * can use the same entry.
 */
export function addLayer(layer: Element, close: () => unknown, steps?: number) {
  layers.delete(layer);
  layers.set(layer, { close, steps });
  addLanding();
}

export const removeLayer = (layer: Element) => void layers.delete(layer);

function addLanding() {
  const { isLanding, hasLanding } = entry();
  if (isLanding || hasLanding) return;
  history.replaceState({ ...entry(), isLanding: true }, '');
  history.pushState({ ...entry(), isLanding: false, hasLanding: true }, '');
}

/**
 * Counts the navigations within the application, and stores the count in the browser's history,
 * where it survives a reload. `history.length` can't be used because it also counts pages outside
 * the application.
 */
@Injectable()
export class HistorySteps extends PathLocationStrategy {
  /** History position of the displayed page. */
  private steps = historyPosition();
  private isClosing = false;

  override pushState(state: object | null, title: string, url: string, query: string) {
    // The browser may currently be on the landing entry, because the user has just pressed Back. If
    // another page opens now, the browser removes the entries after the current one, including the
    // page's own entry. So turn the landing entry into the page's own entry.
    if (entry().isLanding) history.replaceState({ ...entry(), isLanding: false }, '');
    this.steps = historyPosition() + 1;
    const marks = { steps: this.steps, since: Date.now(), isLanding: false, hasLanding: false };
    super.pushState({ ...state, ...marks }, title, url, query);
    this.isClosing = false;
    if (topLayer()) addLanding();
  }

  override replaceState(state: object | null, title: string, url: string, query: string) {
    // If the first page can't be opened, the router resets the address to "/". Ignore that, so that
    // a reload tries the same page again.
    if (url === '/') return;
    const { hasLanding, since } = entry();
    const isSame = this.prepareExternalUrl(url) === this.path();
    const marks = {
      steps: historyPosition(),
      since: isSame ? since : Date.now(),
      isLanding: false,
    };
    super.replaceState({ ...state, ...marks, hasLanding }, title, url, query);
  }

  override onPopState(follow: LocationChangeListener) {
    super.onPopState((event) => {
      if (event.type === 'popstate' && !this.isArrival()) return;
      follow(event);
    });
  }

  /**
   * Returns whether Back or Forward has led to another page. A page may have two history entries,
   * and a step from one to the other doesn't count.
   */
  private isArrival() {
    const { isLanding } = entry();
    const isSamePage = historyPosition() === this.steps;
    if (this.isClosing) {
      // The user may press Back again while the first press is still being handled. Treat both
      // presses as one.
      this.isClosing = isLanding || !isSamePage;
      if (this.isClosing) history.go(isLanding ? 1 : 2);
      else topLayer()?.close();
      return false;
    }
    if (isLanding) {
      this.isClosing = isSamePage && !!topLayer();
      history.go(isSamePage && !this.isClosing ? -1 : 1);
      return false;
    }
    this.steps = historyPosition();
    // Some messages stay open when the page changes. Back must close them on the new page, too.
    if (topLayer()) addLanding();
    return true;
  }
}

/** Returns whether the browser's Back leads to another page of this application. */
export const canGoBack = () => historyPosition() > 0;

/** Goes back to the previous page, even if a dialog is open. */
export const goBack = () => history.go(entry().hasLanding ? -2 : -1);

/**
 * Returns whether the user came to this page by the browser's Back or Forward, to continue their
 * work there. A page that is opened in another way starts from scratch.
 */
export function isBackOrForward(router: Router) {
  const navigation = router.currentNavigation() ?? router.lastSuccessfulNavigation();
  return navigation?.trigger === 'popstate';
}

/**
 * Returns whether the current page, or the page that is opening, was already in the browser's
 * history at the given time. This is also assumed if the user has opened the page by its address,
 * for example from a bookmark.
 */
export function wasOpenedBefore(time: number, router: Router) {
  const navigation = router.currentNavigation() ?? router.lastSuccessfulNavigation();
  const isNew = !!navigation?.previousNavigation && !isBackOrForward(router);
  return !isNew && (entry().since ?? 0) < time;
}

/** Maximum time in ms to wait for the previous page. It usually opens much faster. */
const MAX_STEP_DURATION = 2000;

/**
 * Goes back to `page`, whose history position is `steps`. If it's the previous page, uses the
 * browser's Back, which restores the state of the page. Otherwise, opens the page by its address.
 */
export async function goBackTo(router: Router, { page, steps }: { page: string; steps: number }) {
  if (historyPosition() === steps + 1) {
    const arrival = router.events.pipe(filter((event) => event instanceof NavigationEnd));
    goBack();
    await firstValueFrom(race(arrival, timer(MAX_STEP_DURATION)));
  } else {
    await router.navigateByUrl(page, { replaceUrl: true });
  }
}
