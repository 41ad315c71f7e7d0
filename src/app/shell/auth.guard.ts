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

/** Who can't sign in gets help here. */
const anonymousPages = [
  '/pm/unlock/mfa-selector',
  '/pm/unlock/mfa-solver',
  '/pm/unlock/connectors',
  '/pm/forgot/mfa-selector',
  '/pm/forgot/mfa-solver',
  '/pm/forgot/connectors',
  '/pm/forgot',
];

/** Keeps people who are not signed in out, and shows once what is new in a new build. */
export const AuthGuard: CanActivateFn = (_route, { url }) => {
  const router = inject(Router);
  const storage = inject(StorageService);
  const isSignedIn = inject(AuthService).loggedIn();

  const seenVersion = storage.localGet(StorageKeys.APP_VERSION, false);
  if (cloud && isSignedIn && seenVersion && seenVersion !== AppVersion) {
    storage.localSet(StorageKeys.APP_VERSION, AppVersion);
    const injector = inject(Injector);
    // What opens before the page stands ends with the one before.
    router.events
      .pipe(first((event) => event instanceof NavigationEnd))
      .subscribe(() => void openNews(injector, 'top-priority'));
  }

  const [path] = url.split(/[?#]/);
  if (anonymousPages.some((page) => path.startsWith(page))) return true;

  // A session from another deployment, which the main menu takes over.
  const hasSessionInLink = path === '/mainmenu' && hasSessionLink('mainmenu');
  return (
    isSignedIn ||
    hasSessionInLink ||
    router.parseUrl(`/login/${sessionStorage.getItem(StorageKeys.SOURCE) ?? 'teams'}`)
  );
};

/** Who is signed in has no business on the sign-in pages. */
export const LoginGuard: CanActivateFn = () => {
  const auth = inject(AuthService);
  return auth.loggedIn() ? inject(Router).parseUrl('/mainmenu') : !joinStoredSession(auth);
};

/** A step in the browser's history signs out once. Coming back to it must not end a newer session. */
export const LogoutGuard: CanActivateFn = () => {
  const router = inject(Router);
  const isSpent = !!router.currentNavigation()?.extras.state?.['isSpent'];
  return !isSpent || !inject(AuthService).hasStoredSession || router.parseUrl('/mainmenu');
};
