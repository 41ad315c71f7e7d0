import { initializeApp } from 'firebase/app';
import { getMessaging, getToken, isSupported, onMessage } from 'firebase/messaging';
import type { CloudProject } from '../../../settings/settings';
import type { PushHandlers, PushProvider } from './push-provider';

const SCOPE = 'firebase-cloud-messaging-push-scope';

export class BrowserPush implements PushProvider {
  private readonly project;
  private readonly vapidKey;
  private stop?: () => void;

  constructor(project: CloudProject, vapidKey: string) {
    this.project = project;
    this.vapidKey = vapidKey;
  }

  private async messaging() {
    return (await isSupported()) ? getMessaging(initializeApp(this.project)) : undefined;
  }

  async getToken() {
    const messaging = await this.messaging();
    if (!messaging) return undefined;
    const serviceWorkerRegistration = await startWorker();
    return getToken(messaging, { vapidKey: this.vapidKey, serviceWorkerRegistration });
  }

  /** Does nothing, because browsers don't support topics. */
  subscribeTo() {
    return Promise.resolve();
  }

  async listen({ received }: Partial<PushHandlers>) {
    const messaging = await this.messaging();
    this.stop?.();
    if (messaging && received) this.stop = onMessage(messaging, received);
  }

  async clearShown() {
    const worker = await navigator.serviceWorker.getRegistration(SCOPE);
    for (const shown of (await worker?.getNotifications()) ?? []) shown.close();
  }
}

/**
 * Registers the service worker for push messages. It has its own scope, so that it doesn't replace
 * the worker that caches the application's files.
 */
async function startWorker() {
  const registration = await navigator.serviceWorker.register('firebase-messaging-sw.js', {
    scope: SCOPE,
  });
  const worker = registration.installing ?? registration.waiting;
  // Only an active worker can receive a push token.
  if (worker && !registration.active) {
    await new Promise<void>((resolve) => {
      worker.addEventListener('statechange', () => {
        if (worker.state === 'activated' || worker.state === 'redundant') resolve();
      });
    });
  }
  return registration;
}
