import { inject, Service } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, NavigationStart, Router } from '@angular/router';
import { onLogout } from '../events/on-logout';
import { pageOf } from '../events/still-here';

/** What a dialog, popover or sheet is once it has been made. */
interface Overlay extends HTMLElement {
  present: () => Promise<void>;
  dismiss: () => Promise<boolean>;
}

/**
 * A dialog ends with the page that it was opened for, whatever leads away from there: the browser's Back, the menu,
 * a message. It ends as if it were cancelled. Over the next page somebody would answer it for the wrong thing.
 * With the class "tells" it stays: that only says something, which is still to be read.
 */
@Service()
export class PageDialogs {
  private readonly router = inject(Router);
  private page = pageOf(this.router.url);

  constructor() {
    // They show or offer what belongs to the person who leaves.
    onLogout(() => close('ion-modal, ion-popover, ion-action-sheet, ion-toast'));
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
    if (pageOf(url) !== this.page) close('ion-modal:not(.tells), ion-popover, ion-action-sheet');
  }

  /** Says later whether the person is still on the page that they are on now. */
  visit() {
    const page = pageOf(this.router.url);
    return () => pageOf(this.router.url) === page;
  }

  /** For a dialog whose page may be left while it is being made. */
  async present(dialog: Overlay, isHere: () => boolean) {
    await dialog.present();
    if (!isHere()) await dialog.dismiss();
  }
}

function close(dialogs: string) {
  for (const dialog of document.querySelectorAll<Overlay>(dialogs)) void dialog.dismiss();
}
