import { inject, Service } from '@angular/core';
import { Router } from '@angular/router';
import { map, tap, type Observable } from 'rxjs';
import type { Connector, ConnectorResult } from '../core/api/pm/password-records';
import { OWN_PASSWORD, PmService } from '../core/api/pm/pm.service';
import { CacheBucket, CacheService } from '../core/cache/cache.service';
import { DeviceVault } from '../core/device/device-vault';
import { RdsService } from '../core/discovery/rds.service';
import { LoggedOutError } from '../core/events/logout-signal';
import { UtilityService } from '../core/feedback/utility.service';
import type { PageAction } from '../core/http/page-action';
import { personKey } from '../core/session/access-token';
import { AnonymousVisit } from '../core/session/anonymous-visit';
import { AuthService } from '../core/session/auth.service';
import { menuEntryOf } from '../core/session/menu-entry-of';
import { DraftStore } from '../core/storage/draft-store';
import { StorageService } from '../core/storage/storage.service';
import { ModuleCatalog } from '../core/constants/modules';
import { ReturnCode } from '../core/constants/return-codes';
import { StorageKeys } from '../core/constants/storage-keys';
import { UserSummaryService } from '../shared/people/card/user-summary.service';
import type { ChangeTarget } from '../shared/passwords/password-change';
import { PasswordProofService, ProofLapsed } from '../shared/passwords/password-proof.service';

/** The name of the choice of systems. */
export const SYSTEMS_DRAFT_FIELD = 'systems';

/** What people do to their accounts, whether they are signed in or came through the captcha. */
@Service()
export class OwnAccountsService {
  private readonly auth = inject(AuthService);
  private readonly cache = inject(CacheService);
  private readonly drafts = inject(DraftStore);
  private readonly pm = inject(PmService);
  private readonly verification = inject(PasswordProofService);
  private readonly rds = inject(RdsService);
  private readonly router = inject(Router);
  private readonly storage = inject(StorageService);
  private readonly summaries = inject(UserSummaryService);
  private readonly utility = inject(UtilityService);
  private readonly vault = inject(DeviceVault);
  private readonly visit = inject(AnonymousVisit);

  /** The systems that were chosen for an entry. Empty when somebody arrives without a choice. */
  selectedSystems(subModule: string) {
    return this.systemsFor(subModule).filter(({ status }) => status !== false);
  }

  /**
   * Of the system that signs the person in, it is known also that they left it out. The systems of other entries stay,
   * because Back may lead to the pages of those.
   */
  storeSelection(subModule: string, chosen: readonly Connector[], all: readonly Connector[]) {
    const selectedAndSignIn = all
      .map((system) => ({
        ...system,
        status: chosen.includes(system),
        selectedFor: subModule,
      }))
      .filter((system) => system.status || this.isSignInSystem(system));
    const previousSystems = this.systemsFor(subModule);
    const otherSystems = this.stored().filter((system) => !previousSystems.includes(system));
    this.pm.userConnectors = [...selectedAndSignIn, ...otherSystems];
    this.storage.localSet(StorageKeys.KH_USER_CONNECTORS, this.pm.userConnectors);
  }

  private systemsFor(subModule: string) {
    return this.stored().filter(({ selectedFor = subModule }) => selectedFor === subModule);
  }

  private stored() {
    if (!this.pm.userConnectors.length) {
      const stored = this.storage.localGet<Connector[]>(StorageKeys.KH_USER_CONNECTORS);
      this.pm.userConnectors = stored ?? [];
    }
    return this.pm.userConnectors;
  }

  /** The one that signs people in is named like their domain. */
  isSignInSystem({ connectorName }: Pick<Connector, 'connectorName'>) {
    return String(connectorName).toLowerCase() === this.person()[0].toLowerCase();
  }

  /** The system that signs the person in, if it wasn't to get the new password. */
  unselectedSignInSystem(subModule: string) {
    return this.systemsFor(subModule).filter(({ status }) => status === false);
  }

  /** What the choice of systems for an entry is kept under. */
  draftKeyFor(subModule: string) {
    return ModuleCatalog.getAction(menuEntryOf(this.auth, 'pm', subModule)!);
  }

  /** How each system took the new password. None when the change was accepted for later. */
  results() {
    return this.pm.connectorResults.length
      ? this.pm.connectorResults
      : this.storage.localGet<ConnectorResult[]>(StorageKeys.KH_CONNECTOR_RESULTS);
  }

