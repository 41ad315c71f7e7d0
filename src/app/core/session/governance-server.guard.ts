import { inject } from '@angular/core';
import { Router } from '@angular/router';
import { catchError, map, of, type Observable } from 'rxjs';
import { showError } from '../feedback/show-error';
import { UtilityService } from '../feedback/utility.service';
import { Refusal } from '../http/outcome';
import { AuthService } from './auth.service';

/**
 * Returns a guard for pages that need the access-governance server. The guard waits until the menu
 * has loaded, because the menu's response contains the address of that server.
 *
 * If the company has no such server, the guard shows `text` and opens the main menu. If `text` is
 * omitted, the page opens, and its requests fail.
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
