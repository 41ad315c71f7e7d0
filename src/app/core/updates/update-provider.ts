/** What a provider of newer builds does. */
export abstract class UpdateProvider {
  /** Calls back each time a newer build lies ready on the device. */
  abstract onReady(tell: () => void): void;
  /** Looks for a newer build and fetches it. */
  abstract check(): Promise<unknown>;
  /** Starts the application again, with the newer build. */
  abstract activate(): Promise<unknown>;
}
