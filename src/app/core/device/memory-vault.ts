import type { Vault } from './vault';

/**
 * Simulates a phone's secure storage in a browser, for tests by hand. A reload deletes all values.
 */
export class MemoryVault implements Vault {
  private readonly values = new Map<string, string>();

  isAvailable() {
    return Promise.resolve(true);
  }

  /** Simulates a fingerprint check: "OK" passes, and "Cancel" fails. */
  verifyIdentity({ reason, title }: { reason: string; title: string }) {
    return confirm(`${title}\n${reason}`) ? Promise.resolve() : Promise.reject(new Error());
  }

  read(key: string) {
    return Promise.resolve(this.values.get(key) ?? '');
  }

  write(key: string, value: string) {
    this.values.set(key, value);
    return Promise.resolve();
  }
}
