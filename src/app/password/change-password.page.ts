/*
 * Changes a password in two ways, chosen by the address: people change their own on the selected
 * systems, and agents set one for somebody else. Each entry clears the page, works out the person
 * and their systems, and hands these to the policy. Continuing checks the input locally, then asks
 * the policy, and then sends the request. The reply either leads onwards or becomes a message on
 * the page. `isSending` ties this together: it blocks a second press, and leaving the page resets
 * it so that a late check sends nothing.
 */
import { Component, inject, signal } from '@angular/core';
import { Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonInput } from '@ionic/angular/ion-input';
import { IonInputPasswordToggle } from '@ionic/angular/ion-input-password-toggle';
import { Subscription, type Observable } from 'rxjs';
import type { ChangePasswordReply } from '../core/api/pm/password-records';
import { PmService } from '../core/api/pm/pm.service';
import { HdService, type TargetUser } from '../core/api/users/hd.service';
import type { AccountRecord } from '../core/api/users/user-record';
import { onBack, onLeave } from '../core/events/on-screen';
import { UtilityService } from '../core/feedback/utility.service';
import { failureText, isReply, serverText } from '../core/http/outcome';
import { isOneByte, NOT_ONE_BYTE } from '../core/formats/one-byte-base64';
import { AuthService } from '../core/session/auth.service';
import { menuEntryOf } from '../core/session/menu-entry-of';
import { StorageService } from '../core/storage/storage.service';
import { ReturnCode } from '../core/vocabulary/return-codes';
import { StorageKeys } from '../core/vocabulary/storage-keys';
import { PmHeaderComponent } from '../shared/headers/pm-header.component';
import { PasswordStepsComponent } from '../shared/passwords/password-steps.component';
import { PageActionsComponent } from '../shared/forms/page-actions.component';
import { isProofLapsed, OwnAccountsService } from './own-accounts.service';
import { NewPasswordComponent } from './policy/new-password.component';
import { mainConnectorId, PasswordPolicy } from './policy/password-policy';
import { goToPreviousPage } from '../shared/forms/previous-page';

/** Where people change their own password, and agents set one for the person whom they help. */
@Component({
  selector: 'app-change-password',
  imports: [
    IonContent,
    IonFooter,
    IonHeader,
    IonInput,
    IonInputPasswordToggle,
    NewPasswordComponent,
    PageActionsComponent,
    PmHeaderComponent,
    PasswordStepsComponent,
  ],
  providers: [PasswordPolicy],
  templateUrl: './change-password.page.html',
})
export class ChangePasswordPage {
  private readonly auth = inject(AuthService);
  private readonly hd = inject(HdService);
  private readonly pm = inject(PmService);
  private readonly policy = inject(PasswordPolicy);
  private readonly accounts = inject(OwnAccountsService);
  private readonly router = inject(Router);
  private readonly storage = inject(StorageService);
  private readonly utility = inject(UtilityService);

  /**
   * Read once from the address during construction, so the router must already be at this page's
   * address.
   */
  protected readonly isHelpDesk = this.router.url.startsWith('/hd/');
  private readonly prefix = this.isHelpDesk ? 'hd' : 'pm';

  /**
   * Set here for the first rendering and read again at each entry, as the stored entry may have
   * changed by then.
   */
  protected readonly menuEntry = signal(menuEntryOf(this.auth, this.prefix, 'change'));
  /**
   * Empty until the page is entered, which is why its readers supply fallbacks.
   */
  protected readonly targetUser = signal<Partial<TargetUser>>({});
  protected readonly systems = signal('');
  protected readonly oldPassword = signal('');
  protected readonly errorMessage = signal('');
  /** What the server's rules say against the password, when it refuses one. */
  protected readonly errorRulesetMessages = signal<string[]>([]);
  protected readonly isSending = signal(false);

  /**
   * Starts as an empty subscription, so leaving the page before anything was sent can unsubscribe
   * without a check.
   */
  private request = new Subscription();

  constructor() {
    onBack(() =>
      this.isHelpDesk
        ? void this.goToUserChoicePage()
        : goToPreviousPage(this.router, '/pm/change/connectors'),
    );
    // Stops listening for the reply, so it can't navigate or show a message after the person has
    // left. Clearing also removes the typed passwords and resets `isSending`, which `onContinue`
    // checks after its wait.
    onLeave(() => {
      this.request.unsubscribe();
      this.clear();
    });
  }

