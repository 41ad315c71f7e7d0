import { createComponent, EnvironmentInjector, inject, Service } from '@angular/core';

/**
 * Loads the styles that the sign-in page and the main menu don't need. All other pages and all
 * dialogs wait for them.
 */
@Service()
export class PatternsService {
  private readonly injector = inject(EnvironmentInjector);
  private isLoaded = false;

  async load() {
    const { PatternsComponent } = await import('./patterns.component');
    if (this.isLoaded || this.injector.destroyed) return;
    this.isLoaded = true;
    createComponent(PatternsComponent, { environmentInjector: this.injector });
  }
}
