import { Service } from '@angular/core';
import { Capacitor } from '@capacitor/core';

/** The phone's own side of the application. In a browser there is none. */
@Service()
export class PhoneShell {
  readonly isPhone = Capacitor.isNativePlatform();
  readonly system = Capacitor.getPlatform() as 'ios' | 'android' | 'web';
}
