import { computed, inject, Service, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import { pathWithoutQuery } from '../events/page-check';
import { dialogsOfPage } from './page-dialogs';

/** What one request has covered. */
interface Cover {
  /** The one that led to its page. */
  navigation: number | undefined;
  layer: number;
}

/** The one loading overlay. The HTTP pipeline says which requests it shows for. */
@Service()
export class LoadingService {
  private readonly router = inject(Router);

  runningEndpoints = 0;
  /** Of the page on screen. */
  readonly runningLoaderRequests = signal<readonly Cover[]>([]);
  /** Pages read it to hold back their texts for an empty list. */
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
      // What the page that was left still waits for must not hold up this one.
      if (page !== before) {
        this.runningLoaderRequests.update((covers) =>
          covers.filter(({ navigation }) => navigation === event.id),
        );
      }
    });
  }

  /** Covers the page until `dismissLoader`, or until the person has left it. */
  showLoader() {
    const arrival = this.router.currentNavigation() ?? this.router.lastSuccessfulNavigation();
    // A page that loads in several steps must not cover a dialog that has opened meanwhile.
    const [displayed] = this.runningLoaderRequests();
    const cover = { navigation: arrival?.id, layer: displayed?.layer ?? layerAboveDialogs() };
    this.runningLoaderRequests.update((covers) => [...covers, cover]);
    return cover;
  }

  dismissLoader(cover: Cover) {
    this.runningLoaderRequests.update((covers) => covers.filter((each) => each !== cover));
  }
}

/** A dialog may have asked. One that opens later lies above, and so do messages, which ask for nothing. */
function layerAboveDialogs() {
  const layers = dialogsOfPage().map((dialog) => Number(getComputedStyle(dialog).zIndex) || 0);
  return Math.max(999, ...layers) + 1;
}
