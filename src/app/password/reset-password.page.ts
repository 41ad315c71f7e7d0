import { Component, inject, signal } from '@angular/core';
import { Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonHeader } from '@ionic/angular/ion-header';
import { Subscription } from 'rxjs';
import type { Connector, ConnectorResult } from '../core/api/pm/password-records';
import { PmService } from '../core/api/pm/pm.service';
import { onBack, onLeave } from '../core/events/on-screen';
import { failureText, serverText } from '../core/http/outcome';
import { isOneByte, NOT_ONE_BYTE } from '../core/formats/one-byte-base64';
import { AuthService } from '../core/session/auth.service';
import { menuEntryOf } from '../core/session/menu-entry-of';
import { StorageService } from '../core/storage/storage.service';
import { MfaConstants } from '../core/vocabulary/mfa-constants';
import { ReturnCode } from '../core/vocabulary/return-codes';
import { StorageKeys } from '../core/vocabulary/storage-keys';
import { PmHeaderComponent } from '../shared/headers/pm-header.component';
import { PasswordStepsComponent } from '../shared/passwords/password-steps.component';
import { PageActionsComponent } from '../shared/forms/page-actions.component';
import { isProofLapsed, OwnAccountsService } from './own-accounts.service';
import { NewPasswordComponent } from './policy/new-password.component';
import { mainConnectorId, PasswordPolicy } from './policy/password-policy';
import { goToPreviousPage } from '../shared/forms/previous-page';

/** Where somebody who forgot their password sets a new one. */
@Component({
  selector: 'app-reset-password',
  imports: [
    IonContent,
    IonFooter,
    IonHeader,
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
  private readonly pm = inject(PmService);
  private readonly policy = inject(PasswordPolicy);
  private readonly accounts = inject(OwnAccountsService);
  private readonly router = inject(Router);
  private readonly storage = inject(StorageService);

  protected readonly menuEntry = signal(menuEntryOf(this.auth, 'pm', 'forgot'));
  protected readonly user = signal(this.auth.getDecodedUserData());
  protected readonly systems = signal('');
  protected readonly errorMessage = signal('');
  protected readonly isSending = signal(false);

  private request = new Subscription();

  constructor() {
    onBack(() => this.goToPreviousPage());
    onLeave(() => {
      this.request.unsubscribe();
      this.policy.clear();
    });
  }

  ionViewWillEnter() {
    this.policy.clear();
    this.errorMessage.set('');
    this.isSending.set(false);
    this.menuEntry.set(menuEntryOf(this.auth, 'pm', 'forgot'));
    this.auth.selectedMenuEntry.set(this.menuEntry());
    this.accounts.resume();
    const connectors = this.accounts.chosen();
    if (!connectors.length) return this.goToPreviousPage();

    const user = this.auth.getDecodedUserData();
    this.user.set(user);
    this.systems.set(connectors.map(({ connectorName }) => connectorName).join(', '));
    // The rules are for people who are signed in.
    if (!this.auth.loggedIn() || !user) return;
    this.policy.setPasswordRules({
      connectorId: mainConnectorId(connectors, user.UserPrimaryDomain),
      userGuid: user.UserGUID ?? '',
      showsRulesAtOnce: false,
    });
  }

  protected onContinue() {
    if (this.isSending()) return;
    const password = this.policy.newPassword() ?? '';
    this.errorMessage.set(this.policy.problem() || (isOneByte(password) ? '' : NOT_ONE_BYTE));
    if (!this.errorMessage()) this.pmResetPassword(password, this.accounts.chosen());
  }

  private pmResetPassword(password: string, connectors: Connector[]) {
    this.isSending.set(true);
    const ids = connectors.map(({ connectorId }) => connectorId);
    this.request = this.accounts.reset(password, ids).subscribe({
      next: (reply) => {
        this.isSending.set(false);
        if (reply?.response?.length) this.showResults(reply.response);
        else this.errorMessage.set(MfaConstants.SOMETHING_WENT_WRONG);
      },
      error: (error) => {
        this.isSending.set(false);
        if (isProofLapsed(error)) return void this.accounts.askForProof('/pm/forgot/mfa-selector');
        this.errorMessage.set(serverText(error) || failureText(error));
      },
    });
  }

  private showResults(response: ConnectorResult[]) {
    const results = response.map((result) =>
      result.resultCode === ReturnCode.SUCCESS
        ? { ...result, resultMessage: 'Password Reset' }
        : result,
    );
    this.pm.connectorResults = results;
    this.storage.localSet(StorageKeys.KH_CONNECTOR_RESULTS, results);
    void this.router.navigateByUrl('/pm/forgot/connectors-result');
    const isLapsed = results.some(({ resultCode }) => resultCode === ReturnCode.INTERNAL_ERROR);
    if (isLapsed && this.auth.loggedIn()) void this.accounts.askForProof('/pm/forgot/mfa-selector');
  }

  protected backToMainMenu() {
    return this.router.navigateByUrl(this.auth.loggedIn() ? '/mainmenu' : '/login');
  }

  private goToPreviousPage() {
    goToPreviousPage(this.router, '/pm/forgot/connectors');
  }
}
