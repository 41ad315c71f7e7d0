import { HttpErrorResponse } from '@angular/common/http';
import { Component, computed, inject, signal } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { serverOutline } from 'ionicons/icons';
import { map, NEVER, tap, type Observable } from 'rxjs';
import type { SystemAccount, SystemResult } from '../core/api/pm/password-records';
import { PmService } from '../core/api/pm/pm.service';
import { onBackButton, whileOnScreen } from '../core/events/on-screen';
import { onUnknownOutcome } from '../core/events/record-changes';
import { createPageCheck } from '../core/events/page-check';
import { showError } from '../core/feedback/show-error';
import { UtilityService } from '../core/feedback/utility.service';
import { pageResource } from '../core/http/page-resource';
import { failureText, requireResponse, serverText } from '../core/http/outcome';
import { pageAction } from '../core/http/page-action';
import { AuthService } from '../core/session/auth.service';
import { menuEntryOf } from '../core/session/menu-entry-of';
import { savedDraft } from '../core/storage/draft-store';
import { ReturnCode } from '../core/constants/return-codes';
import { PageActionsComponent } from '../shared/forms/page-actions.component';
import { PmHeaderComponent } from '../shared/headers/pm-header.component';
import { LoadFailedComponent } from '../shared/list/load-failed.component';
import { selection } from '../shared/list/selection';
import {
  isVerificationExpired,
  PasswordVerificationService,
} from '../shared/passwords/password-verification.service';
import { PasswordStepsComponent } from '../shared/passwords/password-steps.component';
import { OwnAccountsService, SYSTEMS_DRAFT_FIELD } from './own-accounts.service';
import { SystemChoiceComponent } from './system-choice.component';
import { unlockOutcome } from './unlock-outcome';

const summaries: Partial<Record<string, string>> = {
  unlock: 'Unlock your account',
  forgot: 'Reset your password',
  change: 'Change your password',
};

const EXPIRED_ALERT = {
  header: 'Please Re-authenticate',
  message: 'Your MFA session has expired, please re-authenticate.',
};

/** Lets users select the systems on which to unlock their account or set a new password. */
@Component({
  selector: 'app-domain-selector',
  imports: [
    IonContent,
    IonFooter,
    IonHeader,
    IonIcon,
    LoadFailedComponent,
    PageActionsComponent,
    PasswordStepsComponent,
    PmHeaderComponent,
    SystemChoiceComponent,
  ],
  templateUrl: './domain-selector.page.html',
  styles: `
    .summary {
      padding-inline: var(--space-4);
    }
    @container (min-width: 680px) {
      .summary {
        padding: var(--space-2) 0 0;
      }
    }
  `,
})
export class DomainSelectorPage {
  private readonly auth = inject(AuthService);
  private readonly pm = inject(PmService);
  private readonly verification = inject(PasswordVerificationService);
  private readonly router = inject(Router);
  private readonly utility = inject(UtilityService);
  protected readonly accounts = inject(OwnAccountsService);

  private readonly subModule = inject(ActivatedRoute).snapshot.paramMap.get('sub-module') ?? '';
  private readonly mfaSelectorUrl = `/pm/${this.subModule}/mfa-selector`;
  private readonly isChange = this.subModule === 'change';
  protected readonly summaryText = summaries[this.subModule] ?? '';
  protected readonly menuEntry = computed(() => menuEntryOf(this.auth, 'pm', this.subModule));
  protected readonly user = signal(this.auth.getDecodedUserData());

  protected readonly systems = pageResource({
    load: () => this.getConnectors(),
    hidesErrorDialog: true,
  });
  protected readonly connectors = computed(() => this.systems.value() ?? []);
  private readonly draft = savedDraft(() => this.accounts.draftKeyFor(this.subModule));
  protected readonly selectedSystems = selection(
    this.connectors,
    ({ connectorId }) => connectorId,
    this.draft.field<readonly number[]>(SYSTEMS_DRAFT_FIELD, () =>
      this.connectors().map(({ connectorId }) => connectorId),
    ),
  );
  protected readonly sending = pageAction();
  protected readonly results = signal<SystemResult[]>([]);
  protected readonly errorMessage = signal('');
  private readonly unlockedSystems = signal<SystemAccount[]>([]);
  /**
   * Whether a locked-out user can sign in again, although another system has refused to unlock their
   * account. False if the server doesn't reveal which system signs the user in.
   */
  protected readonly canSignIn = computed(
    () =>
      !this.auth.loggedIn() &&
      this.unlockedSystems().some((row) => this.accounts.isSignInSystem(row)),
  );
  /**
   * Label of the secondary button. After an account has been unlocked, "Cancel" would sound as if
   * the account were locked again.
   */
  protected readonly cancelLabel = computed(() => {
    if (this.canSignIn()) return 'Try Again';
    return this.unlockedSystems().length ? 'Done' : 'Cancel';
  });
  /** Names of the systems that refused the last attempt. */
  protected readonly refusedSystems = signal<string[]>([]);

  constructor() {
    addIcons({ serverOutline });
    onBackButton(() => void this.backPage());
    onUnknownOutcome(this.systems.reload);
    if (this.isChange) whileOnScreen(() => this.getForceAllConnectors());
  }

