import { inject, Service } from '@angular/core';
import type { ToastButton } from '@ionic/angular';
import { ToastController } from '@ionic/angular/toast-controller';
import { logoutSignal } from '../events/logout-signal';

const GAP = 8;

/**
 * Shows short messages at the bottom of the screen, above the page's own buttons. New messages are
 * placed above earlier ones.
 */
@Service()
export class ToastService {
  private readonly toasts = inject(ToastController);
  private readonly displayedToasts = new Set<HTMLIonToastElement>();
  private readonly untilLogout = logoutSignal();

  /**
   * Moves the messages when the height of the page's content changes. It changes when buttons below
   * the content appear or disappear, and when the user leaves the page.
   */
  private readonly contentObserver = new ResizeObserver(() =>
    requestAnimationFrame(() => this.arrangeToasts()),
  );

  /**
   * Shows a message for `duration` ms. If `duration` is omitted, the message stays until the user
   * closes it.
   */
  async present(message: string, buttons: ToastButton[], duration?: number, icon?: string) {
    const signal = this.untilLogout();
    const toast = await this.toasts.create({
      message,
      buttons,
      duration,
      icon,
      position: 'bottom',
      cssClass: 'toast-message',
    });
    // Escape and a phone's back button close the last overlay in the document. Insert the toast
    // before an open dialog, so that they close the dialog.
    toast.parentElement
      ?.querySelector(':scope > :is(ion-modal, ion-popover, ion-action-sheet)')
      ?.before(toast);
    this.displayedToasts.add(toast);
    void toast.onDidDismiss().then(() => {
      this.displayedToasts.delete(toast);
      this.arrangeToasts();
    });
    this.arrangeToasts();
    await toast.present();
    // Update the positions again. Toasts that were created at the same time had no height before.
    this.arrangeToasts();
    // If the user has signed out in the meantime, close the toast. The logout closes only toasts
    // that are already displayed.
    if (signal.aborted) void toast.dismiss();
    return toast;
  }

  private arrangeToasts() {
    if (!this.displayedToasts.size) return;
    for (const content of document.querySelectorAll('ion-content'))
      this.contentObserver.observe(content);
    const footers = [...document.querySelectorAll<HTMLElement>('ion-footer')];
    let offset =
      footers
        .map((footer) => footer.offsetHeight)
        .filter(Boolean)
        .at(-1) ?? 0;
    const toasts = [...this.displayedToasts];
    const heights = toasts.map(
      ({ shadowRoot }) =>
        (shadowRoot?.querySelector<HTMLElement>('.toast-wrapper')?.offsetHeight ?? 0) + GAP,
    );
    // Many toasts would cover the page. Hide the earliest ones until there is room again.
    let needed = heights.reduce((sum, height) => sum + height);
    toasts.forEach((toast, index) => {
      const hasRoom = needed <= innerHeight / 2 || index === toasts.length - 1;
      toast.style.visibility = hasRoom ? '' : 'hidden';
      toast.style.translate = `0 ${-offset}px`;
      if (hasRoom) offset += heights[index];
      else needed -= heights[index];
    });
  }
}
