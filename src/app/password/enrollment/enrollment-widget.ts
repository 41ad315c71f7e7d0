import { HttpErrorResponse } from '@angular/common/http';
import {
  computed,
  DestroyRef,
  Directive,
  effect,
  inject,
  input,
  output,
  untracked,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { filter, type Observable } from 'rxjs';
import { showsOfflineDialog } from '../../core/feedback/show-error';
import { UtilityService } from '../../core/feedback/utility.service';
import { normalizeCode } from '../../core/formats/normalize-code';
import { failureText, isSessionOver } from '../../core/http/outcome';
import { pageAction } from '../../core/http/page-action';
import type { EnrollmentItem, EnrollmentLabels } from '../../core/constants/enrollment-types';
import { MfaConstants } from '../../core/constants/mfa-constants';
import { ReturnCode } from '../../core/constants/return-codes';
import { EnrollmentService, type EnrollmentReply } from './enrollment.service';

export const REQUIRED_STEP_MESSAGE =
  'You should complete this enrollment before moving forward. This step is required.';
export const GENERAL_ERROR = 'Something went wrong.';
export const NOT_STARTED = 'VIP enrollment could not be started.';

@Directive()
export abstract class EnrollmentWidget {
  protected readonly enrollment = inject(EnrollmentService);
  private readonly utility = inject(UtilityService);

  readonly enrollmentItem = input.required<EnrollmentItem>();
  /**
   * Emits the result when the user completes the step, or when it fails. A `returnCode` of 0 means
   * that the step is complete.
   */
  readonly confirmMFA = output<EnrollmentReply>();

  protected readonly labels = computed((): EnrollmentLabels => {
    const { enrollmentProvider } = this.enrollmentItem();
    return MfaConstants.EnrollmentProviderLabels[enrollmentProvider] ?? {};
  });
  protected readonly authType = computed(() => this.enrollmentItem().providerIds[0]);

  protected readonly sending = pageAction();
  /**
   * Whether this step is complete. The next step appears a moment later. If the user presses
   * "Continue" again before that, the second press must not complete the next step.
   */
  private isCompleted = false;

  constructor() {
    inject(DestroyRef).onDestroy(this.sending.cancel);
    // Discard the last press of "Continue", because it was meant for the previous step.
    // `onConfirmUpdate` would emit it again to this widget.
    this.enrollment.onConfirmUpdated(false);
    this.enrollment.onConfirmUpdate
      .pipe(
        filter((isPressed) => isPressed && !this.sending.isBusy() && !this.isCompleted),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.onContinue());
    effect(() => {
      this.enrollmentItem();
      untracked(() => {
        this.isCompleted = false;
        this.start();
      });
    });
  }

  /**
   * Called for each new `enrollmentItem`. Override this method to load data from the server, such
   * as whether the user is already enrolled.
   */
  protected start(): void {}
  protected abstract onContinue(): void;

  /**
   * Sends a request. If the session has expired, the enrollment dialog closes.
   */
  protected send<Reply extends object>(
    call: Observable<Reply>,
    next: (reply: Reply) => void,
    onFailure = (failure: unknown) =>
      this.showFailure(failure, serverMessageOf(failure) || GENERAL_ERROR),
  ) {
    void this.sending
      .run(
        () => call,
        (failure) => {
          const body = responseBodyOf(failure);
          if (body && isSessionExpired(body)) this.report(body);
          else onFailure(failure);
        },
      )
      .then((reply) => {
        if (reply && isSessionExpired(reply)) this.report(reply);
        else if (reply) next(reply);
      });
  }

  /**
   * Shows why a request of the "Continue" button failed. If the step is optional, offers to skip
   * it.
   */
  protected readonly showFailureOrSkip = (failure: unknown) =>
    this.showFailure(failure, serverMessageOf(failure) || GENERAL_ERROR, (text) =>
      this.offerToSkip(text),
    );

  /** Sends the request that completes the step. */
  protected finish(validation: Observable<EnrollmentReply>) {
    this.send(validation, (reply) => this.report(reply), this.showFailureOrSkip);
  }

  protected trimmedText(value?: string | null) {
    return (value ?? '').trim();
  }

  protected codeFromText(value?: string | null) {
    return normalizeCode(value ?? '');
  }

  protected completeStep() {
    this.report({ returnCode: 0 });
  }

  protected report(reply: EnrollmentReply) {
    this.isCompleted = reply.returnCode === 0;
    this.confirmMFA.emit(reply);
  }

  protected alert(message: string) {
    void this.utility.displayErrorAlert(message);
  }

  /** Shows why the user can't enroll now. If the step is optional, offers to skip it. */
  protected offerToSkip(message: string) {
    if (this.enrollmentItem().required) return this.alert(message);
    void this.askToSkip(`${message} This step is optional. Do you want to skip it?`);
  }

  protected async askToSkip(message: string) {
    const buttons = [{ text: 'No', role: 'cancel' }, { text: 'Yes' }] as const;
    const pressed = await this.utility.ask({ type: 'warning', message, buttons: [...buttons] });
    if (pressed === 'Yes') this.completeStep();
  }

  /**
   * Shows the message. If the user is offline or their session has ended, shows nothing, because
   * another dialog already informs them.
   */
  protected showFailure(
    failure: unknown,
    message: string,
    showText = (text: string) => this.alert(text),
  ) {
    if (!showsOfflineDialog(this.utility, failure) && !isSessionOver(failure))
      showText(failureText(failure, message));
  }

  protected congratulate(message: string) {
    void this.utility.displaySuccessAlert(message);
  }
}

/**
 * Returns the server's message about a failed request. If the response has the return code
 * `ignoredCode`, returns an empty string, because users wouldn't understand that message.
 */
export function serverMessageOf(failure: unknown, ignoredCode?: number) {
  const body = responseBodyOf(failure);
  return body?.returnCode === ignoredCode && ignoredCode !== undefined
    ? ''
    : (body?.resultMessage ?? '');
}

function responseBodyOf(failure: unknown) {
  return failure instanceof HttpErrorResponse ? (failure.error as EnrollmentReply | null) : null;
}

function isSessionExpired({ returnCode }: EnrollmentReply) {
  return returnCode === ReturnCode.AUTH_SESSION_NOT_FOUND;
}
