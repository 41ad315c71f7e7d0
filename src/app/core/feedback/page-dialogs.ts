import { inject, Service } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, NavigationStart, Router } from '@angular/router';
import { Subject } from 'rxjs';
import { SessionEvent } from '../events/event.service';
import { addLayer, removeLayer } from '../events/history-steps';
import { onLogout, sessionEvents } from '../events/on-logout';
import { pathWithoutQuery } from '../events/page-check';

/** Dialog, popover or action sheet of Ionic. */
interface Overlay extends HTMLElement {
  present: () => Promise<void>;
  dismiss: (data?: unknown, role?: string) => Promise<boolean>;
}

/**
 * Triggers that close a dialog: a click on the backdrop, the browser's Back, or a navigation to
 * another page. Escape isn't included, because Ionic's `backdropDismiss` controls it.
 */
export type CloseTrigger = 'backdrop-click' | 'back' | 'navigation';

const ignoredTriggers = new WeakMap<Element, readonly CloseTrigger[]>();

/** Returns whether the dialog stays open on this trigger. */
export function staysOpenOn(dialog: Element, trigger: CloseTrigger) {
  return !!ignoredTriggers.get(dialog)?.includes(trigger);
}

/** Returns the dialogs, popovers and sheets that close when the user leaves the page. */
export function dialogsOfPage() {
  const dialogs = document.querySelectorAll<Overlay>('ion-modal, ion-popover, ion-action-sheet');
  return [...dialogs].filter((dialog) => !staysOpenOn(dialog, 'navigation'));
}

/** Elements that the browser's Back closes. */
const LAYERS = 'ion-modal, ion-popover, ion-action-sheet, ion-alert';
/** Ionic `role` of dialogs that were closed because the user left the page. */
const PAGE_LEFT = 'left';
/** Ionic `role` of dialogs that were closed by the browser's Back. */
export const BACK = 'back';

/**
 * Closes dialogs when the user goes to another page, for example through the menu or a message.
 * These dialogs count as canceled. If a dialog stayed open, the user could confirm it for the wrong
 * record on the next page.
 *
 * While a dialog is open, the browser's Back closes only the topmost dialog and doesn't leave the
 * page. With `staysOpenOn`, a dialog can stay open in some of these cases.
 */
@Service()
export class PageDialogs {
  private readonly router = inject(Router);
  private page = pathWithoutQuery(this.router.url);
  /**
   * Page and dialogs that were open when the session expired. The same user may return to them
   * after signing in again.
   */
  private detached?: { page: string; dialogs: Overlay[]; hasSignedInAgain: boolean };

  /**
   * Emits when the user leaves a page. For services that store something only while the page is
   * open.
   */
  readonly pageLeft = new Subject<void>();

  constructor() {
    // Close all dialogs, because they may contain data of the user who signs out.
    onLogout(() => {
      close('ion-modal, ion-popover, ion-action-sheet, ion-toast');
      this.closeDetachedDialogs();
    });
    sessionEvents(SessionEvent.Expired).subscribe(() => this.detachDialogs());
    sessionEvents(SessionEvent.Login).subscribe(
      () => this.detached && (this.detached.hasSignedInAgain = true),
    );
    document.addEventListener('willPresent', ({ target }) => {
      const overlay = target as Overlay;
      if (!overlay.matches(LAYERS)) return;
      addLayer(overlay, () => staysOpenOn(overlay, 'back') || overlay.dismiss(undefined, BACK));
    });
    document.addEventListener('click', ignoreBackdropClick, { capture: true });
    // The event of a phone's own back button.
    document.addEventListener('backbutton', () => history.back());
    document.addEventListener('willDismiss', ({ target }) => removeLayer(target as Overlay));
    this.router.events.pipe(takeUntilDestroyed()).subscribe((event) => {
      // When the navigation starts, close the dialogs at once, because the next page may take a
      // while to load. When it ends, close dialogs that have opened in the meantime. At that time,
      // the next page hasn't opened any dialogs yet.
      if (event instanceof NavigationStart) this.handleNavigation(event.url);
      else if (event instanceof NavigationEnd) {
        this.handleNavigation(event.urlAfterRedirects);
        this.page = pathWithoutQuery(event.urlAfterRedirects);
        if (this.detached?.hasSignedInAgain) this.restoreDialogs();
      }
    });
  }

  private handleNavigation(url: string) {
    if (pathWithoutQuery(url) === this.page) return;
    closeAll(dialogsOfPage());
    if (!this.detached) this.pageLeft.next();
  }

  /**
   * Removes the dialogs from the document when the session expires, so that the navigation to the
   * sign-in page doesn't close them. They keep their state until they are inserted again.
   */
  private detachDialogs() {
    close('ion-popover, ion-action-sheet, ion-toast');
    const dialogs = [...document.querySelectorAll<Overlay>('ion-modal')];
    for (const dialog of dialogs) dialog.remove();
    this.detached = { page: this.page, dialogs, hasSignedInAgain: false };
  }

  private restoreDialogs() {
    if (this.page !== this.detached!.page) return this.closeDetachedDialogs();
    // Insert the dialogs before newer messages, because keys such as Escape act on the last one.
    document.querySelector('ion-app')!.prepend(...this.detached!.dialogs);
    this.detached = undefined;
  }

  /**
   * Closes the dialogs that were removed from the document, if the user hasn't returned to their
   * page.
   */
  private closeDetachedDialogs() {
    const dialogs = this.detached?.dialogs;
    if (!dialogs) return;
    this.detached = undefined;
    for (const dialog of dialogs) {
      // Remove the layer here, because events of dialogs outside the document don't reach the
      // listener for `willDismiss`.
      removeLayer(dialog);
      void dialog.dismiss(undefined, PAGE_LEFT);
    }
    this.pageLeft.next();
  }

  /**
   * Returns a function that checks whether the user is on the same page as at the time of this
   * call. Unlike `createPageCheck`, it also returns true if the user has left the page and
   * returned.
   *
   * Dialogs need this. If the session expires and the same user signs in again, the page is
   * restored with its open dialogs, and their results must be accepted.
   */
  createSamePageCheck() {
    const page = pathWithoutQuery(this.router.url);
    return () => pathWithoutQuery(this.router.url) === page;
  }

  /**
   * Shows a dialog. Closes it again if the user left the page while the dialog was being created.
   */
  async present(
    dialog: Overlay,
    isStillOnPage: () => boolean,
    ignored: readonly CloseTrigger[] = [],
  ) {
    ignoredTriggers.set(dialog, ignored);
    await dialog.present();
    if (!staysOpenOn(dialog, 'navigation') && !isStillOnPage())
      await dialog.dismiss(undefined, PAGE_LEFT);
  }
}

function close(selector: string) {
  closeAll(document.querySelectorAll<Overlay>(selector));
}

function closeAll(dialogs: Iterable<Overlay>) {
  for (const dialog of dialogs) void dialog.dismiss(undefined, PAGE_LEFT);
}

/**
 * Ignores a click on the backdrop if the dialog must stay open. Ionic's `backdropDismiss` can't be
 * used for this, because it would disable Escape, too.
 */
function ignoreBackdropClick(click: MouseEvent) {
  const isOnBackdrop = (click.composedPath()[0] as Element).tagName === 'ION-BACKDROP';
  if (isOnBackdrop && staysOpenOn(click.target as Element, 'backdrop-click'))
    click.stopPropagation();
}
