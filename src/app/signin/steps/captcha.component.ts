/*
 * Exchanges the token of a solved captcha for an anonymous access token, with which the user can
 * reset a password or unlock an account. The widget's token goes to `resolveCaptcha`, which
 * requests the access token, and `startVisit` then opens the anonymous session. Each failure after
 * a captcha was solved ends in `resetCaptcha`, because the used token can't be sent again.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { Component, computed, DestroyRef, inject, input, output, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { arrowBackOutline } from 'ionicons/icons';
import { PhoneShell } from '../../core/device/phone-shell';
import { RdsService, type UserLookup } from '../../core/discovery/rds.service';
import { UtilityService } from '../../core/feedback/utility.service';
import { failureText } from '../../core/http/outcome';
import { pageAction } from '../../core/http/page-action';
import { AnonymousSession } from '../../core/session/anonymous-session';
import { MenuId } from '../../core/constants/menu-ids';
import { CaptchaWidgetComponent } from '../captcha/captcha-widget.component';
import { displayedLogin, type LoginUserForm } from '../login-user-form';
import { focusField } from '../focus-field';

/**
 * Shown if the server answers with status 400, if its reply contains no access token, or if the
 * anonymous session can't begin.
 */
const REFUSED = "We couldn't verify you. Check your username and try again.";

/**
 * Lets users who can't sign in reset their password or unlock their account after they have solved
 * a captcha.
 */
@Component({
  selector: 'app-captcha',
  imports: [CaptchaWidgetComponent, IonButton, IonIcon],
  templateUrl: './captcha.component.html',
  styleUrl: './step.scss',
})
export class CaptchaComponent {
  private readonly anonymousSession = inject(AnonymousSession);
  private readonly destroyRef = inject(DestroyRef);
  private readonly isAndroid = inject(PhoneShell).system === 'android';
  private readonly rds = inject(RdsService);
  private readonly utility = inject(UtilityService);
  private readonly sending = pageAction();

  readonly userForm = input.required<LoginUserForm>();
  readonly lookupDto = input.required<UserLookup>();
  readonly onBackward = output();

  protected readonly name = computed(() => displayedLogin(this.userForm()));
  /**
   * The same signal that `resolveCaptcha` checks, so what is displayed and what is blocked can't
   * differ.
   */
  protected readonly solvingCaptcha = this.sending.isBusy;
  protected readonly errorMessage = signal('');
  /** Each attempt needs its own widget, because the token of a captcha can be used only once. */
  protected readonly attempts = signal([1]);

  constructor() {
    addIcons({ arrowBackOutline });
    focusField();
  }

  /**
   * Ignores an empty token, and any token that arrives while a request is running. Without a
   * connection, no request is made, but the captcha is still replaced so that the user can try
   * again.
   */
  protected async resolveCaptcha(token: string) {
    if (!token || this.solvingCaptcha()) return;
    if (!this.utility.internetConnected()) {
      void this.utility.displayErrorAlert('Your device currently has no internet connection!');
      return this.resetCaptcha();
    }
    this.errorMessage.set('');
    const body = { lookup: this.lookupDto(), token, isAndroid: this.isAndroid };
    // Starts with the general message, which the error callback replaces unless the status is 400.
    // A status of 500, for example, leads to the text from `failureText`, whereas a 400 keeps
    // `REFUSED`.
    let refusal = REFUSED;
    const result = await this.sending.run(
      () => this.rds.getAnonKHToken(body),
      (error) => {
        const isRefused = error instanceof HttpErrorResponse && error.status === 400;
        if (!isRefused) refusal = failureText(error);
      },
    );
    // The user may have left this step while the request was running. A late reply must not open a
    // session then.
    if (!this.destroyRef.destroyed) this.startVisit(result?.access_token, refusal);
  }

  private startVisit(token: string | undefined, refusal: string) {
    // Only "unlock" leads to unlocking the account. Any other `pmType` means resetting the
    // password.
    const id =
      this.userForm().pmType === 'unlock' ? MenuId.UNLOCK_ACCOUNT_SELF : MenuId.RESET_PASSWORD_SELF;
    // `begin` is called only with a token that isn't empty, and it reports whether the session has
    // started. If it returns false, the user sees the message and a new captcha, as after a failed
    // request.
    if (token && this.anonymousSession.begin(token, this.lookupDto(), id)) return;
    this.errorMessage.set(refusal);
    this.resetCaptcha();
  }

  private resetCaptcha() {
    // Replaces the single entry instead of adding one: `[1]` becomes `[2]`. The list keeps its
    // length, but its number has not occurred before.
    this.attempts.update(([number]) => [number + 1]);
  }
}
