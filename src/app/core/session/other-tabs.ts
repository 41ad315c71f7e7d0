import { StorageKeys } from '../constants/storage-keys';
import type { AuthService } from './auth.service';
import type { SessionEnd } from './session-end';

/**
 * All tabs of a browser share one session. When another one signs out, or signs in somebody else, this one must
 * not go on showing one person's data and sending with the other one's token: it starts again.
 */
export function followOtherTabs(auth: AuthService, sessionEnd: SessionEnd) {
  function follow() {
    if (!auth.loggedUser()) joinStoredSession(auth);
    // First, for any other look at what this tab holds would drop it.
    else if (auth.hasExpired) sessionEnd.expired();
    else if (!auth.isInForce) auth.leave(() => location.reload());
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

/**
 * Whether somebody has signed in elsewhere while nobody is here. Then this tab starts again, as theirs, unless it
 * still has the pages on which their former session ended.
 */
export function joinStoredSession(auth: AuthService) {
  if (auth.loggedIn() || !auth.hasStoredSession) return false;
  if (auth.resume()) return true;
  // Not a reload: the address may be the one that signs out.
  auth.leave(() => location.replace(new URL('mainmenu', document.baseURI)));
  return true;
}