  /**
   * Clearing comes first, so nothing from an earlier visit remains if the method ends early.
   * Without a person or systems it navigates away and sets no rules.
   */
  ionViewWillEnter() {
    this.clear();
    this.menuEntry.set(menuEntryOf(this.auth, this.prefix, 'change'));
    const target = this.isHelpDesk ? this.personHelped() : this.myself();
    if (!target) return void this.goToUserChoicePage();

    const { user, connectors } = target;
    this.targetUser.set(user);
    // The rules come from one system, picked from the connectors with the help of the user's
    // domain, even when several systems get the password.
    this.policy.setPasswordRules({
      connectorId: mainConnectorId(connectors, user.domain ?? ''),
      userGuid: user.userGuid ?? '',
      showsRulesAtOnce: true,
    });
  }

  private clear() {
    this.policy.clear();
    this.oldPassword.set('');
    this.clearMessages();
    this.isSending.set(false);
  }

  protected clearMessages() {
    this.errorMessage.set('');
    this.errorRulesetMessages.set([]);
  }

  /**
   * Restores the help desk's state from storage, for example after a reload. Connectors already in
   * memory take precedence over the stored ones. Without a stored user the result is empty, and
   * the caller goes to the user selection; missing connectors become an empty list and don't stop
   * the page.
   */
  private personHelped() {
    this.hd.hdSessionId = this.storage.localGet(StorageKeys.HD_MFA_SESSION_ID, false) ?? '';
    const user = this.storage.localGet<TargetUser>(StorageKeys.TARGET_USER);
    if (!this.hd.userConnectors.length) {
      this.hd.userConnectors =
        this.storage.localGet<AccountRecord[]>(StorageKeys.HD_USER_CONNECTORS) ?? [];
    }
    return user && { user, connectors: this.hd.userConnectors };
  }

  /**
   * Gives nothing without a decoded token or a selected system, as there would be nobody or
   * nothing to change. Otherwise it also sets the text with the system names, such as "HARBOR,
   * NORTH" for two systems.
   */
  private myself() {
    this.accounts.resume();
    const token = this.auth.getDecodedUserData();
    const connectors = this.accounts.chosen();
    if (!token || !connectors.length) return undefined;
    this.systems.set(connectors.map(({ connectorName }) => connectorName).join(', '));
    const { UserPrimaryDomain: domain, UserId: userId, UserGUID: userGuid } = token;
    return { user: { domain, userId, userGuid }, connectors };
  }

  /**
   * The password is read once at the start, and that same value is checked locally and sent, even
   * if the field changes during the wait.
   */
  protected async onContinue() {
    if (this.isSending()) return;
    const password = this.policy.newPassword() ?? '';
    this.clearMessages();
    // An empty text means that there is no problem. Old messages are cleared before, so the rules
    // from an earlier refusal don't stay beside a new error.
    this.errorMessage.set(this.problemWith(password));
    if (this.errorMessage()) return;

    // Set before the wait, so a second press during the policy check returns at the top.
    this.isSending.set(true);
    const isAllowed = await this.policy.isAllowed();
    // The page may have been left meanwhile.
    if (!this.isSending()) return;
    if (isAllowed) {
      this.changePassword(password);
    } else {
      // Makes the button usable again. On the allowed path, the handlers in `changePassword` do
      // this once the reply or error arrives.
      this.isSending.set(false);
      void this.utility.displayErrorAlert(
        'Please, make sure all password policies are being respected.',
      );
    }
  }

  /**
   * Gives the first problem found: the missing old password, then the policy, then letters that
   * can't be sent. Agents aren't asked for an old password. Spaces alone count as missing,
   * although the old password is sent untrimmed.
   */
  private problemWith(password: string) {
    if (!this.isHelpDesk && !this.oldPassword().trim()) return 'Enter the old password';
    const problem = this.policy.problem();
    // Only the help desk's way can't carry every letter.
    return problem || (this.isHelpDesk && !isOneByte(password) ? NOT_ONE_BYTE : '');
  }