  /** On their own page, or in a dialog to whoever has left. */
  async showResults(
    subModule: string,
    results: ConnectorResult[],
    systems: ChangeTarget['connectors'],
    sending: PageAction,
  ) {
    const isRefused =
      !!results.length && results.every(({ resultCode }) => resultCode !== ReturnCode.SUCCESS);
    const person = personKey(...this.person());
    // The phone would sign in with the old password, which counts as a failed attempt.
    if (!isRefused)
      this.vault.forgetCredentials((owner = person) => owner === person).catch(() => undefined);
    this.saveRefusedSystems(subModule, results);
    const accepted = results.filter(({ resultCode }) => resultCode === ReturnCode.SUCCESS);
    const signInSystems = systems.filter((system) => this.isSignInSystem(system));
    const isDone = (signInSystems.length ? signInSystems : systems).every((system) =>
      accepted.some(({ connectorId }) => connectorId === system.connectorId),
    );
    if (isDone) this.verification.finish();
    if (sending.isStillOnPage()) {
      this.pm.connectorResults = results;
      this.storage.localSet(StorageKeys.KH_CONNECTOR_RESULTS, results);
      // Stepping back would ask for the new password as if it hadn't been taken.
      return sending.navigateIfStillOnPage(`/pm/${subModule}/connectors-result`, {
        replaceUrl: true,
      });
    }
    const lines = results.map(({ connectorId, resultMessage }) => {
      const system = systems.find((row) => row.connectorId === connectorId);
      return `${system?.connectorName ?? connectorId}: ${resultMessage}`;
    });
    const isAcceptedEverywhere = accepted.length === results.length;
    const message = lines.join('\n') || 'The new password was accepted.';
    await this.utility.ask({ type: isAcceptedEverywhere ? 'success' : 'warning', message });
  }

  /** Where it was carried out, the choice ends. Whoever comes back sees to the rest. */
  private saveRefusedSystems(subModule: string, results: ConnectorResult[]) {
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

  backToMainMenu() {
    return this.router.navigateByUrl(this.homeUrl);
  }

  /** All systems of who is signed in. One request serves their card too. */
  getConnectors() {
    const [domain, userId] = this.person();
    return this.summaries
      .getConnectors({ domain, userId }, true)
      .pipe(map((reply): Connector[] => reply?.response.systemConnectors ?? []));
  }

  /** Fails with 403 when a change needs a proof that is not there, or has lapsed. */
  checkVerification() {
    return this.pm.getConnectors(...this.person());
  }

  /** The systems that may be unlocked or reset. */
  getKHConnectors() {
    return this.auth.loggedIn()
      ? this.pm.getKHConnectors(...this.person())
      : this.rds.anonGetKHConnectors(this.pm.authSessionToken, this.lookup());
  }

  unlock(connectors: Connector[]) {
    const ids = connectors.map(({ connectorId }) => connectorId);
    const reply = this.auth.loggedIn()
      ? this.pm.unlockAccount(...this.person(), ids)
      : this.rds.anonUnlockAccount(this.pm.authSessionToken, this.lookup(), ids);
    return this.clearSummaryCache(reply);
  }

  /** Throws for a password that `isOneByte` refuses, and if the verification has ended while it was being typed. */
  reset(password: string, connectors: Connector[]) {
    if (this.verification.hasEnded) throw new ProofLapsed();
    const ids = connectors.map(({ connectorId }) => connectorId);
    const reply = this.auth.loggedIn()
      ? this.pm.resetPassword(...this.person(), password, ids, false)
      : this.rds.anonResetPassword(this.pm.authSessionToken, this.lookup(), ids, password);
    return this.clearSummaryCache(reply).pipe(this.drafts.trackResponse(OWN_PASSWORD));
  }

  /** No answer came to a new password. It may be in force, so no refusal says any more which one is right. */
  isPasswordUnconfirmed() {
    return this.drafts.unconfirmedDrafts(OWN_PASSWORD).length > 0;
  }

  /** What was known of the person's accounts, such as that they are locked, no longer holds. */
  private clearSummaryCache<Reply>(reply: Observable<Reply>) {
    return reply.pipe(tap(() => this.cache.cleanBucket(CacheBucket.USER_SUMMARY)));
  }

  private person(): [domain: string, userId: string] {
    const user = this.auth.getDecodedUserData();
    return [user?.UserPrimaryDomain ?? '', user?.UserId ?? ''];
  }

  /** Nothing goes out for somebody whose visit is over: they begin again. */
  private lookup() {
    const { person } = this.visit;
    if (person) return person;
    void this.router.navigateByUrl('/login');
    throw new LoggedOutError();
  }
}
