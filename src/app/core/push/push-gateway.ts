import { inject, Service } from '@angular/core';
import { cloud } from '../../../settings/environment';
import { PhoneShell } from '../device/phone-shell';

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
  private readonly load = inject(PhoneShell).isPhone ? loadPhonePush : cloud.push;
  private provider?: Promise<PushProvider>;
  private lastChange: Promise<unknown> = Promise.resolve();

  private get push() {
    this.provider ??= this.load().catch((error: unknown) => {
      this.provider = undefined;
      throw error;
    });
    return this.provider;
  }

  async getToken() {
    return (await this.push).getToken();
  }

  async subscribeTo(topic: string) {
    await (await this.push).subscribeTo(topic);
  }

  listen(handlers: Partial<PushHandlers>) {
    return this.inTurn((push) => push.listen(handlers));
  }

  stopListening() {
    return this.inTurn((push) => push.stopListening());
  }

  /** Two sign-ins shortly after each other must not leave two pairs of handlers. */
  private inTurn(change: (push: PushProvider) => Promise<unknown>) {
    const done = this.lastChange.then(async () => change(await this.push));
    this.lastChange = done.catch(() => undefined);
    return done;
  }
}

async function loadPhonePush(): Promise<PushProvider> {
  const { PhonePush } = await import('./phone-push');
  return new PhonePush();
}
