/*
 * Checks the old and new password, sends the change and turns the reply into a message, a dialog
 * or a follow-up step. On entry, `change.resume()` supplies the target, whose main system
 * determines which rules are loaded. `onContinue` stops at a local problem, and otherwise runs
 * `changePassword` through `sending`. Only a password that the policy allows is sent, and its
 * reply goes to `treatChangePasswordResult`. Leaving the page clears the fields and messages, so
 * steps that finish later check `sending.isStillOnPage` first.
 */
import { Component, computed, inject, signal, viewChild } from '@angular/core';
import { Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonInput } from '@ionic/angular/ion-input';
import { from, map, of, switchMap } from 'rxjs';
import type { ChangePasswordReply } from '../../core/api/pm/password-records';
import { onBackButton, onPageLeave } from '../../core/events/on-screen';
import { UtilityService } from '../../core/feedback/utility.service';
import { failureText, Refusal, serverText } from '../../core/http/outcome';
import { pageAction } from '../../core/http/page-action';
import { DraftStore } from '../../core/storage/draft-store';
import { PageActionsComponent } from '../forms/page-actions.component';
import { ShowPasswordComponent } from '../forms/show-password.component';
import { PmHeaderComponent } from '../headers/pm-header.component';
import { NewPasswordComponent } from './new-password.component';
import { accountOf } from '../people/person-name';
import { lastRefusal } from './last-refusal';
import { LoginNameComponent } from './login-name.component';
import { changeOutcomeOf, PASSWORD_CHANGE, type ChangeTarget } from './password-change';
import { mainSystemId, PasswordPolicy } from './password-policy';
import {
  isVerificationExpired,
  PasswordVerificationService,
} from './password-verification.service';
import { PasswordStepsComponent } from './password-steps.component';

const UNCONFIRMED_NOTE =
  'An earlier attempt may have worked. Check whether that password works before you choose another one.';

/**
 * Page for changing a password according to the company's password policy. The route provides
 * `PASSWORD_CHANGE`, which determines whose password is changed and what happens afterward.
 */
@Component({
  selector: 'app-change-password',
  imports: [
    IonContent,
    IonFooter,
    IonHeader,
    IonInput,
    LoginNameComponent,
    NewPasswordComponent,
    PageActionsComponent,
    PasswordStepsComponent,
    PmHeaderComponent,
    ShowPasswordComponent,
  ],
  providers: [PasswordPolicy],
  templateUrl: './change-password.page.html',
})
export class ChangePasswordPage {
  private readonly drafts = inject(DraftStore);
  private readonly policy = inject(PasswordPolicy);
  private readonly verification = inject(PasswordVerificationService);
  private readonly router = inject(Router);
  private readonly utility = inject(UtilityService);

  private readonly oldField = viewChild<IonInput>('old');
  protected readonly change = inject(PASSWORD_CHANGE);
  protected readonly targetUser = signal<ChangeTarget | undefined>(undefined);
  protected readonly sending = pageAction(() => accountOf(this.targetUser()));
  /**
   * Connectors named "A" and "B" give "A, B". Without a target the value is undefined.
   */
  protected readonly systems = computed(() =>
    this.targetUser()
      ?.connectors.map(({ connectorName }) => connectorName)
      .join(', '),
  );
  protected readonly oldPassword = signal('');
  protected readonly errorMessage = signal('');
  /** Messages about the rules that a refused password violates, as returned by the server. */
  protected readonly errorRulesetMessages = signal<string[]>([]);

  constructor() {
    onBackButton(() => this.change.backPage());
    // Ionic can keep a page alive after the user leaves it, so passwords and messages are cleared
    // here instead of relying on the component being destroyed.
    onPageLeave(() => {
      this.policy.clear();
      this.oldPassword.set('');
      this.say('');
    });
  }

  ionViewWillEnter() {
    const target = this.change.resume();
    this.targetUser.set(target);
    // Without a target there is no system to load rules for, so the user has to choose an account
    // first.
    if (!target) return void this.change.goToUserChoicePage();
    this.policy.setPasswordRules({
      connectorId: mainSystemId(target.connectors, target.domain),
      userGuid: target.userGuid,
      showsRulesAtOnce: true,
    });
  }

  ionViewDidEnter() {
    // Without a refusal from the previous navigation this is an empty string, which leaves no
    // message.
    this.say(lastRefusal(this.router));
  }

  /**
   * An arrow function, because it's passed on as a callback and still needs `this`. It replaces
   * both signals together, so omitting `details` also removes the rules listed for an earlier
   * refusal.
   */
  protected readonly say = (message: string, details: string[] = []) => {
    this.errorMessage.set(message);
    this.errorRulesetMessages.set(details);
  };

