import { inject, Service } from '@angular/core';
import type { ToastButton } from '@ionic/angular';
import { ToastController } from '@ionic/angular/toast-controller';
import { onLogout } from '../events/on-logout';

/** Short news at the bottom of the screen. */
@Service()
export class ToastService {
  private readonly toasts = inject(ToastController);

  constructor() {
    // They may offer what belongs to the person who leaves.
    onLogout(() => {
      for (const toast of document.querySelectorAll('ion-toast')) void toast.dismiss();
    });
  }

  /** Without a duration, in milliseconds, it stays until somebody takes it away. */
  async present(message: string, buttons: ToastButton[], duration?: number) {
    const toast = await this.toasts.create({
      message,
      buttons,
      duration,
      position: 'bottom',
      cssClass: 'toast-message',
      // Above the page's own buttons.
      positionAnchor: footerOnScreen(),
    });
    await toast.present();
    return toast;
  }
}

function footerOnScreen() {
  const footers = document.querySelectorAll<HTMLElement>('ion-footer');
  return [...footers].filter((footer) => footer.checkVisibility() && footer.offsetHeight).at(-1);
}
