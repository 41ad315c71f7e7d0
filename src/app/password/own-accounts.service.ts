import { inject, Service } from '@angular/core';
import { Router } from '@angular/router';
import { map, tap, type Observable } from 'rxjs';
import type { SystemAccount, SystemResult } from '../core/api/pm/password-records';
import { OWN_PASSWORD, PmService } from '../core/api/pm/pm.service';
import { CacheBucket, CacheService } from '../core/cache/cache.service';
import { DeviceVault } from '../core/device/device-vault';
import { RdsService } from '../core/discovery/rds.service';
import { LoggedOutError } from '../core/events/logout-signal';
import { UtilityService } from '../core/feedback/utility.service';
import type { PageAction } from '../core/http/page-action';
import { personKey } from '../core/session/access-token';
import { AnonymousSession } from '../core/session/anonymous-session';
import { AuthService } from '../core/session/auth.service';
import { menuEntryOf } from '../core/session/menu-entry-of';
import { DraftStore } from '../core/storage/draft-store';
import { StorageService } from '../core/storage/storage.service';
import { ModuleCatalog } from '../core/constants/modules';
import { ReturnCode } from '../core/constants/return-codes';
import { StorageKeys } from '../core/constants/storage-keys';
import { UserSummaryService } from '../shared/people/card/user-summary.service';
import type { ChangeTarget } from '../shared/passwords/password-change';
import { PasswordVerificationService } from '../shared/passwords/password-verification.service';

export const SYSTEMS_DRAFT_FIELD = 'systems';

/**
 * Lets users unlock their own accounts and change their own passwords, even if they can't sign in.
 */
@Service()
export class OwnAccountsService {
  private readonly auth = inject(AuthService);
  private readonly cache = inject(CacheService);
  private readonly drafts = inject(DraftStore);
  private readonly pm = inject(PmService);
  private readonly verification = inject(PasswordVerificationService);
  private readonly rds = inject(RdsService);
  private readonly router = inject(Router);
  private readonly storage = inject(StorageService);
  private readonly summaries = inject(UserSummaryService);
  private readonly utility = inject(UtilityService);
  private readonly vault = inject(DeviceVault);
  private readonly anonymousSession = inject(AnonymousSession);

  /**
   * Returns the systems that were selected for a menu entry. Empty if the user opened the page
   * without selecting any.
   */
  selectedSystems(subModule: string) {
    return this.systemsFor(subModule).filter(({ status }) => status !== false);
  }

  /**
   * Stores the selected systems for the pages that follow. Also stores the system with which the
   * user signs in, even if it wasn't selected. The results page then reminds the user that the old
   * password is still valid there.
   *
   * Keeps the selections of other menu entries, because the browser's Back button may lead to their
   * pages.
   */
  storeSelection(
    subModule: string,
    chosen: readonly SystemAccount[],
    all: readonly SystemAccount[] = this.systemsFor(subModule),
  ) {
    const selectedAndSignIn = all
      .map((system) => ({
        ...system,
        status: chosen.some(({ connectorId }) => connectorId === system.connectorId),
        selectedFor: subModule,
      }))
      .filter((system) => system.status || this.isSignInSystem(system));
    const previousSystems = this.systemsFor(subModule);
    const otherSystems = this.storedSystems().filter((system) => !previousSystems.includes(system));
    this.pm.userConnectors = [...selectedAndSignIn, ...otherSystems];
    this.storage.localSet(StorageKeys.KH_USER_CONNECTORS, this.pm.userConnectors);
  }

  private systemsFor(subModule: string) {
    return this.storedSystems().filter(({ selectedFor = subModule }) => selectedFor === subModule);
  }

  private storedSystems() {
    if (!this.pm.userConnectors.length) {
      const stored = this.storage.localGet<SystemAccount[]>(StorageKeys.KH_USER_CONNECTORS);
      this.pm.userConnectors = stored ?? [];
    }
    return this.pm.userConnectors;
  }

  /**
   * Whether the user signs in with this system. That system has the same name as the user's domain.
   */
  isSignInSystem({ connectorName }: Pick<SystemAccount, 'connectorName'>) {
    return String(connectorName).toLowerCase() === this.account()[0].toLowerCase();
  }

  /**
   * Returns a list with the system that signs the user in, if the user didn't select it for the new
   * password. Otherwise, the list is empty. `storeSelection` stores no other unselected systems.
   */
  unselectedSignInSystem(subModule: string) {
    return this.systemsFor(subModule).filter(({ status }) => status === false);
  }

  /** Returns the key of the draft that stores the systems selected for a menu entry. */
  draftKeyFor(subModule: string) {
    return ModuleCatalog.getDraftUrl(menuEntryOf(this.auth, 'pm', subModule)!);
  }

  /**
   * Returns each system's response to the new password. The list is empty if the server has queued
   * the change, and undefined if no results are stored.
   */
  results() {
    return this.pm.connectorResults.length
      ? this.pm.connectorResults
      : this.storage.localGet<SystemResult[]>(StorageKeys.KH_CONNECTOR_RESULTS);
  }

