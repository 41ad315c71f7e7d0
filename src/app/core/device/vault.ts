/** Stores secrets on a device, and identifies the owner of the device. */
export interface Vault {
  /** Returns whether the device can identify its owner, for example by fingerprint. */
  isAvailable(): Promise<boolean>;
  /** Throws an error if the user isn't identified as the owner. */
  verifyIdentity(question: { reason: string; title: string }): Promise<void>;
  /** Returns an empty string if the key doesn't exist. */
  read(key: string): Promise<string>;
  write(key: string, value: string): Promise<void>;
}
