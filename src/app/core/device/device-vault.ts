import { inject, Service } from '@angular/core';
import { browserVault } from '../providers';
import { PhoneShell } from './phone-shell';
import type { Vault } from './vault';

export interface Credentials {
  username: string;
  password: string;
  /** The user that the credentials belong to, in the format of `personKey`. */
  person: string;
}

/** Phones already store credentials under this key, so it must stay the same. */
const CREDENTIALS = 'passgate';
const PIN = 'pin';
const PIN_FORGOTTEN = 'pinForgotten';

/**
 * Stores the credentials of the last sign-in and a PIN on a phone, for the next sign-in. Browsers
 * have no safe place for such secrets.
 */
@Service()
export class DeviceVault {
  private readonly open = inject(PhoneShell).isPhone ? openPhoneVault : browserVault;
  private vault?: Promise<Vault>;

  readonly isSupported = !!this.open;

  private async openVault() {
    if (!this.open) throw new Error("This device can't store secrets.");
    return await (this.vault ??= this.open());
  }

  /** Returns whether the device can identify its owner, for example by fingerprint. */
  async isAvailable() {
    try {
      return await (await this.openVault()).isAvailable();
    } catch {
      return false;
    }
  }

  /**
   * Returns the credentials of the last sign-in if the device identifies its owner, and undefined
   * otherwise.
   */
  async credentials() {
    try {
      const vault = await this.openVault();
      const credentials = JSON.parse(await vault.read(CREDENTIALS)) as Credentials;
      await vault.verifyIdentity({ reason: 'For easy log in', title: 'Log in' });
      return credentials;
    } catch {
      return undefined;
    }
  }

  async storeCredentials(credentials: Credentials) {
    await (await this.openVault()).write(CREDENTIALS, JSON.stringify(credentials));
  }

  /**
   * Deletes the stored credentials, so that the next sign-in requires a password.
   *
   * If `matchesOwner` is set, deletes the credentials only if it returns true for their owner,
   * because another user may have borrowed the device. The owner is undefined if an earlier version
   * of the application has stored the credentials.
   */
  async deleteCredentials(matchesOwner: (person?: string) => boolean = () => true) {
    const vault = await this.openVault();
    const stored = await vault.read(CREDENTIALS);
    if (stored && matchesOwner((JSON.parse(stored) as Partial<Credentials>).person))
      await vault.write(CREDENTIALS, '');
  }

  /**
   * Returns the PIN, or an empty string if the user has set no PIN. If the PIN can't be read,
   * throws an error, because the user may have set one.
   */
  async pin() {
    return (await this.openVault()).read(PIN);
  }

  async setPin(pin: string) {
    const vault = await this.openVault();
    await vault.write(PIN, pin);
    await vault.write(PIN_FORGOTTEN, '');
  }

  /**
   * Returns whether the user has forgotten the PIN. If so, the device doesn't offer the stored
   * credentials until the user sets a new PIN. Throws an error if the storage can't be read.
   */
  async isPinForgotten() {
    return (await (await this.openVault()).read(PIN_FORGOTTEN)) === 'true';
  }

  /** Marks the PIN as forgotten until a new one is set. */
  async forgetPin() {
    await (await this.openVault()).write(PIN_FORGOTTEN, 'true');
  }
}

async function openPhoneVault(): Promise<Vault> {
  const { PhoneVault } = await import('./phone-vault');
  return new PhoneVault();
}
