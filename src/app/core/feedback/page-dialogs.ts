import { inject, Service } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, NavigationStart, Router } from '@angular/router';
import { Subject } from 'rxjs';
import { SessionEvent } from '../events/event.service';
import { addLayer, removeLayer } from '../events/history-steps';
import { onLogout, sessionEvents } from '../events/on-logout';
import { pathWithoutQuery } from '../events/page-check';

/** What a dialog, popover or sheet is once it has been made. */
interface Overlay extends HTMLElement {
  present: () => Promise<void>;
  dismiss: (data?: unknown, role?: string) => Promise<boolean>;
}

/** What closes a dialog, apart from its own buttons. `backdropDismiss` decides whether Escape does, too. */
export type CloseTrigger = 'backdrop-click' | 'back' | 'navigation';

const ignoredTriggers = new WeakMap<Element, readonly CloseTrigger[]>();

/** Returns whether the dialog was opened with this trigger in its `staysOpenOn`. */
export function staysOpenOn(dialog: Element, trigger: CloseTrigger) {
  return !!ignoredTriggers.get(dialog)?.includes(trigger);
}

/** Returns the dialogs, popovers and sheets that close when the user leaves the page. */
export function dialogsOfPage() {
  const dialogs = document.querySelectorAll<Overlay>('ion-modal, ion-popover, ion-action-sheet');
  return [...dialogs].filter((dialog) => !staysOpenOn(dialog, 'navigation'));
}

/** What the browser's Back closes. */
const LAYERS = 'ion-modal, ion-popover, ion-action-sheet, ion-alert';
/** The role of a dialog that ended because its place was left. */
const LEFT = 'left';
/** The role of one that the browser's Back has closed. */
export const BACK = 'back';

/**
 * A dialog ends with the page that it was opened for, whatever leads away from there: the browser's Back, the menu,
 * a message. It ends as if it were cancelled. Over the next page somebody would answer it for the wrong thing.
 *
 * The browser's Back closes only the topmost dialog, and doesn't leave the page. The `staysOpenOn` of a dialog lists
 * the triggers that don't close it.
 */
@Service()
export class PageDialogs {
  private readonly router = inject(Router);
  private page = pathWithoutQuery(this.router.url);
  /** After the server has ended the session: what lies on the page to which its person may come back. */
  private detached?: { page: string; dialogs: Overlay[]; isAwaited: boolean };

  /** A page was left: for services that keep something only while it is open. */
  readonly pageLeft = new Subject<void>();

  constructor() {
    // They show or offer what belongs to the person who leaves.
    onLogout(() => {
      close('ion-modal, ion-popover, ion-action-sheet, ion-toast');
      this.endAside();
    });
    sessionEvents(SessionEvent.Expired).subscribe(() => this.detachDialogs());
    sessionEvents(SessionEvent.Login).subscribe(
      () => this.detached && (this.detached.isAwaited = true),
    );
    document.addEventListener('willPresent', ({ target }) => {
      const overlay = target as Overlay;
      if (!overlay.matches(LAYERS)) return;
      addLayer(overlay, () => staysOpenOn(overlay, 'back') || overlay.dismiss(undefined, BACK));
    });
    document.addEventListener('click', ignoreBackdropClick, { capture: true });
    // A phone's own button.
    document.addEventListener('backbutton', () => history.back());
    document.addEventListener('willDismiss', ({ target }) => removeLayer(target as Overlay));
    this.router.events.pipe(takeUntilDestroyed()).subscribe((event) => {
      // At the start, because the next page's code may take its time; at the end for what was opened meanwhile.
      // What the next page opens by itself isn't there yet.
      if (event instanceof NavigationStart) this.follow(event.url);
      else if (event instanceof NavigationEnd) {
        this.follow(event.urlAfterRedirects);
        this.page = pathWithoutQuery(event.urlAfterRedirects);
        if (this.detached?.isAwaited) this.restoreDialogs();
      }
    });
  }

  private follow(url: string) {
    if (pathWithoutQuery(url) === this.page) return;
    closeAll(dialogsOfPage());
    if (!this.detached) this.pageLeft.next();
  }

  /** Out of the document, where nothing finds them. They go on as they were once they are back in it. */
  private detachDialogs() {
    close('ion-popover, ion-action-sheet, ion-toast');
    const dialogs = [...document.querySelectorAll<Overlay>('ion-modal')];
    for (const dialog of dialogs) dialog.remove();
    this.detached = { page: this.page, dialogs, isAwaited: false };
  }

  private restoreDialogs() {
    if (this.page !== this.detached!.page) return this.endAside();
    // Where another tab has signed the person in, nobody has read that here.
    close('ion-modal');
    document.querySelector('ion-app')!.append(...this.detached!.dialogs);
    this.detached = undefined;
  }

  /** Their page was left after all. */
  private endAside() {
    const dialogs = this.detached?.dialogs;
    if (!dialogs) return;
    this.detached = undefined;
    for (const dialog of dialogs) {
      // Outside the document nobody hears of its end.
      removeLayer(dialog);
      void dialog.dismiss(undefined, LEFT);
    }
    this.pageLeft.next();
  }

  /**
   * Says later whether the person is on the page that they are on now. So they are when they have come back to their
   * dialogs after a new sign-in; otherwise these have ended when the page was left.
   */
  createSamePageCheck() {
    const page = pathWithoutQuery(this.router.url);
    return () => pathWithoutQuery(this.router.url) === page;
  }

  /** Shows a dialog. Closes it again if the user left the page while the dialog was being created. */
  async present(
    dialog: Overlay,
    isStillOnPage: () => boolean,
    ignored: readonly CloseTrigger[] = [],
  ) {
    ignoredTriggers.set(dialog, ignored);
    await dialog.present();
    if (!staysOpenOn(dialog, 'navigation') && !isStillOnPage())
      await dialog.dismiss(undefined, LEFT);
  }
}

function close(selector: string) {
  closeAll(document.querySelectorAll<Overlay>(selector));
}

function closeAll(dialogs: Iterable<Overlay>) {
  for (const dialog of dialogs) void dialog.dismiss(undefined, LEFT);
}

/** Ionic's `backdropDismiss` can't be used for this, because it would disable Escape, too. */
function ignoreBackdropClick(click: MouseEvent) {
  const isOnBackdrop = (click.composedPath()[0] as Element).tagName === 'ION-BACKDROP';
  if (isOnBackdrop && staysOpenOn(click.target as Element, 'backdrop-click'))
    click.stopPropagation();
}
