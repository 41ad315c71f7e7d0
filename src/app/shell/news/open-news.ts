import type { Injector } from '@angular/core';
import { showCodeLoadError } from '../../core/feedback/show-error';
import { UtilityService } from '../../core/feedback/utility.service';

/** Opens the release notes. Their code is loaded on demand, so that it doesn't delay the menus. */
export async function openNews(injector: Injector, cssClass = '') {
  try {
    const { DialogService } = await import('../../core/feedback/dialog.service');
    const load = async () => (await import('./news.modal')).NewsModalComponent;
    await injector.get(DialogService).open("What's New", load, {}, { cssClass });
  } catch (error) {
    showCodeLoadError(injector.get(UtilityService), error);
  }
}
