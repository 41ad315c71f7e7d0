import { StorageKeys } from '../vocabulary/storage-keys';
import type { AuthService } from './auth.service';

/**
 * All tabs of a browser share one session. When another one signs out, or signs in somebody else, this one must
 * not go on showing one person's data and sending with the other one's token: it starts again.
 */
export function followOtherTabs(auth: AuthService) {
  const ofSession: (string | null)[] = [StorageKeys.LOGGED_IN, StorageKeys.ACCESS_TOKEN, null];
  addEventListener('storage', ({ key }) => {
    const user = auth.loggedUser();
    if (!user || !ofSession.includes(key)) return;
    const stored = auth.getDecodedUserData();
    const isSame =
      stored?.UserId === user.UserId && stored.UserPrimaryDomain === user.UserPrimaryDomain;
    if (!isSame) location.reload();
  });
}
