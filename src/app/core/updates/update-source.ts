import { EnvironmentInjector, inject, Service } from '@angular/core';
import { PhoneShell } from '../device/phone-shell';
import { BrowserUpdates } from './browser-updates';
import { PhoneUpdates } from './phone-updates';
import { UpdateProvider } from './update-provider';

/** Provides new versions of the application. */
@Service({
  factory: () =>
    inject(PhoneShell).isPhone
      ? new PhoneUpdates()
      : new BrowserUpdates(inject(EnvironmentInjector)),
})
export abstract class UpdateSource extends UpdateProvider {}