  ionViewWillEnter() {
    this.auth.selectedMenuEntry.set(this.menuEntry());
    this.user.set(this.auth.getDecodedUserData());
    this.results.set([]);
    this.unlockedSystems.set([]);
    this.showMessage('');
  }

  private getConnectors(): Observable<SystemAccount[]> {
    if (!this.verification.protect(this.menuEntry()!, EXPIRED_ALERT)) return NEVER;
    return this.isChange ? this.accounts.getConnectors() : this.getKHConnectors();
  }

  /**
   * Loads the systems on which the user may unlock their account or reset their password. "KH" is
   * the server's name for its self-service for forgotten passwords and locked accounts.
   */
  private getKHConnectors() {
    return this.accounts.getKHConnectors().pipe(
      tap({ error: (error) => this.goBackAfterError(error, isVerificationExpired(error)) }),
      map((reply) => {
        const connectors = requireResponse(reply?.response).allAccountInfo?.systemConnectors;
        if (connectors !== undefined) return connectors ?? [];
        void this.goToMfaSelector();
        throw new Error('The server wants more proof.');
      }),
    );
  }

  /**
   * Leaves the page if the user's identity verification has expired. To find out, requests the
   * user's systems, because the server then checks the verification. The systems in the response
   * aren't used.
   */
  private getForceAllConnectors() {
    return this.accounts.checkVerification().subscribe({
      error: (error) =>
        this.goBackAfterError(error, error instanceof HttpErrorResponse && error.status === 403),
    });
  }

  private goBackAfterError(error: unknown, isExpired: boolean) {
    // Create a new check of whether the user is still on this page. `sending.isStillOnPage` belongs
    // to the last button press, possibly from an earlier visit.
    if (isExpired) return void this.askToVerifyAgain(createPageCheck(this.router));
    showError(this.utility, error);
    void this.backPage();
  }

  private askToVerifyAgain(isStillOnPage = this.sending.isStillOnPage) {
    return this.verification.askAgain(this.mfaSelectorUrl, isStillOnPage, EXPIRED_ALERT);
  }

  private readonly showMessage = (message: string, refusedSystems: string[] = []) => {
    this.errorMessage.set(message);
    this.refusedSystems.set(refusedSystems);
  };

  protected onContinue() {
    const selected = this.selectedSystems.selected();
    this.showMessage(
      selected.length ? '' : 'Please select a healthy connector before moving forward.',
    );
    if (!selected.length) return;
    this.accounts.storeSelection(this.subModule, selected, this.connectors());
    if (this.subModule === 'unlock') void this.khUnlockPassword(selected);
    else void this.router.navigateByUrl(`/pm/${this.subModule}`);
  }

  /**
   * Unlocks the user's account on the selected systems, and shows the result. "KH" is the server's
   * name for its self-service for forgotten passwords and locked accounts.
   */
  private async khUnlockPassword(selected: SystemAccount[]) {
    const outcome = await this.sending.run(
      () => this.accounts.unlock(selected).pipe(map(unlockOutcome)),
      (error) =>
        isVerificationExpired(error)
          ? this.askToVerifyAgain()
          : this.sending.showRefusal(this.showMessage, serverText(error) || failureText(error), {
              error,
            }),
    );
    if (!outcome) return;
    this.results.update((earlierResults) => [...outcome.results, ...earlierResults]);
    if (outcome.isUnlocked) {
      this.draft.clear();
      await this.utility.ask({ type: 'success', header: 'Complete.', message: 'Working again!' });
      this.verification.forget();
      // Replace this page in the history. Otherwise, users could go back to it, and it would offer
      // to unlock the account again.
      await this.sending.navigateIfStillOnPage(this.accounts.homeUrl, { replaceUrl: true });
      return;
    }
    const nameOf = ({ connectorId }: SystemResult) =>
      selected.find((row) => row.connectorId === connectorId)?.connectorName ?? String(connectorId);
    const unlocked = selected.filter(({ connectorId }) =>
      outcome.results.some(
        (row) => row.connectorId === connectorId && row.resultCode === ReturnCode.SUCCESS,
      ),
    );
    for (const row of unlocked) this.selectedSystems.toggle(row, false);
    // If a system refuses a later attempt, it no longer counts as unlocked.
    const refusedIds = outcome.refused.map(({ connectorId }) => connectorId);
    this.unlockedSystems.update((systems) =>
      [...systems, ...unlocked].filter(({ connectorId }) => !refusedIds.includes(connectorId)),
    );
    this.sending.showRefusal(this.showMessage, outcome.text, {
      details: outcome.refused.map(nameOf),
    });
    if (outcome.isExpired) await this.askToVerifyAgain();
  }

  private backPage() {
    if (this.isChange) return this.router.navigateByUrl('/mainmenu');
    // If the user has only one MFA method, the MFA selector would open that method again at once.
    // So open the sign-in page instead.
    if (!this.auth.loggedIn() && this.pm.uniqueAuth) return this.router.navigateByUrl('/login');
    return this.goToMfaSelector();
  }

  private goToMfaSelector() {
    return this.router.navigateByUrl(this.mfaSelectorUrl);
  }
}
