import { inject, Service } from '@angular/core';
import type { ToastButton } from '@ionic/angular';
import { ToastController } from '@ionic/angular/toast-controller';

/** Short news at the bottom of the screen, which stays until somebody takes it away. */
@Service()
export class ToastService {
  private readonly toasts = inject(ToastController);

  async present(message: string, buttons: ToastButton[]) {
    const toast = await this.toasts.create({
      message,
      buttons,
      position: 'bottom',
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