  /**
   * Keeps the subscription for `onLeave`. Both outcomes release `isSending` first, so the person
   * can try again after a failure.
   */
  private changePassword(password: string) {
    this.request = this.send(password).subscribe({
      next: (reply) => {
        this.isSending.set(false);
        this.treatChangePasswordResult(reply);
      },
      error: (error) => {
        this.isSending.set(false);
        // A lapsed proof leads to a new one instead of an error text. For other errors, the
        // server's own words come before the general text.
        if (isProofLapsed(error)) this.sessionTokenExpiredAlert();
        else this.errorMessage.set(serverText(error) || failureText(error));
      },
    });
  }

  /**
   * The help desk sends one password for one person. For people themselves, the same new password
   * is paired with each selected system: systems 4 and 7 give two entries that differ in
   * `connectorId`.
   */
  private send(newPassword: string): Observable<ChangePasswordReply> {
    const { domain = '', userId = '', userGuid = '' } = this.targetUser();
    if (this.isHelpDesk) return this.hd.changePassword(domain, userId, userGuid, newPassword);
    const newPasswords = this.accounts
      .chosen()
      .map(({ connectorId }) => ({ connectorId, newPassword }));
    const body = { currentPassword: this.oldPassword(), newPasswords };
    // A missing menu entry counts as one that requires no proof.
    return this.pm.changePassword(domain, userId, body, !!this.menuEntry()?.isMFARequired, false);
  }

  /**
   * Turns a reply into a step or a message. The order matters: success is tested first, and the
   * last branch takes whatever no other branch recognised.
   */
  private treatChangePasswordResult(reply: ChangePasswordReply) {
    // A failed call of the help desk arrives as its text.
    if (!isReply(reply)) return this.errorMessage.set(failureText(reply));

    const { resultCode, returnCode, ticketId, resultMessages = [] } = reply;
    // Replies carry their code in either of two fields, so most branches accept both.
    const is = (code: number) => resultCode === code || returnCode === code;
    // A ticket id counts as success even without a code, as in the help desk reply `{ ticketId: 7
    // }`.
    if (is(ReturnCode.SUCCESS) || ticketId) {
      this.onChanged(reply);
    } else if (is(ReturnCode.BAD_OLD_PW)) {
      this.errorMessage.set('The old password is wrong.');
    } else if (is(ReturnCode.PASSWORD_IN_HISTORY)) {
      this.errorMessage.set(
        'You are trying to reuse a password that you have used recently. Please try another password. Click continue and perform Forgot Password until you have successfully changed your password.',
      );
    } else if (is(ReturnCode.UNKNOWN_FAILURE) && resultMessages.length) {
      this.errorMessage.set("Your new password doesn't meet the password policy criteria above.");
      this.errorRulesetMessages.set(resultMessages);
    } else if (resultCode === ReturnCode.INTERNAL_ERROR) {
      this.sessionTokenExpiredAlert();
    } else {
      this.errorMessage.set(reply.resultMessage || reply.message || failureText(reply));
    }
  }

  /**
   * A missing list of connectors becomes an empty one, which the results page reads as accepted
   * but not yet sent to the systems.
   */
  private onChanged({ connectors = [] }: ChangePasswordReply) {
    if (this.isHelpDesk) {
      void this.utility.displayGenericAlert({
        type: 'success',
        header: 'Mission accomplished.',
        message: 'Easy stuff! Do you want to manage other user?',
        buttons: [
          { text: 'No', handler: () => this.backToMainMenu() },
          { text: 'Yes', handler: () => this.goToUserChoicePage() },
        ],
      });
      return;
    }
    // Stored both in memory and in storage before navigating, so that the results page finds them
    // at once and also after a reload.
    this.pm.connectorResults = connectors;
    this.storage.localSet(StorageKeys.KH_CONNECTOR_RESULTS, connectors);
    void this.router.navigateByUrl('/pm/change/connectors-result');
  }

  private sessionTokenExpiredAlert() {
    // The prefix brings agents and other people to the selector of their own area.
    void this.accounts.askForProof(`/${this.prefix}/change/mfa-selector`);
  }

  /** People who change their own password have none to choose: they land in the main menu. */
  private goToUserChoicePage() {
    return this.router.navigateByUrl(this.isHelpDesk ? '/hd/change/user-selector' : '/mainmenu');
  }

  protected backToMainMenu() {
    return this.router.navigateByUrl('/mainmenu');
  }
}