  protected async onContinue() {
    const target = this.targetUser();
    // Trimming applies only to this check: an old password of nothing but spaces counts as
    // missing, but otherwise it's sent exactly as typed.
    const lacksOld = this.change.asksOldPassword && !this.oldPassword().trim();
    this.say(lacksOld ? 'Enter the old password' : this.policy.problem());
    // `say` has just stored the result of the checks, so an empty message means that they passed.
    // It also removes the message of the previous attempt.
    if (!target || this.errorMessage()) return;

    // The result is either the string for a broken rule or an object with the reply. If the
    // request fails, the second callback informs the user, and neither branch below should run.
    const tried = await this.sending.run(
      () => this.changePassword(target),
      (error) =>
        isVerificationExpired(error)
          ? this.sessionTokenExpiredAlert()
          : this.sending.showRefusal(this.say, serverText(error) || failureText(error), { error }),
    );
    if (tried === 'against the rules') {
      // The dialog shows one line for the general text, one for each unsatisfied rule and, if an
      // earlier attempt is unconfirmed, one for the note.
      const broken = this.policy.passwordRules().filter((rule) => !rule.ruleSatisfied);
      void this.utility.displayErrorAlert(
        [
          'Please, make sure all password policies are being respected.',
          ...broken.map(({ ruleText }) => ruleText),
          ...this.unconfirmedNote(target),
        ].join('\n'),
      );
    } else if (tried) {
      // The reply is wrapped in an object, so this branch is reached even if the reply itself is
      // empty.
      this.treatChangePasswordResult(tried.reply, target);
    }
  }

  private changePassword(target: ChangeTarget) {
    // A function, so that the request is created and the fields are read only after the policy
    // check has succeeded.
    const send = () =>
      this.change.send(target, this.policy.newPassword() ?? '', this.oldPassword());
    return from(this.policy.isAllowed()).pipe(
      switchMap((isAllowed) => {
        // If the user has left the page, for example with "Cancel", they no longer want to change
        // the password. The fields have also been cleared.
        if (!this.sending.isStillOnPage()) throw new Refusal("The password wasn't changed.");
        // Tracking covers only requests that are really sent. A password that breaks the rules
        // therefore can't cause the note about an unconfirmed attempt.
        return isAllowed
          ? send().pipe(
              this.drafts.trackResponse(this.change.draftKey(target)),
              map((reply) => ({ reply })),
            )
          : of('against the rules' as const);
      }),
    );
  }

  private treatChangePasswordResult(reply: ChangePasswordReply, target: ChangeTarget) {
    const outcome = changeOutcomeOf(reply);
    // `hasShownError` is optional. If it reports that the error is already displayed, the page
    // adds no second message. A successful change is handled regardless.
    if (outcome.kind !== 'changed' && this.change.hasShownError?.()) return;
    if (outcome.kind === 'refused') {
      const details = [...(outcome.details ?? []), ...this.unconfirmedNote(target)];
      this.sending.showRefusal(this.say, outcome.text, { details });
      // Moving the focus makes sense only while this page is displayed, and only if the old
      // password was the reason for the refusal.
      if (outcome.isOldWrong && this.sending.isStillOnPage()) void this.selectOldPassword();
    } else if (outcome.kind === 'expired') this.sessionTokenExpiredAlert();
    else this.change.onChanged(reply, this.sending, target);
  }

  /**
   * Returns a note if the previous attempt got no response. That attempt may have changed the
   * password. In this case, the server now rejects the old password as wrong, and the new one as
   * already used.
   */
  private unconfirmedNote(target: ChangeTarget) {
    // Returns an array in both cases, so that callers can spread it into their own lists without a
    // check.
    return this.drafts.unconfirmedDrafts(this.change.draftKey(target)).length
      ? [UNCONFIRMED_NOTE]
      : [];
  }

  /**
   * Selects the text in the field for the old password, so that the user can type the password
   * again from the start.
   */
  private async selectOldPassword() {
    // Without a field for the old password, `field` is undefined and the calls below do nothing.
    const field = await this.oldField()?.getInputElement();
    field?.focus();
    field?.select();
  }

  private sessionTokenExpiredAlert() {
    // The prefix comes from the injected `change`, so the user verifies their identity within the
    // same set of routes.
    void this.verification.askAgain(
      `/${this.change.prefix}/change/mfa-selector`,
      this.sending.isStillOnPage,
    );
  }

  protected backToMainMenu() {
    return this.router.navigateByUrl('/mainmenu');
  }
}
