import { computed, inject, Service, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import { pathWithoutQuery } from '../events/page-check';
import { dialogsOfPage } from './page-dialogs';

/** A running request that shows the loading overlay. */
interface Cover {
  /** ID of the navigation that opened the page from which the request was sent. */
  navigation: number | undefined;
  layer: number;
}

/**
 * Controls the loading overlay. There is only one, which stays visible until all its requests have
 * ended. `loaderInterceptor` decides which requests show it.
 */
@Service()
export class LoadingService {
  private readonly router = inject(Router);

  runningEndpoints = 0;
  /** Requests of the current page that show the overlay. */
  readonly runningLoaderRequests = signal<readonly Cover[]>([]);
  /** While this is true, pages don't show that a list is empty, because it may still be loading. */
  readonly isLoaderShowing = computed(() => this.runningLoaderRequests().length > 0);
  readonly layer = computed(() =>
    Math.max(...this.runningLoaderRequests().map(({ layer }) => layer)),
  );

  constructor() {
    let page = '';
    this.router.events.pipe(takeUntilDestroyed()).subscribe((event) => {
      if (!(event instanceof NavigationEnd)) return;
      const before = page;
      page = pathWithoutQuery(event.urlAfterRedirects);
      // When another page opens, ignore the requests of the previous page, so that their overlay
      // doesn't cover the new page.
      if (page !== before) {
        this.runningLoaderRequests.update((covers) =>
          covers.filter(({ navigation }) => navigation === event.id),
        );
      }
    });
  }

  /**
   * Shows the overlay until `dismissLoader` is called with the returned value, or until the user
   * leaves the page.
   */
  showLoader() {
    const arrival = this.router.currentNavigation() ?? this.router.lastSuccessfulNavigation();
    // If the overlay is already visible, reuse its `z-index`. Otherwise, the overlay would move
    // above a dialog that has opened in the meantime.
    const [displayed] = this.runningLoaderRequests();
    const cover = { navigation: arrival?.id, layer: displayed?.layer ?? layerAboveDialogs() };
    this.runningLoaderRequests.update((covers) => [...covers, cover]);
    return cover;
  }

  /** Shows the overlay until the task has ended, and returns its result. */
  showLoaderDuring<Result>(task: () => Promise<Result>) {
    const cover = this.showLoader();
    return task().finally(() => this.dismissLoader(cover));
  }

  dismissLoader(cover: Cover) {
    this.runningLoaderRequests.update((covers) => covers.filter((each) => each !== cover));
  }
}

/**
 * Returns a `z-index` that puts the loading overlay above the open dialogs, because one of them may
 * have sent the request. Dialogs that open later appear above the overlay. Messages always appear
 * above the overlay, because they never send requests.
 */
function layerAboveDialogs() {
  const layers = dialogsOfPage().map((dialog) => Number(getComputedStyle(dialog).zIndex) || 0);
  return Math.max(999, ...layers) + 1;
}
