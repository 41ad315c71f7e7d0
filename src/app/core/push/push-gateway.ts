import { inject, Service } from '@angular/core';
import { PhoneShell } from '../device/phone-shell';
import { createQueue } from '../events/create-queue';
import { loadOnce } from '../events/load-once';
import { cloud } from '../providers';
import type { PushHandlers, PushProvider } from './push-provider';

/**
 * Used if the company has no cloud project. In this case, there are no push messages, not even on
 * phones.
 */
const noPush: PushProvider = {
  getToken: () => Promise.resolve(undefined),
  subscribeTo: () => Promise.resolve(),
  listen: () => Promise.resolve(),
  clearShown: () => Promise.resolve(),
};

/** Push service of this device. The code of its provider is loaded on first use. */
@Service()
export class PushGateway implements PushProvider {
  private readonly push = loadOnce(this.providerOfDevice());
  /**
   * Runs calls of `listen` one after the other. Otherwise, two sign-ins in quick succession could
   * leave two pairs of handlers.
   */
  private readonly queue = createQueue();

  private providerOfDevice() {
    if (!cloud) return () => Promise.resolve(noPush);
    return inject(PhoneShell).isPhone ? loadPhonePush : cloud.push;
  }

  async getToken() {
    return (await this.push()).getToken();
  }

  async subscribeTo(topic: string) {
    await (await this.push()).subscribeTo(topic);
  }

  listen(handlers: Partial<PushHandlers>) {
    return this.queue(async () => (await this.push()).listen(handlers));
  }

  async clearShown() {
    await (await this.push()).clearShown();
  }
}

async function loadPhonePush(): Promise<PushProvider> {
  const { PhonePush } = await import('./phone-push');
  return new PhonePush();
}
