import { inject, Injector } from '@angular/core';
import { NavigationEnd, Router, type CanActivateFn } from '@angular/router';
import { first } from 'rxjs';
import { cloud } from '../core/providers';
import { AuthService } from '../core/session/auth.service';
import { joinStoredSession } from '../core/session/other-tabs';
import { hasSessionLink } from '../core/session/session-link';
import { StorageService } from '../core/storage/storage.service';
import { AppVersion } from '../core/updates/version';
import { StorageKeys } from '../core/constants/storage-keys';
import { openNews } from './news/open-news';

/** Pages for users who can't sign in, for example because they forgot their password. */
const anonymousPages = [
  '/pm/unlock/mfa-selector',
  '/pm/unlock/mfa-solver',
  '/pm/unlock/connectors',
  '/pm/forgot/mfa-selector',
  '/pm/forgot/mfa-solver',
  '/pm/forgot/connectors',
  '/pm/forgot',
];

/**
 * Opens the sign-in page instead if the user isn't signed in, except for `anonymousPages`. After an
 * update, shows the release notes once.
 */
export const AuthGuard: CanActivateFn = (_route, { url }) => {
  const router = inject(Router);
  const storage = inject(StorageService);
  const isSignedIn = inject(AuthService).loggedIn();

  const seenVersion = storage.localGet(StorageKeys.APP_VERSION, false);
  if (cloud && isSignedIn && seenVersion && seenVersion !== AppVersion) {
    storage.localSet(StorageKeys.APP_VERSION, AppVersion);
    const injector = inject(Injector);
    // Open the release notes only after the navigation, because dialogs close together with the
    // previous page.
    router.events
      .pipe(first((event) => event instanceof NavigationEnd))
      .subscribe(() => void openNews(injector, 'top-priority'));
  }

  const [path] = url.split(/[?#]/);
  if (anonymousPages.some((page) => path.startsWith(page))) return true;

  // A link from another Passgate deployment may contain a session. The main menu page signs the
  // user in with it.
  const hasSessionInLink = path === '/mainmenu' && hasSessionLink('mainmenu');
  return (
    isSignedIn ||
    hasSessionInLink ||
    router.parseUrl(`/login/${sessionStorage.getItem(StorageKeys.SOURCE) ?? 'teams'}`)
  );
};

/**
 * Keeps signed-in users away from the sign-in pages, including users who signed in on another tab.
 */
export const LoginGuard: CanActivateFn = () => {
  const auth = inject(AuthService);
  return auth.loggedIn() ? inject(Router).parseUrl('/mainmenu') : !joinStoredSession(auth);
};

/**
 * Prevents a second logout from the same entry in the browser history. A user who goes back to the
 * logout page may have signed in again, and must stay signed in.
 */
export const LogoutGuard: CanActivateFn = () => {
  const router = inject(Router);
  const hasSignedOut = !!router.currentNavigation()?.extras.state?.['isSpent'];
  return !hasSignedOut || !inject(AuthService).hasStoredSession || router.parseUrl('/mainmenu');
};
