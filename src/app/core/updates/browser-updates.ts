import { createEnvironmentInjector, type EnvironmentInjector } from '@angular/core';
import { provideServiceWorker, SwUpdate } from '@angular/service-worker';
import { filter } from 'rxjs';
import { environment } from '../../../settings/environment';
import type { UpdateProvider } from './update-provider';

const WORKER = 'ngsw-worker.js';

/**
 * Updates the application through a service worker, which stores one complete version in the
 * browser. Only the production build has a service worker. During development, it would show
 * outdated builds.
 */
export class BrowserUpdates implements UpdateProvider {
  private readonly worker?: SwUpdate;

  constructor(parent: EnvironmentInjector) {
    if (!environment.production || !('serviceWorker' in navigator)) return;
    // The service worker is set up here and not at startup, so that the application starts faster.
    this.worker = createEnvironmentInjector([provideServiceWorker(WORKER)], parent).get(SwUpdate);
    navigator.serviceWorker.addEventListener('controllerchange', () =>
      navigator.serviceWorker.controller?.postMessage({ action: 'INITIALIZE' }),
    );
    navigator.serviceWorker.register(WORKER).catch((error: unknown) => console.warn(error));
  }

  onReady(listener: () => void) {
    this.worker?.versionUpdates
      .pipe(filter(({ type }) => type === 'VERSION_READY'))
      .subscribe(listener);
  }

  async check() {
    if (!this.worker) return;
    await this.worker.checkForUpdate();
    console.log('checking for updates');
  }

  async activate() {
    await this.worker?.activateUpdate();
    location.reload();
  }
}
