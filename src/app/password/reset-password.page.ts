/*
 * Runs the reset of a forgotten password, from the selected systems to their results. Entering the
 * page reads the user and the selection again, and goes back if no system is selected. "Continue"
 * first asks the password policy for a problem, and only sends the request if there is none. The
 * reply then leads to the results, to an error message on the page, or to a new identity
 * verification if the old one has expired. Users may be signed in or locked out, so the user data
 * can be missing.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonHeader } from '@ionic/angular/ion-header';
import { map } from 'rxjs';
import type { SystemAccount, SystemResult } from '../core/api/pm/password-records';
import { onBackButton, onPageLeave } from '../core/events/on-screen';
import { preload } from '../core/events/preload';
import { failureText, isObject, serverText } from '../core/http/outcome';
import { pageAction } from '../core/http/page-action';
import { AuthService } from '../core/session/auth.service';
import { menuEntryOf } from '../core/session/menu-entry-of';
import { MfaConstants } from '../core/constants/mfa-constants';
import { ReturnCode } from '../core/constants/return-codes';
import { PmHeaderComponent } from '../shared/headers/pm-header.component';
import { PasswordStepsComponent } from '../shared/passwords/password-steps.component';
import { PageActionsComponent } from '../shared/forms/page-actions.component';
import { accountOf } from '../shared/people/person-name';
import {
  isVerificationExpired,
  PasswordVerificationService,
} from '../shared/passwords/password-verification.service';
import { OwnAccountsService } from './own-accounts.service';
import { NewPasswordComponent } from '../shared/passwords/new-password.component';
import { lastRefusal } from '../shared/passwords/last-refusal';
import { LoginNameComponent } from '../shared/passwords/login-name.component';
import { mainSystemId, PasswordPolicy } from '../shared/passwords/password-policy';
import { goToPreviousPage } from '../shared/forms/previous-page';

/**
 * Where the user verifies their identity again. Used both when the request itself fails and when a
 * system's result reports the expiry.
 */
const MFA_SELECTOR_URL = '/pm/forgot/mfa-selector';

/** Lets a user who forgot their password set a new one. */
@Component({
  selector: 'app-reset-password',
  imports: [
    IonContent,
    IonFooter,
    IonHeader,
    LoginNameComponent,
    NewPasswordComponent,
    PageActionsComponent,
    PmHeaderComponent,
    PasswordStepsComponent,
  ],
  providers: [PasswordPolicy],
  templateUrl: './reset-password.page.html',
})
export class ResetPasswordPage {
  private readonly auth = inject(AuthService);
  protected readonly policy = inject(PasswordPolicy);
  private readonly verification = inject(PasswordVerificationService);
  private readonly router = inject(Router);
  protected readonly accounts = inject(OwnAccountsService);

  protected readonly menuEntry = computed(() => menuEntryOf(this.auth, 'pm', 'forgot'));
  protected readonly user = signal(this.auth.getDecodedUserData());
  /**
   * Account name of a user who isn't signed in. It replaces the user card in the header, which only
   * signed-in users see.
   */
  protected readonly lockedOutAccount = computed(() => {
    const { UserPrimaryDomain: domain, UserId: userId } = this.user() ?? {};
    return this.auth.loggedIn() ? '' : accountOf({ domain, userId });
  });
  protected readonly systems = signal('');
  protected readonly errorMessage = signal('');
  protected readonly sending = pageAction();

  constructor() {
    preload(() => import('./connectors-result.page'));
    onBackButton(() => this.backPage());
    // Ionic can keep a page in memory after the user leaves it, so the typed password and the
    // message are cleared explicitly.
    onPageLeave(() => {
      this.policy.clear();
      this.errorMessage.set('');
    });
  }

  /**
   * Ionic can show a kept page again without running the constructor. Everything that may have
   * changed since then, such as the user or the selected systems, is therefore read here and not
   * only in the field initializers.
   */
  ionViewWillEnter() {
    this.auth.selectedMenuEntry.set(this.menuEntry());
    const connectors = this.accounts.selectedSystems('forgot');
    // Has to come before the lines below, which prepare a reset that needs at least one system.
    if (!connectors.length) return this.backPage();
    this.verification.protect(this.menuEntry()!);

    const user = this.auth.getDecodedUserData();
    this.user.set(user);
    this.systems.set(connectors.map(({ connectorName }) => connectorName).join(', '));
    // The server returns the password rules only to signed-in users.
    if (!this.auth.loggedIn() || !user) return;
    this.policy.setPasswordRules({
      connectorId: mainSystemId(connectors, user.UserPrimaryDomain),
      userGuid: user.UserGUID ?? '',
      showsRulesAtOnce: false,
    });
  }

  ionViewDidEnter() {
    this.errorMessage.set(lastRefusal(this.router));
  }

  protected onContinue() {
    // An empty text means that the password has no problem. Setting it unconditionally also
    // removes the message of an earlier attempt.
    this.errorMessage.set(this.policy.problem());
    if (!this.errorMessage()) void this.pmResetPassword(this.policy.newPassword() ?? '');
  }

  private async pmResetPassword(password: string) {
    // Read the selected systems before the request. When the response arrives, the selection may be
    // deleted, because the user may have left the page.
    const systems = this.accounts.selectedSystems('forgot');
    // Reduces the reply to a list of usable results. A reply without a response array becomes an
    // empty list, and entries that aren't objects are dropped: [null, { resultCode: 0 }] leaves
    // one result. An expired verification is handled separately from other errors, which show the
    // server's text if there is one.
    const results = await this.sending.run(
      () =>
        this.accounts
          .reset(password, systems)
          .pipe(
            map((reply) => (Array.isArray(reply?.response) ? reply.response.filter(isObject) : [])),
          ),
      (error) =>
        isVerificationExpired(error)
          ? this.verification.askAgain(MFA_SELECTOR_URL, this.sending.isStillOnPage)
          : this.showError(serverText(error) || failureText(error), error),
    );
    // An empty array is truthy, so a reply without usable results reaches the second branch and
    // shows the general error. If results is undefined, neither branch runs.
    if (results?.length) await this.showResults(results, systems);
    else if (results) this.showError(MfaConstants.SOMETHING_WENT_WRONG);
  }

  private showError(text: string, error?: unknown) {
    this.sending.showRefusal((said) => this.errorMessage.set(said), text, { error });
  }

  private async showResults(response: SystemResult[], systems: SystemAccount[]) {
    // Successful systems get a fixed text in place of the server's message. The others keep
    // theirs, so that the user can read why a system refused.
    const results = response.map((result) =>
      result.resultCode === ReturnCode.SUCCESS
        ? { ...result, resultMessage: 'Password Reset' }
        : result,
    );
    // One system with this code is enough. If one of two systems succeeds and the other returns
    // it, the user sees both results and is then asked to verify again.
    const isExpired = results.some(({ resultCode }) => resultCode === ReturnCode.INTERNAL_ERROR);
    // Must be read before the results are shown, because showing them can itself leave this page.
    // Read afterwards, it could no longer tell whether the user had left earlier.
    const wasOnPage = this.sending.isStillOnPage();
    await this.accounts.showResults('forgot', results, systems, this.sending);
    if (isExpired && wasOnPage) await this.verification.askAgain(MFA_SELECTOR_URL);
  }

  private backPage() {
    goToPreviousPage(this.router, '/pm/forgot/connectors');
  }
}