  /** Shows the results on their own page, or in a dialog if the user has left the page. */
  async showResults(
    subModule: string,
    results: SystemResult[],
    systems: ChangeTarget['connectors'],
    sending: PageAction,
  ) {
    const isRefused =
      !!results.length && results.every(({ resultCode }) => resultCode !== ReturnCode.SUCCESS);
    const passwordOwner = personKey(...this.account());
    // Delete the old password from the phone. Otherwise, the phone would use it for the next
    // automatic sign-in, which would count as a failed attempt.
    if (!isRefused)
      this.vault
        .deleteCredentials((owner = passwordOwner) => owner === passwordOwner)
        .catch(() => undefined);
    this.saveRefusedSystems(subModule, results);
    const accepted = results.filter(({ resultCode }) => resultCode === ReturnCode.SUCCESS);
    const signInSystems = systems.filter((system) => this.isSignInSystem(system));
    const isDone = (signInSystems.length ? signInSystems : systems).every((system) =>
      accepted.some(({ connectorId }) => connectorId === system.connectorId),
    );
    if (isDone) this.verification.forget();
    if (sending.isStillOnPage()) {
      this.pm.connectorResults = results;
      this.storage.localSet(StorageKeys.KH_CONNECTOR_RESULTS, results);
      // Replace this page in the history. Otherwise, users could go back to it, and it would ask
      // for the new password again.
      return sending.navigateIfStillOnPage(`/pm/${subModule}/connectors-result`, {
        replaceUrl: true,
      });
    }
    const lines = results.map(({ connectorId, resultMessage }) => {
      const system = systems.find((row) => row.connectorId === connectorId);
      return `${system?.connectorName ?? connectorId}: ${resultMessage}`;
    });
    const isAcceptedEverywhere = accepted.length === results.length;
    const message = lines.join('\n') || 'Your new password was accepted.';
    await this.utility.ask({ type: isAcceptedEverywhere ? 'success' : 'warning', message });
  }

  /**
   * Changes the stored selection to the systems that refused the password, so that the user can try
   * again there. If no system refused it, deletes the selection.
   */
  private saveRefusedSystems(subModule: string, results: SystemResult[]) {
    const draftKey = this.draftKeyFor(subModule);
    const refused = results.filter(({ resultCode }) => resultCode !== ReturnCode.SUCCESS);
    if (refused.length < results.length || !results.length) this.drafts.delete(OWN_PASSWORD);
    if (!refused.length) return this.drafts.delete(draftKey);
    const ids = refused.map(({ connectorId }) => connectorId);
    this.drafts.set(draftKey, SYSTEMS_DRAFT_FIELD, ids, false);
  }

  get homeUrl() {
    return this.auth.loggedIn() ? '/mainmenu' : '/login';
  }

  /** Opens the main menu. If the user isn't signed in, opens the sign-in page. */
  backToMainMenu() {
    return this.router.navigateByUrl(this.homeUrl);
  }

  /**
   * Returns all systems of the signed-in user. The response is cached, and shared with the user's
   * summary card.
   */
  getConnectors() {
    const [domain, userId] = this.account();
    return this.summaries
      .getConnectors({ domain, userId }, true)
      .pipe(map((reply): SystemAccount[] => reply?.response.systemConnectors ?? []));
  }

  /**
   * Fails with status 403 if the change requires an identity verification that is missing or has
   * expired.
   */
  checkVerification() {
    return this.pm.getConnectors(...this.account());
  }

  /**
   * Returns the systems on which the user may unlock their account or reset their password. Works
   * without a sign-in, too. "KH" is the server's name for its self-service for forgotten passwords
   * and locked accounts.
   */
  getKHConnectors() {
    return this.auth.loggedIn()
      ? this.pm.getKHConnectors(...this.account())
      : this.rds.anonGetKHConnectors(this.pm.authSessionToken, this.lookup());
  }

  unlock(connectors: SystemAccount[]) {
    const ids = connectors.map(({ connectorId }) => connectorId);
    const reply = this.auth.loggedIn()
      ? this.pm.unlockAccount(...this.account(), ids)
      : this.rds.anonUnlockAccount(this.pm.authSessionToken, this.lookup(), ids);
    return this.clearSummaryCache(reply);
  }

  /**
   * Sets a new password on the given systems. Throws an error if the password contains a character
   * that `isOneByte` rejects.
   */
  reset(password: string, connectors: SystemAccount[]) {
    const ids = connectors.map(({ connectorId }) => connectorId);
    const reply = this.auth.loggedIn()
      ? this.pm.resetPassword(...this.account(), password, ids, false)
      : this.rds.anonResetPassword(this.pm.authSessionToken, this.lookup(), ids, password);
    return this.clearSummaryCache(reply).pipe(this.drafts.trackResponse(OWN_PASSWORD));
  }

  /**
   * Whether a password change got no response. The new password may be active then. So the page
   * can't say that the old one is still valid, even if the server refuses a later change.
   */
  isPasswordUnconfirmed() {
    return this.drafts.unconfirmedDrafts(OWN_PASSWORD).length > 0;
  }

  /**
   * Clears the cached account data when the response arrives, because the request may have changed
   * it, for example by unlocking an account.
   */
  private clearSummaryCache<Reply>(reply: Observable<Reply>) {
    return reply.pipe(tap(() => this.cache.cleanBucket(CacheBucket.USER_SUMMARY)));
  }

  private account(): [domain: string, userId: string] {
    const user = this.auth.getDecodedUserData();
    return [user?.UserPrimaryDomain ?? '', user?.UserId ?? ''];
  }

  /**
   * Returns the data that identifies a user who isn't signed in to the discovery service. If the
   * anonymous session has ended, opens the sign-in page and throws an error, so that no request is
   * sent.
   */
  private lookup() {
    const { user } = this.anonymousSession;
    if (user) return user;
    void this.router.navigateByUrl('/login');
    throw new LoggedOutError();
  }
}
