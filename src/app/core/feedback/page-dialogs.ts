import { inject, Service } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, NavigationStart, Router } from '@angular/router';
import { Subject } from 'rxjs';
import { SessionEvent } from '../events/event.service';
import { addLayer, removeLayer } from '../events/history-steps';
import { onLogout, sessionEvents } from '../events/on-logout';
import { pageOf } from '../events/page-check';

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
  /** After the server has ended the session: what lies on the page to which its person may come back. */
  private aside?: { page: string; dialogs: Overlay[]; isAwaited: boolean };

  /** A page was left: for services that keep something only while it is open. */
  readonly left = new Subject<void>();

  constructor() {
    // They show or offer what belongs to the person who leaves.
    onLogout(() => {
      close('ion-modal, ion-popover, ion-action-sheet, ion-toast');
      this.endAside();
    });
    sessionEvents(SessionEvent.Expired).subscribe(() => this.putAside());
    sessionEvents(SessionEvent.Login).subscribe(() => this.aside && (this.aside.isAwaited = true));
    document.addEventListener('willPresent', ({ target }) => {
      const overlay = target as Overlay;
      if (!overlay.matches(LAYERS)) return;
      addLayer(overlay, () => overlay.matches('.stays') || overlay.dismiss(undefined, BACK));
    });
    // A phone's own button.
    document.addEventListener('backbutton', () => history.back());
    document.addEventListener('willDismiss', ({ target }) => removeLayer(target as Overlay));
    this.router.events.pipe(takeUntilDestroyed()).subscribe((event) => {
      // At the start, because the next page's code may take its time; at the end for what was opened meanwhile.
      // What the next page opens by itself isn't there yet.
      if (event instanceof NavigationStart) this.follow(event.url);
      else if (event instanceof NavigationEnd) {
        this.follow(event.urlAfterRedirects);
        this.page = pageOf(event.urlAfterRedirects);
        if (this.aside?.isAwaited) this.bringBack();
      }
    });
  }

  private follow(url: string) {
    if (pageOf(url) === this.page) return;
    close(ENDING);
    if (!this.aside) this.left.next();
  }

  /** Out of the document, where nothing finds them. They go on as they were once they are back in it. */
  private putAside() {
    close('ion-popover, ion-action-sheet, ion-toast');
    const dialogs = [...document.querySelectorAll<Overlay>('ion-modal')];
    for (const dialog of dialogs) dialog.remove();
    this.aside = { page: this.page, dialogs, isAwaited: false };
  }

  private bringBack() {
    if (this.page !== this.aside!.page) return this.endAside();
    // Where another tab has signed the person in, nobody has read that here.
    close('ion-modal');
    document.querySelector('ion-app')!.append(...this.aside!.dialogs);
    this.aside = undefined;
  }

  /** Their page was left after all. */
  private endAside() {
    const dialogs = this.aside?.dialogs;
    if (!dialogs) return;
    this.aside = undefined;
    for (const dialog of dialogs) {
      // Outside the document nobody hears of its end.
      removeLayer(dialog);
      void dialog.dismiss(undefined, LEFT);
    }
    this.left.next();
  }

  /**
   * Says later whether the person is on the page that they are on now. So they are when they have come back to their
   * dialogs after a new sign-in; otherwise these have ended when the page was left.
   */
  visit() {
    const page = pageOf(this.router.url);
    return () => pageOf(this.router.url) === page;
  }

  /** For a dialog whose page may be left while it is being made. */
  async present(dialog: Overlay, isStillOnPage: () => boolean) {
    await dialog.present();
    if (!isStillOnPage()) await dialog.dismiss(undefined, LEFT);
  }
}

function close(dialogs: string) {
  for (const dialog of document.querySelectorAll<Overlay>(dialogs))
    void dialog.dismiss(undefined, LEFT);
}
