import { StorageKeys } from '../vocabulary/storage-keys';
import type { AuthService } from './auth.service';

/**
 * All tabs of a browser share one session. When another one signs out, or signs in somebody else, this one must
 * not go on showing one person's data and sending with the other one's token: it starts again.
 */
export function followOtherTabs(auth: AuthService) {
  function follow() {
    if (!auth.loggedUser()) joinStoredSession(auth);
    else if (!auth.isInForce) location.reload();
  }

  const ofSession: (string | null)[] = [
    StorageKeys.LOGGED_IN,
    StorageKeys.ACCESS_TOKEN,
    StorageKeys.SESSION_ID,
    null,
  ];
  addEventListener('storage', ({ key }) => ofSession.includes(key) && follow());
  // A page that the browser had put aside has heard nothing meanwhile.
  addEventListener('pageshow', ({ persisted }) => persisted && follow());
}

/** Whether somebody has signed in elsewhere while nobody is here. Then this tab starts again, as theirs. */
export function joinStoredSession(auth: AuthService) {
  if (auth.loggedIn() || !auth.hasStoredSession) return false;
  // Not a reload: the address may be the one that signs out.
  location.replace(new URL('mainmenu', document.baseURI));
  return true;
}
