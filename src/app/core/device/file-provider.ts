/** What a provider of file delivery does. The blob's type says what a file is; names may come from anywhere. */
export abstract class FileProvider {
  /** A download in a browser. A phone keeps the file and shows it. */
  abstract save(file: Blob, name: string): Promise<void>;
  /** Shows the file. False when the browser allowed no window, as it does some seconds after a tap. */
  abstract open(file: Blob, name: string, windowFeatures?: string): Promise<boolean>;
  /** Offers the file to the phone's other applications. */
  abstract share(file: Blob, name: string, title: string): Promise<void>;
}
