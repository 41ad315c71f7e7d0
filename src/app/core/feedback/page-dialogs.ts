import { inject, Service } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, NavigationStart, Router } from '@angular/router';
import { Subject } from 'rxjs';
import { addDialogStep, dialogSteps } from '../events/history-steps';
import { onLogout } from '../events/on-logout';
import { pageOf } from '../events/still-here';

/** What a dialog, popover or sheet is once it has been made. */
interface Overlay extends HTMLElement {
  present: () => Promise<void>;
  dismiss: (data?: unknown, role?: string) => Promise<boolean>;
}

const ENDING = 'ion-modal:not(.tells), ion-popover, ion-action-sheet';
/** The role of a dialog that ended because its place was left. */
const LEFT = 'left';

/**
 * A dialog ends with the page that it was opened for, whatever leads away from there: the browser's Back, the menu,
 * a message. It ends as if it were cancelled. Over the next page somebody would answer it for the wrong thing.
 * With the class "tells" it stays: that only says something, which is still to be read.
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
    this.router.events.pipe(takeUntilDestroyed()).subscribe((event) => {
      // At the start, because the next page's code may take its time; at the end for what was opened meanwhile.
      // What the next page opens by itself isn't there yet.
      if (event instanceof NavigationStart) this.follow(event.url);
      else if (event instanceof NavigationEnd) {
        this.follow(event.urlAfterRedirects);
        this.page = pageOf(event.urlAfterRedirects);
        // After a reload, or back from another site, the history still has the steps of dialogs that are gone.
        if (dialogSteps() && !document.querySelector(ENDING)) history.go(-dialogSteps());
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

  /** For a dialog that fills the screen as a page does: the browser's Back closes it, and what lies on it, and no more. */
  async addStep(dialog: HTMLIonModalElement) {
    const step = addDialogStep();
    const follow = () => {
      if (dialogSteps() < step) close(ENDING, dialog);
    };
    addEventListener('popstate', follow);
    const { role } = await dialog.onWillDismiss();
    removeEventListener('popstate', follow);
    // Closed by its own button, it takes its step out of the history too.
    if (role !== LEFT && dialogSteps() === step) history.back();
  }
}

/** With `first`, only that one and those that were opened after it. */
function close(dialogs: string, first?: Element) {
  for (const dialog of document.querySelectorAll<Overlay>(dialogs)) {
    const isBefore =
      first && dialog.compareDocumentPosition(first) & Node.DOCUMENT_POSITION_FOLLOWING;
    if (!isBefore) void dialog.dismiss(undefined, LEFT);
  }
}
