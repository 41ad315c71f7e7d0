import { inject, Injector } from '@angular/core';
import { AuthService } from '../session/auth.service';
import { PhoneShell } from './phone-shell';

/**
 * On phones, loads the code for crash reports when `AuthService` requests crash reporting. Call
 * this function once, in a constructor.
 */
export function followCrashGate() {
  if (!inject(PhoneShell).isPhone) return;
  const injector = inject(Injector);
  inject(AuthService).crashReportingRequested.subscribe(() => {
    import('./crash-reports')
      .then(({ CrashReports }) => injector.get(CrashReports).follow())
      .catch((error: unknown) => console.warn(error));
  });
}
