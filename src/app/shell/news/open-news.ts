import type { ModalController } from '@ionic/angular/modal-controller';

/** Shows what has changed in the product. */
export async function openNews(modals: ModalController, cssClass = '') {
  const { NewsModalComponent } = await import('./news.modal');
  const modal = await modals.create({
    component: NewsModalComponent,
    cssClass,
    htmlAttributes: { 'aria-label': "What's New" },
  });
  await modal.present();
}
