import { inject, Service } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, NavigationStart, Router } from '@angular/router';
import { Subject } from 'rxjs';
import { layOnPage, liftFromPage } from '../events/history-steps';
import { onLogout } from '../events/on-logout';
import { pageOf } from '../events/still-here';

/** What a dialog, popover or sheet is once it has been made. */
interface Overlay extends HTMLElement {
  present: () => Promise<void>;
  dismiss: (data?: unknown, role?: string) => Promise<boolean>;
}

const ENDING = 'ion-modal:not(.tells), ion-popover, ion-action-sheet';
/** What the browser's Back closes. */
const LAYERS = 'ion-modal, ion-popover, ion-action-sheet, ion-alert';
/** The role of a dialog that ended because its place was left. */
const LEFT = 'left';
/** The role of one that the browser's Back has closed. */
export const BACK = 'back';

/**
 * A dialog ends with the page that it was opened for, whatever leads away from there: the browser's Back, the menu,
 * a message. It ends as if it were cancelled. Over the next page somebody would answer it for the wrong thing.
 * With the class "tells" it stays: that only says something, which is still to be read.
 *
 * The browser's Back closes only the topmost of them, whoever has opened it, and stays on the page. With the class
 * "stays" not even that: it goes by its own button.
 */
@Service()
export class PageDialogs {
  private readonly router = inject(Router);
  private page = pageOf(this.router.url);

  /** A page was left: for services that keep something only while it is open. */
  readonly left = new Subject<void>();

  constructor() {
    // They show or offer what belongs to the person who leaves.
    onLogout(() => close('ion-modal, ion-popover, ion-action-sheet, ion-toast'));
    document.addEventListener('willPresent', ({ target }) => {
      const overlay = target as Overlay;
      if (!overlay.matches(LAYERS)) return;
      layOnPage(overlay, () => overlay.matches('.stays') || overlay.dismiss(undefined, BACK));
    });
    // A phone's own button.
    document.addEventListener('backbutton', () => history.back());
    document.addEventListener('willDismiss', ({ target }) => liftFromPage(target as Overlay));
    this.router.events.pipe(takeUntilDestroyed()).subscribe((event) => {
      // At the start, because the next page's code may take its time; at the end for what was opened meanwhile.
      // What the next page opens by itself isn't there yet.
      if (event instanceof NavigationStart) this.follow(event.url);
      else if (event instanceof NavigationEnd) {
        this.follow(event.urlAfterRedirects);
        this.page = pageOf(event.urlAfterRedirects);
      }
    });
  }

  private follow(url: string) {
    if (pageOf(url) === this.page) return;
    close(ENDING);
    this.left.next();
  }

  /** Says later whether the person is still on the page that they are on now. */
  visit() {
    const page = pageOf(this.router.url);
    return () => pageOf(this.router.url) === page;
  }

  /** For a dialog whose page may be left while it is being made. */
  async present(dialog: Overlay, isHere: () => boolean) {
    await dialog.present();
    if (!isHere()) await dialog.dismiss(undefined, LEFT);
  }
}

function close(dialogs: string) {
  for (const dialog of document.querySelectorAll<Overlay>(dialogs))
    void dialog.dismiss(undefined, LEFT);
}
