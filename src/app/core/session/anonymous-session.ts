import { inject, Service } from '@angular/core';
import { OWN_PASSWORD, PmService } from '../api/pm/pm.service';
import { RdsService, type UserLookup } from '../discovery/rds.service';
import { UtilityService } from '../feedback/utility.service';
import { DraftStore } from '../storage/draft-store';
import { StorageService } from '../storage/storage.service';
import type { MenuId } from '../constants/menu-ids';
import { MenuItems } from '../constants/menu-items';
import { ModuleCatalog } from '../constants/modules';
import { StorageKeys } from '../constants/storage-keys';
import { AuthService } from './auth.service';
import { ExpiredSession } from './expired-session';
import { joinStoredSession } from './other-tabs';

/**
 * Session of a user who can't sign in. It begins when the captcha is accepted, and ends when the
 * account is unlocked or the password is changed.
 */
@Service()
export class AnonymousSession {
  private readonly auth = inject(AuthService);
  private readonly drafts = inject(DraftStore);
  private readonly expiredSession = inject(ExpiredSession);
  private readonly pm = inject(PmService);
  private readonly rds = inject(RdsService);
  private readonly storage = inject(StorageService);
  private readonly utility = inject(UtilityService);

  /**
   * Starts the session after the captcha was accepted. Returns false if the token contains no user.
   */
  begin(token: string, lookup: UserLookup, id: MenuId) {
    const user = this.auth.getAnonUserTokenData(token);
    const entry = MenuItems.menuItems.find((row) => row.id === id);
    if (!user || !entry) return false;
    if (joinStoredSession(this.auth)) return true;
    this.expiredSession.clearMemory();
    this.end();
    this.rds.anonToken = token;
    this.storage.localSet(StorageKeys.ANON_PM_TOKEN, token);
    this.storage.localSet(StorageKeys.ANON_USER_DATA, {
      ...lookup,
      domain: user.UserPrimaryDomain,
    });
    // Users who can't sign in always need MFA. The menu entry may still contain the setting of a
    // user who was signed in before.
    const selected = { ...entry, isMFARequired: true };
    this.auth.selectedMenuEntry.set(selected);
    this.drafts.startNewDraft(ModuleCatalog.getDraftUrl(selected));
    void this.utility.goToMenuEntryPage(selected);
    return true;
  }

  /**
   * The user of this session, in the form that `RdsService` needs. Undefined if the session has
   * ended, or if this tab sends its requests with another token.
   */
  get user() {
    const token = this.storage.localGet(StorageKeys.ANON_PM_TOKEN, false);
    return token && token === this.rds.anonToken
      ? this.storage.localGet<UserLookup>(StorageKeys.ANON_USER_DATA)
      : undefined;
  }

  /**
   * Deletes the data of a user who reset a password or unlocked an account without signing in.
   * Another person may use the computer next. The sign-in page calls this, because these users
   * start and end there.
   */
  end() {
    if (this.auth.loggedIn() || this.auth.hasStoredSession) return;
    this.rds.anonToken = undefined;
    this.pm.clear();
    this.drafts.delete(OWN_PASSWORD);
    for (const key of [
      StorageKeys.ANON_PM_TOKEN,
      StorageKeys.ANON_USER_DATA,
      StorageKeys.PM_MFA_SESSION_ID,
      StorageKeys.PM_VERIFICATION,
      StorageKeys.KH_USER_CONNECTORS,
      StorageKeys.KH_CONNECTOR_RESULTS,
    ]) {
      this.storage.localRemove(key);
    }
  }
}
