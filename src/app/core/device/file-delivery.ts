import { inject, Service } from '@angular/core';
import { BrowserFiles } from './browser-files';
import { PhoneFiles } from './phone-files';
import { PhoneShell } from './phone-shell';

/** Hands files to the person. The blob's type says what they are; names may come from anywhere. */
@Service({ factory: () => (inject(PhoneShell).isPhone ? new PhoneFiles() : new BrowserFiles()) })
export abstract class FileDelivery {
  /** A download in a browser. A phone keeps the file and shows it. */
  abstract save(file: Blob, name: string): Promise<void>;
  /** Shows the file. False when the browser allowed no window, as it does some seconds after a tap. */
  abstract open(file: Blob, name: string, windowFeatures?: string): Promise<boolean>;
  /** Offers the file to the phone's other applications. */
  abstract share(file: Blob, name: string, title: string): Promise<void>;
}
