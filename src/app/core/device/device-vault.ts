import { inject, Service } from '@angular/core';
import { environment } from '../../../settings/environment';
import { browserVault } from '../providers';
import { PhoneShell } from './phone-shell';
import type { Vault } from './vault';

export interface Credentials {
  username: string;
  password: string;
  /** Whose they are, by `personKey`. */
  person: string;
}

const PIN = 'pin';
const PIN_FORGOTTEN = 'pinForgotten';

/** What a phone keeps for the next sign-in: the last credentials, and a PIN. Browsers have no safe place for them. */
@Service()
export class DeviceVault {
  private readonly open = inject(PhoneShell).isPhone ? openPhoneVault : browserVault;
  private vault?: Promise<Vault>;

  readonly isThere = !!this.open;

  private async use() {
    if (!this.open) throw new Error('This device keeps no secrets.');
    return await (this.vault ??= this.open());
  }

  /** Whether the device can recognise its owner. */
  async isAvailable() {
    try {
      return await (await this.use()).isAvailable();
    } catch {
      return false;
    }
  }

  /** Those of the last sign-in, for its owner only. Nothing for anybody else. */
  async credentials() {
    try {
      const vault = await this.use();
      const credentials = JSON.parse(await vault.read(environment.credentialServer)) as Credentials;
      await vault.verifyIdentity({ reason: 'For easy log in', title: 'Log in' });
      return credentials;
    } catch {
      return undefined;
    }
  }

  async keepCredentials(credentials: Credentials) {
    await (await this.use()).write(environment.credentialServer, JSON.stringify(credentials));
  }

  /**
   * The next sign-in needs a typed password, which is then kept again. `isMeant` says whose is forgotten, as the device
   * may be borrowed; of one that an earlier version kept, it isn't known whose it is.
   */
  async forgetCredentials(isMeant: (person?: string) => boolean = () => true) {
    const vault = await this.use();
    const kept = await vault.read(environment.credentialServer);
    if (kept && isMeant((JSON.parse(kept) as Partial<Credentials>).person))
      await vault.write(environment.credentialServer, '');
  }

  /** Empty when there is none. Fails when it can't be read, which must not pass for none. */
  async pin() {
    return (await this.use()).read(PIN);
  }

  async setPin(pin: string) {
    const vault = await this.use();
    await vault.write(PIN, pin);
    await vault.write(PIN_FORGOTTEN, '');
  }

  /** While it is, the device signs nobody in. Fails when it can't be read. */
  async isPinForgotten() {
    return (await (await this.use()).read(PIN_FORGOTTEN)) === 'true';
  }

  /** Until another one is set. */
  async forgetPin() {
    await (await this.use()).write(PIN_FORGOTTEN, 'true');
  }
}

async function openPhoneVault(): Promise<Vault> {
  const { PhoneVault } = await import('./phone-vault');
  return new PhoneVault();
}
