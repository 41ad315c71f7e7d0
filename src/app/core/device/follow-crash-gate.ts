import { inject, Injector } from '@angular/core';
import { AuthService } from '../session/auth.service';
import { PhoneShell } from './phone-shell';

/** Loads the crash reports when the session asks for them, on phones only. Call it once, while being constructed. */
export function followCrashGate() {
  if (!inject(PhoneShell).isPhone) return;
  const injector = inject(Injector);
  inject(AuthService).crashReportingRequested.subscribe(() => {
    import('./crash-reports')
      .then(({ CrashReports }) => injector.get(CrashReports).follow())
      .catch((error: unknown) => console.warn(error));
  });
}
