import type { Injector } from '@angular/core';
import { showNotLoaded } from '../../core/feedback/show-error';
import { UtilityService } from '../../core/feedback/utility.service';

/** Shows what has changed in the product. All that it takes is loaded only then: the menus come first. */
export async function openNews(injector: Injector, cssClass = '') {
  try {
    const { DialogService } = await import('../../core/feedback/dialog.service');
    const load = async () => (await import('./news.modal')).NewsModalComponent;
    await injector.get(DialogService).open("What's New", load, {}, { cssClass });
  } catch (error) {
    showNotLoaded(injector.get(UtilityService), error);
  }
}
