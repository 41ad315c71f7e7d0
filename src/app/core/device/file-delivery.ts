import { inject, Service } from '@angular/core';
import { BrowserFiles } from './browser-files';
import { FileProvider } from './file-provider';
import { PhoneFiles } from './phone-files';
import { PhoneShell } from './phone-shell';

/** Saves, opens and shares files in the way that the device supports. */
@Service({ factory: () => (inject(PhoneShell).isPhone ? new PhoneFiles() : new BrowserFiles()) })
export abstract class FileDelivery extends FileProvider {}
