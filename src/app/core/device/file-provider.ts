/**
 * Interface for saving, opening and sharing files. The blob's type determines the file type. File
 * names may come from outside the application.
 */
export abstract class FileProvider {
  /** Downloads the file in a browser. On a phone, stores the file and opens it. */
  abstract save(file: Blob, name: string): Promise<void>;
  /**
   * Opens the file. Returns false if the browser has blocked the new window. Browsers allow new
   * windows only for a few seconds after a tap.
   */
  abstract open(file: Blob, name: string, windowFeatures?: string): Promise<boolean>;
  abstract share(file: Blob, name: string, title: string): Promise<void>;
}
