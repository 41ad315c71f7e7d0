import type { Vault } from './vault';

/** Plays a phone's store in a browser, for trying things out. It forgets everything on a reload. */
export class MemoryVault implements Vault {
  private readonly values = new Map<string, string>();

  isAvailable() {
    return Promise.resolve(true);
  }

  /** OK is the right finger, Cancel the wrong one. */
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
