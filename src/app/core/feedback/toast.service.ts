import { inject, Service } from '@angular/core';
import type { ToastButton } from '@ionic/angular';
import { ToastController } from '@ionic/angular/toast-controller';
import { logoutSignal } from '../events/logout-signal';

const GAP = 8;

/** Short news at the bottom of the screen, above the page's own buttons. Later news stands above earlier. */
@Service()
export class ToastService {
  private readonly toasts = inject(ToastController);
  private readonly shown = new Set<HTMLIonToastElement>();
  private readonly untilLogout = logoutSignal();

  /** A page's content makes room for its buttons, which come and go, and has none once the page is left. */
  private readonly contents = new ResizeObserver(() => requestAnimationFrame(() => this.stack()));

  /** Without a duration, in milliseconds, it stays until somebody takes it away. */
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
    // Escape, and a phone's own Back, close the last of these in the document: that has to be the dialog.
    toast.parentElement
      ?.querySelector(':scope > :is(ion-modal, ion-popover, ion-action-sheet)')
      ?.before(toast);
    this.shown.add(toast);
    void toast.onDidDismiss().then(() => {
      this.shown.delete(toast);
      this.stack();
    });
    this.stack();
    await toast.present();
    // Those that came together had no height yet.
    this.stack();
    // A sign-out closes only what is on the screen by then.
    if (signal.aborted) void toast.dismiss();
    return toast;
  }

  private stack() {
    if (!this.shown.size) return;
    for (const content of document.querySelectorAll('ion-content')) this.contents.observe(content);
    const footers = [...document.querySelectorAll<HTMLElement>('ion-footer')];
    let lift =
      footers
        .map((footer) => footer.offsetHeight)
        .filter(Boolean)
        .at(-1) ?? 0;
    const toasts = [...this.shown];
    const heights = toasts.map(
      ({ shadowRoot }) =>
        (shadowRoot?.querySelector<HTMLElement>('.toast-wrapper')?.offsetHeight ?? 0) + GAP,
    );
    // A flood of news would cover the page, so the earliest step back until there is room again.
    let needed = heights.reduce((sum, height) => sum + height);
    toasts.forEach((toast, index) => {
      const hasRoom = needed <= innerHeight / 2 || index === toasts.length - 1;
      toast.style.visibility = hasRoom ? '' : 'hidden';
      toast.style.translate = `0 ${-lift}px`;
      if (hasRoom) lift += heights[index];
      else needed -= heights[index];
    });
  }
}
