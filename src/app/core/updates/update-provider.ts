/** Interface for updating the application. */
export abstract class UpdateProvider {
  /** Calls the function each time a new version has been downloaded. */
  abstract onReady(tell: () => void): void;
  /** Checks for a new version, and downloads it. */
  abstract check(): Promise<unknown>;
  /** Restarts the application with the new version. */
  abstract activate(): Promise<unknown>;
}
