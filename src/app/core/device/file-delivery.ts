import { inject, Service } from '@angular/core';
import { BrowserFiles } from './browser-files';
import { FileProvider } from './file-provider';
import { PhoneFiles } from './phone-files';
import { PhoneShell } from './phone-shell';

/** Hands files to the person. */
@Service({ factory: () => (inject(PhoneShell).isPhone ? new PhoneFiles() : new BrowserFiles()) })
export abstract class FileDelivery extends FileProvider {}
