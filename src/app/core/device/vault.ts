/** Where a device keeps secrets, and how it recognises its owner. */
export interface Vault {
  /** Whether it can recognise people. */
  isAvailable(): Promise<boolean>;
  /** Fails unless the person passes. */
  verifyIdentity(question: { reason: string; title: string }): Promise<void>;
  /** Empty when nothing is there. */
  read(key: string): Promise<string>;
  write(key: string, value: string): Promise<void>;
}
