/*
 * Implements the vault by passing its calls to the biometric plugin. `DeviceVault` loads this code
 * only on phones.
 */
import { NativeBiometric } from '@capgo/capacitor-native-biometric';
import type { Vault } from './vault';

/** The phone's own storage for secrets, which its hardware encrypts. */
export class PhoneVault implements Vault {
  async isAvailable() {
    return (await NativeBiometric.isAvailable()).isAvailable;
  }

  verifyIdentity(question: { reason: string; title: string }) {
    return NativeBiometric.verifyIdentity(question);
  }

  async read(key: string) {
    // A key without saved data reads as an empty string, which `DeviceVault` takes to mean that no
    // PIN is set.
    const { isSaved } = await NativeBiometric.isDataSaved({ key });
    return isSaved ? (await NativeBiometric.getData({ key })).value : '';
  }

  write(key: string, value: string) {
    return NativeBiometric.setData({ key, value });
  }
}
