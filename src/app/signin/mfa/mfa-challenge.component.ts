import { Component, computed, DestroyRef, inject, input, output } from '@angular/core';
import type { OnInit } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { firstValueFrom, type Observable } from 'rxjs';
import type { MfaReply, MfaSessionResult } from '../../core/api/mfa-session';
import { hasKeyboard } from '../../core/device/has-keyboard';
import { UtilityService } from '../../core/feedback/utility.service';
import { isObject } from '../../core/http/outcome';
import { pageAction } from '../../core/http/page-action';
import { AppMessages } from '../../core/constants/app-messages';
import { MfaProviderId } from '../../core/constants/mfa-providers';
import { PICK_LIST_ITEMS } from '../../core/constants/pick-list-items';
import { ReturnCode } from '../../core/constants/return-codes';
import { focusField } from '../focus-field';
import { AutomaticRepeats } from './automatic-repeats';
import { progressMessage } from './methods';
import { mfaKinds, type MfaStep } from './mfa-step';
import { MfaService } from './mfa.service';
import type { MfaFlow } from './flow';
import { GENERIC_SERVER_TEXT, stepResults, type StepResult } from './step-results';
import { CodeMfaSolverComponent } from './widgets/code-mfa-solver.component';
import { DuoMfaSolverComponent } from './widgets/duo-mfa-solver.component';
import { QuestionsMfaSolverComponent } from './widgets/questions-mfa-solver.component';
import { RadiusMfaSolverComponent } from './widgets/radius-mfa-solver.component';
import { RsaMfaSolverComponent } from './widgets/rsa-mfa-solver.component';

const NOT_COMPLETED_MESSAGE = "Verification with this method didn't work. Try again.";

/**
 * Guides the user through one MFA method. The first request is sent when the component is created,
 * so each method needs a new component.
 *
 * The parent component displays the `buttons` and the error message of `MfaService`.
 */
@Component({
  selector: 'app-mfa-challenge',
  imports: [
    CodeMfaSolverComponent,
    DuoMfaSolverComponent,
    IonIcon,
    QuestionsMfaSolverComponent,
    RadiusMfaSolverComponent,
    RsaMfaSolverComponent,
  ],
  templateUrl: './mfa-challenge.component.html',
  styles: `
    :host,
    app-duo-mfa-solver,
    app-questions-mfa-solver,
    app-radius-mfa-solver,
    app-rsa-mfa-solver {
      display: grid;
      gap: var(--space-4);
      outline: 0;
    }
    .method {
      display: flex;
      gap: var(--space-4);
      align-items: center;
      overflow-wrap: anywhere;
    }
    [role='status'] {
      margin-top: calc(-1 * var(--space-3));
    }
    .pending {
      visibility: hidden;
    }
    .tile {
      width: 56px;
      height: 56px;
      font-size: 2rem;
    }
  `,
  host: { '[attr.aria-busy]': 'sending.isBusy()' },
})
export class MfaChallengeComponent implements OnInit {
  protected readonly mfa = inject(MfaService);
  private readonly utility = inject(UtilityService);
  private readonly repeats = inject(AutomaticRepeats);
  private isDestroyed = false;

  readonly flow = input.required<MfaFlow>();
  readonly method = input.required<MfaProviderId>();
  /** Emits when the method is complete. The response lists the remaining methods, if any. */
  readonly passed = output<MfaSessionResult>();
  /** Emits when the MFA session has expired and the user has closed the message about it. */
  readonly expired = output();
  readonly sending = pageAction();
  /** Labels of the buttons. Every button calls `onContinue`. */
  readonly buttons = computed(() => {
    const { awaitsFirstReply, confirmQuillonBio, continueButton, selectedMultiChoice } = this.mfa;
    const mustChoose =
      this.method() === MfaProviderId.DUO_MULTI && selectedMultiChoice() === 'none';
    if (mustChoose && !awaitsFirstReply()) return [];
    const labels = [continueButton()];
    return confirmQuillonBio() ? [...labels, 'Confirm Biometric Challenge'] : labels;
  });

  protected readonly provider = MfaProviderId;
  protected readonly pickListItem = computed(() =>
    PICK_LIST_ITEMS.find(({ id }) => id === this.method())!,
  );
  protected readonly isDuo = computed(() => mfaKinds[this.method()]?.startsWith('duo'));
  protected readonly isCode = computed(() => {
    const methodsWithWidget = [MfaProviderId.RSA_OTP, MfaProviderId.RADIUS_OTP] as MfaProviderId[];
    return (
      ['sent code', 'app code', 'duo sms'].includes(mfaKinds[this.method()] ?? '') &&
      !methodsWithWidget.includes(this.method())
    );
  });

  /**
   * Reports that a code was sent, and how to get another one. With Duo, an empty field is an error,
   * so the message is empty until a second code was requested. A RADIUS server may ask for a
   * password instead of sending a code, so there is no message.
   */
  protected readonly codeMessage = computed(() => {
    const kind = this.isCode() ? mfaKinds[this.method()] : undefined;
    const isNew = this.mfa.isNewCode();
    const recipient = this.flow().codeRecipient ?? 'you';
    const isCall = this.method() === MfaProviderId.SYMANTEC_VOICE;
    const start = isCall ? `We called ${recipient} with` : `We sent ${recipient}`;
    const message = `${start} a ${isNew ? 'new ' : ''}code.`;
    if (kind === 'sent code') {
      return `${message} For another one, select "Continue" with an empty field.`;
    }
    return kind === 'duo sms' && isNew ? message : '';
  });

  /**
   * Whether the method is complete. If the list of remaining methods then can't be loaded,
   * "Continue" only requests that list again.
   */
  private isCompleted = false;

