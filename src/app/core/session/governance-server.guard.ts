import { inject } from '@angular/core';
import { Router } from '@angular/router';
import { catchError, map, of, type Observable } from 'rxjs';
import { showError } from '../feedback/show-error';
import { UtilityService } from '../feedback/utility.service';
import { Refusal } from '../http/outcome';
import { AuthService } from './auth.service';

/**
 * For pages that ask the access-governance server. Its address comes with the menu, which may still be on its way.
 * A company without such a server is told `text`; without one, the page is let in, and its calls fail.
 */
export function governanceServerGuard(text?: string) {
  return () => {
    const auth = inject(AuthService);
    const router = inject(Router);
    const utility = inject(UtilityService);
    const address: Observable<unknown> = auth.agBaseUrl ? of(true) : auth.getAuthMenuEntries();
    return address.pipe(
      map(() => {
        if (text && !auth.agBaseUrl) throw new Refusal(text);
        return true;
      }),
      catchError((error: unknown) => {
        if (!text) return of(true);
        showError(utility, error, text);
        return of(router.parseUrl('/mainmenu'));
      }),
    );
  };
}
