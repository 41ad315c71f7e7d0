import { EnvironmentInjector, inject, Service } from '@angular/core';
import { PhoneShell } from '../device/phone-shell';
import { BrowserUpdates } from './browser-updates';
import { PhoneUpdates } from './phone-updates';

/** Where newer builds of the application come from. */
@Service({
  factory: () =>
    inject(PhoneShell).isPhone
      ? new PhoneUpdates()
      : new BrowserUpdates(inject(EnvironmentInjector)),
})
export abstract class UpdateSource {
  /** Calls back each time a newer build lies ready on the device. */
  abstract onReady(tell: () => void): void;
  /** Looks for a newer build and fetches it. */
  abstract check(): Promise<unknown>;
  /** Starts the application again, with the newer build. */
  abstract activate(): Promise<unknown>;
}