  constructor() {
    if (hasKeyboard()) focusField();
    inject(DestroyRef).onDestroy(() => (this.isDestroyed = true));
  }

  ngOnInit() {
    this.mfa.mfaProviderId.set(this.method());
    void this.sending.run(() => this.sendStep(this.mfa.generateMfaData(this.flow().productType)));
  }

  onContinue() {
    this.press(() =>
      this.isCompleted
        ? this.loadRemainingMethods()
        : this.sendStep(this.mfa.continueStep(this.flow().productType)),
    );
  }

  treatDuoResponse(duoId: number, typeId: number) {
    this.press(() =>
      this.sendStep(
        this.mfa.changeMfaProviderId(duoId, typeId) ?? this.mfa.buildForwardMfaAction(),
      ),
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

  private press(act: () => Promise<void>) {
    void this.sending.run(() => {
      this.repeats.reset();
      this.mfa.errorMessage.set('');
      return act();
    });
  }

  private async sendStep(step: MfaStep | undefined): Promise<void> {
    if (!step) return;
    const result = await this.sendRequest(this.flow().send(step));
    if (!result) {
      // Without an error message, the flow has already handled the failure, for example by opening
      // another page. Then don't send anything else.
      const isStaying = !!this.mfa.errorMessage();
      return this.sendStep(
        isStaying ? this.mfa.repeatQuestion(this.flow().productType) : undefined,
      );
    }
    const innerResponse = result.innerResponse;
    const code = (innerResponse ?? result).returnCode ?? NaN;
    const stepResult = this.flow().results?.[code] ?? stepResults[code];
    await (stepResult
      ? this.applyStepResult(stepResult, result)
      : this.showRefusal(innerResponse, result.message));
  }

  private async applyStepResult(meaning: StepResult, result: MfaSessionResult): Promise<void> {
    switch (meaning.next) {
      case 'continue':
        return result.innerResponse
          ? this.treatSuccessAction(result.innerResponse)
          : this.showRefusal();
      case 'load remaining methods':
        return this.loadRemainingMethods();
      case 'finish method':
        return this.finishMethod(result);
      case 'expire session':
        return this.expireSession();
      case 'repeat':
        if (this.repeats.useRepeat()) {
          const { productType } = this.flow();
          return this.sendStep(this.mfa.repeatFirstStep(meaning.text, productType, meaning.reset));
        }
        if (meaning.then) return this.applyStepResult(meaning.then, result);
        return this.mfa.errorMessage.set(meaning.text || NOT_COMPLETED_MESSAGE);
      case 'show error':
        return this.mfa.errorMessage.set(meaning.text);
    }
  }

  private async treatSuccessAction(reply: MfaReply) {
    const flow = this.flow();
    switch (this.mfa.onSuccessMFAAction(reply)) {
      case 'postAction':
        return this.sendStep(this.mfa.generateMfaData(flow.productType, false));
      case 'getDuo':
        return this.sendStep(this.mfa.buildForwardMfaAction());
      case 'getPickList':
        return this.loadRemainingMethods();
      case 'getConnectors':
        // The server refuses this request while other methods remain, so ignore a failure.
        if (flow.connectors) await firstValueFrom(flow.connectors()).catch(() => undefined);
        if (this.isDestroyed) return;
        this.mfa.confirmQuillonBio.set(false);
        return this.loadRemainingMethods();
    }
  }

  private async loadRemainingMethods() {
    this.isCompleted = true;
    this.mfa.isCodeSent.set(false);
    this.mfa.progress.set('');
    // If this request fails, the method still counts as complete. "Continue" then repeats only this
    // request.
    const remaining = await this.sendRequest(
      this.flow().remainingMethods(),
      () => AppMessages.SOMETHING_WENT_WRONG,
    );
    if (remaining?.innerResponse?.returnCode === ReturnCode.AUTH_SESSION_NOT_FOUND) {
      return this.expireSession();
    }
    if (remaining) this.finishMethod(remaining);
  }

  private finishMethod(result: MfaSessionResult) {
    const list = result.innerResponse?.authenticationPickList;
    this.isCompleted = this.repeats.canReturnToList(this.method(), list);
    if (this.isCompleted) {
      this.mfa.progress.set(progressMessage(this.method(), list));
      this.passed.emit(result);
    } else this.mfa.errorMessage.update((reason) => reason || NOT_COMPLETED_MESSAGE);
  }

  private async expireSession() {
    const message = 'MFA Session expired. Please select your MFA provider again.';
    await this.utility.ask({ type: 'error', message });
    this.repeats.reset();
    if (!this.isDestroyed) this.expired.emit();
  }

  private showRefusal(reply?: MfaReply, message?: string | null) {
    const text = reply?.resultMessage ?? message;
    this.mfa.errorMessage.set(
      text === GENERIC_SERVER_TEXT
        ? this.flow().unverifiedMessage
        : text || AppMessages.SOMETHING_WENT_WRONG,
    );
  }

  /**
   * Returns the response. If the request fails, shows a message and returns undefined. Also returns
   * undefined if the component was destroyed before the response arrived.
   */
  private async sendRequest<Reply>(
    call: Observable<Reply>,
    failure = (error: unknown) => this.flow().failureMessage(error),
  ) {
    try {
      const reply = await firstValueFrom(call, { defaultValue: undefined });
      if (this.isDestroyed || reply === undefined) return undefined;
      // A failed help-desk request returns its error message as a string instead of an object.
      if (isObject(reply)) return reply;
      this.showRefusal();
    } catch (error) {
      if (!this.isDestroyed) this.mfa.errorMessage.set(failure(error));
    }
    return undefined;
  }
}
