export abstract class UpdateProvider {
  /** Calls `listener` each time a new version has been downloaded. */
  abstract onReady(listener: () => void): void;
  /** Checks for a new version, and downloads it. */
  abstract check(): Promise<unknown>;
  /** Restarts the application with the new version. */
  abstract activate(): Promise<unknown>;
}
