import { Component, inject, signal } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { addIcons } from 'ionicons';
import {
  checkmarkCircle,
  checkmarkOutline,
  closeOutline,
  ellipseOutline,
  serverOutline,
} from 'ionicons/icons';
import { map, Subscription } from 'rxjs';
import type { Connector, ConnectorResult } from '../core/api/pm/password-records';
import { PmService } from '../core/api/pm/pm.service';
import { onBack } from '../core/events/on-screen';
import { tellFailure } from '../core/feedback/tell-failure';
import { UtilityService } from '../core/feedback/utility.service';
import { failureText, serverText } from '../core/http/outcome';
import { AuthService } from '../core/session/auth.service';
import { menuEntryOf } from '../core/session/menu-entry-of';
import { MenuId } from '../core/vocabulary/menu-ids';
import { ReturnCode } from '../core/vocabulary/return-codes';
import { PmHeaderComponent } from '../shared/headers/pm-header.component';
import { LoadFailedComponent } from '../shared/list/load-failed.component';
import { PasswordStepsComponent } from '../shared/passwords/password-steps.component';
import { UserSummaryService } from '../shared/people/card/user-summary.service';
import { PageActionsComponent } from '../shared/forms/page-actions.component';
import { isProofLapsed, OwnAccountsService } from './own-accounts.service';
import { SystemPictureComponent } from './system-picture.component';

const summaries: Partial<Record<string, string>> = {
  unlock: 'Unlock your account',
  forgot: 'Reset your password',
  change: 'Change your password',
};

/** Where somebody chooses the systems to unlock, or to set a new password on. */
@Component({
  selector: 'app-domain-selector',
  imports: [
    IonButton,
    IonContent,
    IonFooter,
    IonHeader,
    IonIcon,
    IonSkeletonText,
    LoadFailedComponent,
    PageActionsComponent,
    PmHeaderComponent,
    PasswordStepsComponent,
    SystemPictureComponent,
  ],
  templateUrl: './domain-selector.page.html',
  styleUrls: ['./systems-table.scss', './domain-selector.page.scss'],
})
export class DomainSelectorPage {
  private readonly auth = inject(AuthService);
  private readonly pm = inject(PmService);
  private readonly accounts = inject(OwnAccountsService);
  private readonly router = inject(Router);
  private readonly userSummaries = inject(UserSummaryService);
  private readonly utility = inject(UtilityService);

  private readonly subModule = inject(ActivatedRoute).snapshot.paramMap.get('sub-module') ?? '';
  protected readonly summaryText = summaries[this.subModule] ?? '';
  protected readonly menuEntry = signal(menuEntryOf(this.auth, 'pm', this.subModule));
  protected readonly user = signal(this.auth.getDecodedUserData());

  /** Undefined until the server has answered. */
  protected readonly connectors = signal<Connector[] | undefined>(undefined);
  /** Why the systems could not be loaded, if so. */
  protected readonly failure = signal('');
  /** How each system answered when it was last tried, newest first. */
  private readonly results = signal<ConnectorResult[]>([]);
  protected readonly errorMessage = signal('');
  protected readonly isSystemStatus = signal(false);
  protected readonly isSending = signal(false);
  /** The systems that refused the last try. */
  protected readonly refusing = signal<string[]>([]);

  private requests = new Subscription();

  constructor() {
    addIcons({
      checkmarkCircle,
      checkmarkOutline,
      closeOutline,
      ellipseOutline,
      serverOutline,
    });
    onBack(() => void this.backPage());
  }

  ionViewWillEnter() {
    this.requests = new Subscription();
    this.menuEntry.set(menuEntryOf(this.auth, 'pm', this.subModule));
    this.auth.selectedMenuEntry.set(this.menuEntry());
    this.user.set(this.auth.getDecodedUserData());
    this.results.set([]);
    this.clearMessage();
    this.isSending.set(false);
    this.accounts.resume();
    this.load();
    if (this.isChange()) this.getForceAllConnectors();
  }

  private isChange() {
    return this.menuEntry()?.id === MenuId.CHANGE_PASSWORD_SELF;
  }

  protected load() {
    this.connectors.set(undefined);
    this.failure.set('');
    if (this.isChange()) this.getConnectors();
    else this.getKHConnectors();
  }

  ionViewWillLeave() {
    this.requests.unsubscribe();
  }

  /** The person's systems, which the summary card shows too. */
  private getConnectors() {
    const { UserPrimaryDomain: domain = '', UserId: userId = '' } = this.user() ?? {};
    const request = this.userSummaries
      .getConnectors({ domain, userId }, true)
      .pipe(map((reply) => reply?.response.systemConnectors ?? []))
      .subscribe({
        next: (connectors) => this.show(connectors),
        error: (error) => this.showFailure(error),
      });
    this.requests.add(request);
  }

