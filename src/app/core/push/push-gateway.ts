import { inject, Service } from '@angular/core';
import { cloud } from '../../../settings/environment';
import { PhoneShell } from '../device/phone-shell';
import { inTurn } from '../events/in-turn';
import { loadOnce } from '../events/load-once';

export interface PushMessage {
  notification?: { title?: string; body?: string; image?: string };
  data?: PushData;
}

export interface PushData {
  notificationType?: string;
  /** What it is about, as JSON. */
  data?: unknown;
  /** What the person chose and typed within the notification. */
  action?: string;
  textInput?: string;
  /** The texts, as iOS delivers them. */
  aps?: { alert?: { title?: string; body?: string } };
}

export interface PushHandlers {
  received: (message: PushMessage) => void;
  /** The person tapped the notification itself. */
  tapped: (message: PushMessage) => void;
}

/** What a provider of push messages does. */
export interface PushProvider {
  /** Undefined where there are no push messages, or the person wants none. */
  getToken(): Promise<string | undefined>;
  subscribeTo(topic: string): Promise<unknown>;
  /** These handlers take the place of the former ones. */
  listen(handlers: Partial<PushHandlers>): Promise<unknown>;
  stopListening(): Promise<unknown>;
}

/** The push service of this device. Its provider is loaded when it is first needed. */
@Service()
export class PushGateway implements PushProvider {
  private readonly push = loadOnce(inject(PhoneShell).isPhone ? loadPhonePush : cloud.push);
  /** Two sign-ins shortly after each other must not leave two pairs of handlers. */
  private readonly inTurn = inTurn();

  async getToken() {
    return (await this.push()).getToken();
  }

  async subscribeTo(topic: string) {
    await (await this.push()).subscribeTo(topic);
  }

  listen(handlers: Partial<PushHandlers>) {
    return this.inTurn(async () => (await this.push()).listen(handlers));
  }

  stopListening() {
    return this.inTurn(async () => (await this.push()).stopListening());
  }
}

async function loadPhonePush(): Promise<PushProvider> {
  const { PhonePush } = await import('./phone-push');
  return new PhonePush();
}
