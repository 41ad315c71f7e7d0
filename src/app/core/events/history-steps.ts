import { PathLocationStrategy, type LocationChangeListener } from '@angular/common';
import { Injectable } from '@angular/core';
import { NavigationEnd, type Router } from '@angular/router';
import { filter, firstValueFrom, race, timer } from 'rxjs';

interface Entry {
  /** How many steps within the application led to this entry of the history. */
  steps?: number;
  /** When its page was opened. */
  since?: number;
  /** The lower one of a page's two entries, on which nobody stays. */
  isLanding?: boolean;
  /** Below this entry lies such a one. */
  hasLanding?: boolean;
}
const entry = () => (history.state ?? {}) as Entry;
export const historyPosition = () => Number(entry().steps) || 0;

interface Layer {
  close: () => unknown;
  /** Of a page's own step: where in the history it is. The next page may be on its way while this one still shows. */
  steps?: number;
}
/** What lies on the pages, and how it is closed. */
const layers = new Map<Element, Layer>();
/** What belongs to a page below the present one isn't shown. */
const topLayer = () =>
  [...layers].findLast(
    ([element, { steps = historyPosition() }]) =>
      steps === historyPosition() && element.getClientRects().length > 0,
  )?.[1];

/**
 * The browser's Back closes what lies on the page, the topmost first, and stays there. For this a page has a second
 * entry in the history, below its own, where Back lands. Nothing is taken back when something closes by its own
 * button: whatever opens next has its landing already, and so has the page that follows.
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
 * Counts the steps within the application, and keeps the count in the browser's history, where it survives a reload.
 * `history.length` wouldn't do: it also counts other sites, and other pages of this host.
 */
@Injectable()
export class HistorySteps extends PathLocationStrategy {
  /** The count of the page that is shown. */
  private steps = historyPosition();
  private isClosing = false;

  override pushState(state: object | null, title: string, url: string, query: string) {
    // Somebody on their way over a landing was overtaken, and comes back to it as to any page.
    if (entry().isLanding) history.replaceState({ ...entry(), isLanding: false }, '');
    this.steps = historyPosition() + 1;
    const marks = { steps: this.steps, since: Date.now(), isLanding: false, hasLanding: false };
    super.pushState({ ...state, ...marks }, title, url, query);
    this.isClosing = false;
    if (topLayer()) addLanding();
  }

  override replaceState(state: object | null, title: string, url: string, query: string) {
    // The way back from a first page that didn't open leads to none. A reload is to try the same one again.
    if (url === '/') return;
    const { hasLanding, since = Date.now() } = entry();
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

  /** Whether the step in the history has led to a page, and not only to or from the landing of the present one. */
  private isArrival() {
    const { isLanding } = entry();
    const isSamePage = historyPosition() === this.steps;
    if (this.isClosing) {
      // A second press may be quicker than the way back up, and is dealt with as one.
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
    // A message may outlast the page that it came over.
    if (topLayer()) addLanding();
    return true;
  }
}

/** Whether the browser's step back leads to a page of this application. */
export const canGoBack = () => historyPosition() > 0;

/** The step back to the page before this one, whatever lies on it. */
export const goBack = () => history.go(entry().hasLanding ? -2 : -1);

/** Whether the browser's Back or Forward led to this page. Work goes on then; whoever opens a page anew wants to begin. */
export function isBackOrForward(router: Router) {
  const arrival = router.currentNavigation() ?? router.lastSuccessfulNavigation();
  return arrival?.trigger === 'popstate';
}

/** Whether the page on screen, or the one that is about to open, was in the browser's history before this time. */
export function wasOpenedBefore(time: number, router: Router) {
  const arrival = router.currentNavigation() ?? router.lastSuccessfulNavigation();
  const isNew = !!arrival?.previousNavigation && !isBackOrForward(router);
  return !isNew && (entry().since ?? time) < time;
}

/** In ms. A step back within the application takes far less. */
const LONGEST_STEP = 2000;

/**
 * Leads from a page that took the place of another one back to that, which lay so deep in the history. As with the
 * browser's Back, it goes on where it was. Where it isn't the one before any more, it is opened by its address.
 */
export async function goBackTo(router: Router, { page, steps }: { page: string; steps: number }) {
  if (historyPosition() === steps + 1) {
    const arrival = router.events.pipe(filter((event) => event instanceof NavigationEnd));
    goBack();
    await firstValueFrom(race(arrival, timer(LONGEST_STEP)));
  } else {
    await router.navigateByUrl(page, { replaceUrl: true });
  }
}
