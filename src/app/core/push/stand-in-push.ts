/*
 * Implements push messages on top of standInCloud: getToken subscribes with the token, and
 * incoming messages go to the received handler, while taps are ignored.
 */
import { standInCloud } from '../cloud-store/stand-in-cloud';
import { StorageKeys } from '../constants/storage-keys';
import type { PushHandlers, PushMessage, PushProvider } from './push-provider';

export class StandInPush implements PushProvider {
  private readonly cloud;
  private received?: PushHandlers['received'];

  constructor(url: string) {
    this.cloud = standInCloud(url);
  }

  getToken() {
    const token = localStorage.getItem(StorageKeys.FIREBASE_TOKEN) ?? crypto.randomUUID();
    // Looks up the handler when a message arrives, so a later listen call takes effect without a
    // new subscription.
    this.cloud.receivePush(token, (message) => this.received?.(message as PushMessage));
    return Promise.resolve(token);
  }

  subscribeTo() {
    return Promise.resolve();
  }

  listen({ received }: Partial<PushHandlers>) {
    this.received = received;
    return Promise.resolve();
  }

  clearShown() {
    return Promise.resolve();
  }
}
