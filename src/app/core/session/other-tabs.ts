import { StorageKeys } from '../constants/storage-keys';
import type { AuthService } from './auth.service';
import type { SessionEnd } from './session-end';

/**
 * Restarts this tab if another tab has signed out, or signed in another user. All tabs of a browser
 * share one session. Without a restart, this tab would show the data of one user and send the token
 * of another.
 */
export function followOtherTabs(auth: AuthService, sessionEnd: SessionEnd) {
  function checkSession() {
    if (!auth.loggedUser()) joinStoredSession(auth);
    // Check `hasExpired` first. `isCurrent` reads the tab's storage, and that deletes the tab's
    // values if another tab has signed out. After an expired session, these values are still needed
    // for the next sign-in.
    else if (auth.hasExpired) sessionEnd.expired();
    else if (!auth.isCurrent) auth.leave(() => location.reload());
  }

  const sessionKeys: (string | null)[] = [
    StorageKeys.LOGGED_IN,
    StorageKeys.ACCESS_TOKEN,
    StorageKeys.SESSION_ID,
    null,
  ];
  addEventListener('storage', ({ key }) => sessionKeys.includes(key) && checkSession());
  // A page that the browser restores from its cache has missed the events of other tabs.
  addEventListener('pageshow', ({ persisted }) => persisted && checkSession());
}

/**
 * If this tab has no signed-in user, but another tab has started a session, uses that session.
 * Returns whether this is the case.
 *
 * The application then restarts in this tab. There is one exception: if the same user's session
 * expired in this tab, their pages are still in memory, and are shown again without a restart.
 */
export function joinStoredSession(auth: AuthService) {
  if (auth.loggedIn() || !auth.hasStoredSession) return false;
  if (auth.resume()) return true;
  // Open the main menu instead of reloading the page, because the current address may be the logout
  // page.
  auth.leave(() => location.replace(new URL('mainmenu', document.baseURI)));
  return true;
}
