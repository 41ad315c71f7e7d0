import { createEnvironmentInjector, type EnvironmentInjector } from '@angular/core';
import { provideServiceWorker, SwUpdate } from '@angular/service-worker';
import { filter } from 'rxjs';
import { environment } from '../../../settings/environment';
import type { UpdateProvider } from './update-provider';

const WORKER = 'ngsw-worker.js';

/**
 * The caching worker keeps the application in the browser, whole and of one version. Only the build that
 * people work with has one: with the stand-in it would show yesterday's build.
 */
export class BrowserUpdates implements UpdateProvider {
  private readonly worker?: SwUpdate;

  constructor(parent: EnvironmentInjector) {
    if (!environment.production || !('serviceWorker' in navigator)) return;
    // Here and not at the start, which is quicker without.
    this.worker = createEnvironmentInjector([provideServiceWorker(WORKER)], parent).get(SwUpdate);
    navigator.serviceWorker.addEventListener('controllerchange', () =>
      navigator.serviceWorker.controller?.postMessage({ action: 'INITIALIZE' }),
    );
    navigator.serviceWorker.register(WORKER).catch((error: unknown) => console.warn(error));
  }

  onReady(tell: () => void) {
    this.worker?.versionUpdates
      .pipe(filter(({ type }) => type === 'VERSION_READY'))
      .subscribe(tell);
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
