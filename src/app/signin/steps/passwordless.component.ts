import { Component, DestroyRef, inject, input, output, signal, type OnInit } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import type { MfaReply, MfaSessionResult } from '../../core/api/mfa-session';
import type { LoginReply, UserLookup } from '../../core/discovery/rds.service';
import { onBackButton } from '../../core/events/on-screen';
import { UtilityService } from '../../core/feedback/utility.service';
import { pageAction } from '../../core/http/page-action';
import { PatternsService } from '../../core/ui/patterns.service';
import { decodeAccessToken } from '../../core/session/access-token';
import type { PickListItem } from '../../core/constants/pick-list-items';
import { ReturnCode } from '../../core/constants/return-codes';
import type { LoginUserForm } from '../login-user-form';
import { AutomaticRepeats } from '../mfa/automatic-repeats';
import { hasRemainingMethods, availableMethods, type PickList } from '../mfa/methods';
import { MfaChallengeComponent } from '../mfa/mfa-challenge.component';
import { MfaMethodsComponent } from '../mfa/mfa-methods.component';
import { MfaProgressComponent } from '../mfa/mfa-progress.component';
import { MfaService } from '../mfa/mfa.service';
import { PasswordlessFlow } from '../mfa/flows/passwordless.flow';
import { focusField } from '../focus-field';
import { LockedOutLinksComponent } from './locked-out-links.component';

const FAILED = 'Failed to Authenticate. Try logging in with your email and password.';

/** Messages for the return codes with which the server refuses to start an MFA session. */
const refusals: Partial<Record<number, string>> = {
  [ReturnCode.USER_NOT_ENROLLED]:
    'User is not enrolled for Multi-Factor Authentication. You will be redirected to login using your password.',
  [ReturnCode.AUTH_SESSION_NOT_FOUND]: 'Oops, time out occurred. Your session has expired.',
};

/**
 * Signs users in with MFA methods instead of a password. If this fails, the user is asked for their
 * password.
 */
@Component({
  selector: 'app-passwordless',
  imports: [
    IonButton,
    LockedOutLinksComponent,
    MfaChallengeComponent,
    MfaMethodsComponent,
    MfaProgressComponent,
  ],
  templateUrl: './passwordless.component.html',
  styleUrls: ['./step.scss', './passwordless.component.scss'],
})
export class PasswordlessComponent implements OnInit {
  private readonly utility = inject(UtilityService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly repeats = inject(AutomaticRepeats);
  protected readonly signingIn = pageAction();
  protected readonly mfa = inject(MfaService);
  protected readonly flow = inject(PasswordlessFlow);

  readonly userForm = input.required<LoginUserForm>();
  readonly lookupDto = input.required<UserLookup>();
  readonly onForward = output<LoginUserForm>();
  readonly onBackward = output();
  readonly onDoLogin = output<LoginReply>();

  protected readonly mfaItems = signal<PickListItem[]>([]);
  protected readonly selectedMfaItem = signal<PickListItem | undefined>(undefined);
  /** Whether the selected method is displayed instead of the list of methods. */
  protected readonly continueToPasswordlessAuth = signal(false);
  protected readonly hasPatterns = signal(false);

  constructor() {
    focusField();
    onBackButton(() => this.chooseAgain(), this.continueToPasswordlessAuth);
    // Load the styles for the MFA methods, which the sign-in page doesn't include. If they can't be
    // loaded, show the methods without them.
    const show = () => this.hasPatterns.set(true);
    inject(PatternsService).load().then(show, show);
  }

  ngOnInit() {
    this.flow.lookup = this.lookupDto();
    this.createAuthenticationSession();
  }

  protected createAuthenticationSession() {
    this.mfaItems.set([]);
    this.mfa.progress.set('');
    this.continueToPasswordlessAuth.set(false);
    this.flow
      .open()
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe({
        next: ({ innerResponse }) => this.handleSession(innerResponse),
        error: () => this.usePassword(),
      });
  }

  private handleSession(reply: MfaReply | undefined) {
    if (reply?.authenticationPickList && reply.authenticationSessionToken) {
      this.parsePickList(reply.authenticationPickList);
    } else {
      this.usePassword(refusals[reply?.returnCode ?? 0]);
    }
  }

  private parsePickList(list: PickList) {
    const items = availableMethods(list);
    // The server may require a method that this application doesn't support.
    if (!items.length) return this.usePassword(FAILED);
    this.mfaItems.set(items);
    this.selectedMfaItem.set(items[0]);
    this.continueToPasswordlessAuth.set(false);
  }

  protected continueForPasswordlessAuth() {
    this.repeats.reset();
    this.mfa.progress.set('');
    this.continueToPasswordlessAuth.set(true);
  }

  protected chooseAgain() {
    this.continueToPasswordlessAuth.set(false);
  }

  /**
   * Called when the user has completed a method. Shows the remaining methods or, if there are none,
   * signs the user in.
   */
  protected goOn({ innerResponse }: MfaSessionResult) {
    const list = innerResponse?.authenticationPickList;
    if (hasRemainingMethods(list)) this.parsePickList(list);
    else if (!this.signingIn.isBusy()) void this.LoginFromPasswordlessAuth();
  }

  private async LoginFromPasswordlessAuth() {
    const reply = await this.signingIn.run(
      () => this.flow.done(),
      () => undefined,
    );
    if (this.destroyRef.destroyed) return;
    const { vond_url, access_token } = reply?.result ?? {};
    if (reply && vond_url && decodeAccessToken(access_token)) this.onDoLogin.emit(reply);
    else this.usePassword(FAILED);
  }

  private usePassword(reason?: string) {
    // Open the password step before the message, because the sign-in page ignores `onForward` while
    // a message is opening.
    this.onForward.emit({ ...this.userForm(), mfaAllowed: false });
    if (reason) void this.utility.displayErrorAlert(reason);
  }

  protected goToPasswordCaptcha(pmType: 'forgot' | 'unlock') {
    this.onForward.emit({ ...this.userForm(), pmType, errorMessage: '' });
  }
}