  private showFailure(error: unknown) {
    this.show([]);
    this.failure.set(failureText(error));
  }

  /** Learns whether the proof of who this is still holds. */
  private getForceAllConnectors() {
    const { UserPrimaryDomain: domain = '', UserId: userId = '' } = this.user() ?? {};
    const request = this.pm.getConnectors(domain, userId).subscribe({
      error: (error: { status?: number }) => this.onFailure(error, error.status === 403),
    });
    this.requests.add(request);
  }

  private getKHConnectors() {
    const request = this.accounts.getConnectors().subscribe({
      next: (reply) => {
        const connectors = reply?.response?.allAccountInfo?.systemConnectors;
        if (connectors) this.show(connectors);
        else if (reply?.response) void this.goToMfaSelector();
        else this.showFailure(reply);
      },
      error: (error) => this.onFailure(error, isProofLapsed(error)),
    });
    this.requests.add(request);
  }

  private onFailure(error: unknown, isLapsed: boolean) {
    if (isLapsed) return this.askForProof();
    tellFailure(this.utility, error);
    void this.backPage();
  }

  private askForProof() {
    this.accounts.forgetProof();
    void this.utility.displayGenericAlert({
      type: 'error',
      header: 'Please Re-authenticate',
      message: 'Your MFA session has expired, please re-authenticate.',
      buttons: [{ text: 'OK', handler: () => this.backPage() }],
    });
  }

  private show(connectors: Connector[]) {
    this.connectors.set(connectors.map((connector) => ({ ...connector, status: true })));
  }

  protected resultOf({ connectorId }: Connector) {
    return this.results().find((result) => result.connectorId === connectorId);
  }

  private nameOf(id: number) {
    return (
      this.connectors()?.find(({ connectorId }) => connectorId === id)?.connectorName ?? String(id)
    );
  }

  protected chooseAll(status: boolean) {
    this.connectors.update((rows) => rows?.map((row) => ({ ...row, status })));
  }

  protected changeStatus(changed: Connector) {
    this.connectors.update((rows) =>
      rows?.map((row) => (row === changed ? { ...row, status: !row.status } : row)),
    );
  }

  private clearMessage() {
    this.errorMessage.set('');
    this.refusing.set([]);
  }

  protected onContinue() {
    this.clearMessage();
    const chosen = (this.connectors() ?? []).filter(({ status }) => status);
    if (!chosen.length) {
      this.errorMessage.set('Please select a healthy connector before moving forward.');
      return;
    }
    this.accounts.choose(chosen);
    if (this.subModule === 'unlock') this.khUnlockPassword(chosen);
    else void this.router.navigateByUrl(`/pm/${this.subModule}`);
  }

  private khUnlockPassword(chosen: Connector[]) {
    this.isSending.set(true);
    const request = this.accounts.unlock(chosen.map(({ connectorId }) => connectorId)).subscribe({
      next: (reply) => {
        this.isSending.set(false);
        const results = reply?.response ?? [];
        this.results.update((known) => [...results, ...known]);
        const refused = results.filter(({ resultCode }) => resultCode !== ReturnCode.SUCCESS);
        if (reply?.ticketId || (results.length && !refused.length)) return this.onUnlocked();
        this.errorMessage.set(reply?.responseMessage || failureText(reply));
        this.refusing.set(refused.map(({ connectorId }) => this.nameOf(connectorId)));
        // Every system says so when somebody was away for too long.
        if (
          results.length &&
          results.every(({ resultCode }) => resultCode === ReturnCode.INTERNAL_ERROR)
        )
          this.askForProof();
      },
      error: (error) => {
        this.isSending.set(false);
        if (isProofLapsed(error)) return this.askForProof();
        this.errorMessage.set(serverText(error) || failureText(error));
      },
    });
    this.requests.add(request);
  }

  private onUnlocked() {
    void this.utility.displayGenericAlert({
      type: 'success',
      header: 'Complete.',
      message: 'Working again!',
      buttons: [{ text: 'OK', handler: () => this.backToMainMenu() }],
    });
  }

  protected backToMainMenu() {
    return this.router.navigateByUrl(this.auth.loggedIn() ? '/mainmenu' : '/login');
  }

  private backPage() {
    if (this.subModule === 'change') return this.router.navigateByUrl('/mainmenu');
    // With one method only, the selector would go straight on to it again.
    if (!this.auth.loggedIn() && this.pm.uniqueAuth) {
      this.auth.setLoginState(false);
      return this.router.navigateByUrl('/login');
    }
    return this.goToMfaSelector();
  }

  private goToMfaSelector() {
    return this.router.navigateByUrl(`/pm/${this.subModule}/mfa-selector`);
  }
}
