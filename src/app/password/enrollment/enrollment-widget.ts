import { HttpErrorResponse } from '@angular/common/http';
import {
  computed,
  DestroyRef,
  Directive,
  effect,
  inject,
  input,
  output,
  signal,
  untracked,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { filter, finalize, Subscription, type Observable } from 'rxjs';
import { UtilityService } from '../../core/feedback/utility.service';
import { isSessionOver } from '../../core/http/outcome';
import type { EnrollmentItem, EnrollmentLabels } from '../../core/vocabulary/enrollment-types';
import { MfaConstants } from '../../core/vocabulary/mfa-constants';
import { EnrollmentService, type EnrollmentReply } from './enrollment.service';

export const REQUIRED =
  'You should complete this enrollment before moving forward. This step is required.';
export const WENT_WRONG = 'Something went wrong.';
export const NOT_STARTED = 'VIP enrollment could not be started.';

/** One kind of factor on screen. It starts over for each factor that it is given. */
@Directive()
export abstract class EnrollmentWidget {
  protected readonly enrollment = inject(EnrollmentService);
  private readonly utility = inject(UtilityService);

  readonly enrollmentItem = input.required<EnrollmentItem>();
  /** The factor is done with when the code is 0. Otherwise it says why not. */
  readonly confirmMFA = output<EnrollmentReply>();

  protected readonly labels = computed((): EnrollmentLabels => {
    const { enrollmentProvider } = this.enrollmentItem();
    return MfaConstants.EnrollmentProviderLabels[enrollmentProvider] ?? {};
  });
  protected readonly authType = computed(() => this.enrollmentItem().providerIds[0]);

  private readonly running = signal(0);
  /** While an answer is awaited, nothing else is sent. */
  protected readonly isAsking = computed(() => this.running() > 0);
  private requests = new Subscription();

  constructor() {
    inject(DestroyRef).onDestroy(() => this.requests.unsubscribe());
    // A press that was meant for the factor before must not count for this one.
    this.enrollment.onConfirmUpdated(false);
    this.enrollment.onConfirmUpdate
      .pipe(
        filter((isPressed) => isPressed && !this.isAsking()),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.onContinue());
    effect(() => {
      this.enrollmentItem();
      untracked(() => {
        this.requests.unsubscribe();
        this.requests = new Subscription();
        this.start();
      });
    });
  }

  protected abstract start(): void;
  protected abstract onContinue(): void;

  /** Sends something. Its answer is dropped when another factor is on screen by then. */
  protected ask<Reply>(
    call: Observable<Reply>,
    next: (reply: Reply) => void,
    error = (failure: unknown) => this.tell(failure, messageOf(failure) || WENT_WRONG),
  ) {
    this.running.update((count) => count + 1);
    this.requests.add(
      call
        .pipe(finalize(() => this.running.update((count) => count - 1)))
        .subscribe({ next, error }),
    );
  }

  /** What stands in a field, without blanks around it. */
  protected textOf(value?: string | null) {
    return (value ?? '').trim();
  }

  protected pass() {
    this.confirmMFA.emit({ returnCode: 0 });
  }

  protected alert(message: string) {
    void this.utility.displayErrorAlert(message);
  }

  /** Silent where the person has been told already: without a network, and at the session's end. */
  protected tell(failure: unknown, message: string) {
    if (this.utility.internetConnected() && !isSessionOver(failure)) this.alert(message);
  }

  protected congratulate(message: string) {
    void this.utility.displaySuccessAlert(message);
  }
}

/** What the server itself says about a call that failed. `known` is a code whose text means nothing to people. */
export function messageOf(failure: unknown, known?: number) {
  const body =
    failure instanceof HttpErrorResponse ? (failure.error as EnrollmentReply | null) : null;
  return body?.returnCode === known && known !== undefined ? '' : (body?.resultMessage ?? '');
}
