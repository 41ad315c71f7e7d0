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

/** The visit of somebody who can't sign in: from the captcha to an unlocked account or a new password. */
@Service()
export class AnonymousVisit {
  private readonly auth = inject(AuthService);
  private readonly drafts = inject(DraftStore);
  private readonly expiredSession = inject(ExpiredSession);
  private readonly pm = inject(PmService);
  private readonly rds = inject(RdsService);
  private readonly storage = inject(StorageService);
  private readonly utility = inject(UtilityService);

  /** Lets somebody on whose captcha was accepted. False when the token says nothing of them. */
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
    // Whoever was signed in before may not have needed proof. This person does.
    const selected = { ...entry, isMFARequired: true };
    this.auth.selectedMenuEntry.set(selected);
    this.drafts.startNewDraft(ModuleCatalog.getAction(selected));
    void this.utility.goToMenuEntryPage(selected);
    return true;
  }

  /**
   * Who is on it, as the discovery service knows them. Undefined once it is over, and where the proof that goes out
   * with each call isn't theirs.
   */
  get person() {
    const token = this.storage.localGet(StorageKeys.ANON_PM_TOKEN, false);
    return token && token === this.rds.anonToken
      ? this.storage.localGet<UserLookup>(StorageKeys.ANON_USER_DATA)
      : undefined;
  }

  /** Forgets who was on it, for computers are shared. The sign-in page calls it, where a visit begins and ends. */
  end() {
    if (this.auth.loggedIn() || this.auth.hasStoredSession) return;
    this.rds.anonToken = undefined;
    this.pm.forget();
    this.drafts.delete(OWN_PASSWORD);
    for (const key of [
      StorageKeys.ANON_PM_TOKEN,
      StorageKeys.ANON_USER_DATA,
      StorageKeys.PM_MFA_SESSION_ID,
      StorageKeys.PM_LAST_PRESS,
      StorageKeys.KH_USER_CONNECTORS,
      StorageKeys.KH_CONNECTOR_RESULTS,
    ]) {
      this.storage.localRemove(key);
    }
  }
}
