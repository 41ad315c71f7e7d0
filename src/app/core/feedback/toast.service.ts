import { inject, Service } from '@angular/core';
import type { ToastButton } from '@ionic/angular';
import { ToastController } from '@ionic/angular/toast-controller';

/** Short news at the bottom of the screen. */
@Service()
export class ToastService {
  private readonly toasts = inject(ToastController);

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
