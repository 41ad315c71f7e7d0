import { Component, computed, DestroyRef, inject, input, output, signal } from '@angular/core';
import type { OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { firstValueFrom, type Observable } from 'rxjs';
import type { MfaReply, MfaSessionResult } from '../../core/api/mfa-session';
import { UtilityService } from '../../core/feedback/utility.service';
import { isReply } from '../../core/http/outcome';
import { AppMessages } from '../../core/vocabulary/app-messages';
import { MfaProviderId } from '../../core/vocabulary/mfa-providers';
import { PICK_LIST_ITEMS } from '../../core/vocabulary/pick-list-items';
import { ReturnCode } from '../../core/vocabulary/return-codes';
import { focusField, hasKeyboard } from '../focus-field';
import { kinds, type MfaStep } from './mfa-step';
import { MfaService } from './mfa.service';
import type { MfaRoad } from './road';
import { stepResults, type StepResult } from './step-results';
import { CodeMfaSolverComponent } from './widgets/code-mfa-solver.component';
import { DuoMfaSolverComponent } from './widgets/duo-mfa-solver.component';
import { QuestionsMfaSolverComponent } from './widgets/questions-mfa-solver.component';
import { RadiusMfaSolverComponent } from './widgets/radius-mfa-solver.component';
import { RsaMfaSolverComponent } from './widgets/rsa-mfa-solver.component';

/**
 * Takes a person through one method, from its first request until it is passed. A new one is needed for each method:
 * it begins when it is shown, and what arrives after it has gone is dropped.
 */
@Component({
  selector: 'app-mfa-challenge',
  imports: [
    CodeMfaSolverComponent,
    DuoMfaSolverComponent,
    IonButton,
    IonIcon,
    QuestionsMfaSolverComponent,
    RadiusMfaSolverComponent,
    RsaMfaSolverComponent,
  ],
  templateUrl: './mfa-challenge.component.html',
  styles: `
    :host {
      display: block;
      outline: 0;
    }
    .hint {
      padding: var(--space-4) var(--space-4) 0;
    }
    .method {
      display: flex;
      gap: var(--space-4);
      align-items: center;
    }
    .tile {
      width: 56px;
      height: 56px;
      font-size: 2rem;
    }
    .buttons {
      display: flex;
      flex-wrap: wrap;
      gap: var(--space-2);
      justify-content: flex-end;
    }
  `,
})
export class MfaChallengeComponent implements OnInit {
  protected readonly mfa = inject(MfaService);
  private readonly utility = inject(UtilityService);
  private isGone = false;

  readonly road = input.required<MfaRoad>();
  readonly method = input.required<MfaProviderId>();
  /** The method is passed. The reply's list has what is left, if anything. */
  readonly passed = output<MfaSessionResult>();
  /** The session has ended, and the person knows. */
  readonly expired = output();
  readonly cancelled = output();

  protected readonly provider = MfaProviderId;
  protected readonly isSending = signal(false);
  protected readonly row = computed(() => PICK_LIST_ITEMS[this.method()]);
  protected readonly isDuo = computed(() => kinds[this.method()]?.startsWith('duo'));
  protected readonly isCode = computed(() => {
    const isOwnWidget = [MfaProviderId.RSA_OTP, MfaProviderId.RADIUS_OTP] as MfaProviderId[];
    return (
      ['sent code', 'app code', 'duo sms'].includes(kinds[this.method()] ?? '') &&
      !isOwnWidget.includes(this.method())
    );
  });

  /** A first request may be repeated once for each press: it may reach the person's phone. */
  private mayRepeat = true;
  /** The method is passed, but what is left isn't known yet. */
  private isPassed = false;

  constructor() {
    if (hasKeyboard()) focusField();
    inject(DestroyRef).onDestroy(() => (this.isGone = true));
  }

  ngOnInit() {
    this.mfa.mfaProviderId.set(this.method());
    void this.press(() => this.post(this.mfa.generateMfaData(this.road().productType)));
  }

  onContinue() {
    void this.press(() =>
      this.isPassed ? this.askWhatIsLeft() : this.post(this.mfa.buildForwardMfaAction()),
    );
  }

  treatDuoResponse(duoId: number, typeId: number) {
    void this.press(() =>
      this.post(this.mfa.changeMfaProviderId(duoId, typeId) ?? this.mfa.buildForwardMfaAction()),
    );
  }

  onChangeCode(code: string) {
    this.mfa.code.set(code);
    this.mfa.errorMessage.set('');
  }

  onAnswerChange(answer: string) {
    this.mfa.questionAnswer.set(answer);
    this.mfa.errorMessage.set('');
  }

  onChangeUserEmail(name: string) {
    this.mfa.rsaUserEmail.set(name);
    this.mfa.errorMessage.set('');
  }

  private async press(act: () => Promise<void>) {
    if (this.isSending()) return;
    this.mayRepeat = true;
    this.isSending.set(true);
    await act();
    this.isSending.set(false);
  }

  private async post(step: MfaStep | undefined) {
    const result = step && (await this.ask(this.road().send(step)));
    if (!result) return;
    const inner = result.innerResponse;
    const code = (inner ?? result).returnCode ?? NaN;
    const meaning = this.road().results?.[code] ?? stepResults[code];
    await (meaning ? this.follow(meaning, result) : this.refuse(inner, result.message));
  }

  private async follow(meaning: StepResult, result: MfaSessionResult): Promise<void> {
    switch (meaning.next) {
      case 'go on':
        return result.innerResponse ? this.treatSuccessAction(result.innerResponse) : this.refuse();
      case 'ask what is left':
        return this.askWhatIsLeft();
      case 'leave':
        this.isPassed = true;
        return this.passed.emit(result);
      case 'choose again':
        return this.chooseAgain();
      case 'repeat':
        if (!this.mayRepeat && meaning.then) return this.follow(meaning.then, result);
        return this.repeat(meaning.text);
      case 'try again':
        return this.mfa.errorMessage.set(meaning.text);
    }
  }

  private async treatSuccessAction(reply: MfaReply) {
    const road = this.road();
    switch (this.mfa.onSuccessMFAAction(reply)) {
      case 'postAction':
        return this.post(this.mfa.generateMfaData(road.productType, false));
      case 'getDuo':
        return this.post(this.mfa.buildForwardMfaAction());
      case 'getPickList':
        return this.askWhatIsLeft();
      case 'getConnectors':
        // Refused while other methods are left, which is no reason to stop here.
        if (road.connectors) await firstValueFrom(road.connectors()).catch(() => undefined);
        if (this.isGone) return;
        this.mfa.confirmQuillonBio.set(false);
        return this.askWhatIsLeft();
    }
  }

  private async askWhatIsLeft() {
    this.isPassed = true;
    // What is passed stays passed: the person can ask again.
    const left = await this.ask(this.road().methodsLeft(), () => AppMessages.SOMETHING_WENT_WRONG);
    if (left?.innerResponse?.returnCode === ReturnCode.AUTH_SESSION_NOT_FOUND) {
      return this.chooseAgain();
    }
    if (left) this.passed.emit(left);
  }

  private repeat(text: string) {
    if (!this.mayRepeat) {
      this.mfa.errorMessage.set(text || AppMessages.SOMETHING_WENT_WRONG);
      return;
    }
    this.mayRepeat = false;
    return this.post(this.mfa.repeatFirstStep(text, this.road().productType));
  }

  private chooseAgain() {
    return this.utility.displayGenericAlert(
      {
        type: 'error',
        message: 'MFA Session expired. Please select your MFA provider again.',
        buttons: [{ text: 'OK' }],
      },
      () => {
        if (!this.isGone) this.expired.emit();
      },
    );
  }

  private refuse(reply?: MfaReply, message?: string | null) {
    const text = reply?.resultMessage ?? message;
    this.mfa.errorMessage.set(
      text === 'error, check returnCode'
        ? this.road().unverified
        : text || AppMessages.SOMETHING_WENT_WRONG,
    );
  }

  /** Nothing when the call failed, which the person is told, or when nobody waits for it any more. */
  private async ask<Reply>(
    call: Observable<Reply>,
    failure = (error: unknown) => this.road().failure(error),
  ) {
    try {
      const reply = await firstValueFrom(call, { defaultValue: undefined });
      if (this.isGone || reply === undefined) return undefined;
      // A failed help-desk call arrives as its text.
      if (isReply(reply)) return reply;
      this.refuse();
    } catch (error) {
      if (!this.isGone) this.mfa.errorMessage.set(failure(error));
    }
    return undefined;
  }
}
