import { EnvironmentInjector, inject, Service } from '@angular/core';
import { PhoneShell } from '../device/phone-shell';
import { BrowserUpdates } from './browser-updates';
import { PhoneUpdates } from './phone-updates';
import { UpdateProvider } from './update-provider';

/**
 * Finds and installs new versions: on phones from the live-update service, and in browsers through
 * the service worker.
 */
@Service({
  factory: () =>
    inject(PhoneShell).isPhone
      ? new PhoneUpdates()
      : new BrowserUpdates(inject(EnvironmentInjector)),
})
export abstract class UpdateSource extends UpdateProvider {}
