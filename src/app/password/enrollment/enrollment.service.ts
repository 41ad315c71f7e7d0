import { HttpClient, type HttpContext } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { BehaviorSubject, map, tap } from 'rxjs';
import { fillPath } from '../../core/http/fill-path';
import { requireResponse, throwIfRefused } from '../../core/http/outcome';
import { changeRequestContext } from '../../core/http/request-options';
import { AuthService } from '../../core/session/auth.service';
import { ApiPaths } from '../../core/constants/api-paths';
import { MfaProviderId } from '../../core/constants/mfa-providers';

/** Fields that every enrollment response has. `returnCode` is 0 if the request succeeded. */
export interface EnrollmentReply {
  returnCode?: number;
  resultMessage?: string;
}

export interface BeginReply extends EnrollmentReply {
  authenticationSessionToken?: string;
  authenticationPickList_Offered?: MfaProviderId[] | null;
  authenticationPickList_Required?: MfaProviderId[] | null;
}

export interface QuestionsReply extends EnrollmentReply {
  /** Texts of the questions by key. */
  questions?: Record<string, string>;
  numberQuestions?: number;
  /** Keys of the previously selected questions, by slot number starting at "1". */
  existingValues?: Record<string, string | number | null> | null;
}

export interface InitiateReply extends EnrollmentReply {
  isEnrolled?: boolean;
  existingValues?: Record<string, string> | null;
  isEditable?: boolean;
  /** Empty if the user is already enrolled with the provider. */
  thirdPartyEnrollmentLink?: string;
}

export interface SubmitReply extends EnrollmentReply {
  /**
   * QR code with the secret key, as a Base64-encoded PNG. `clearData` contains this key as text.
   */
  qrCodeData?: string;
  clearData?: string;
  outOfBandSessionToken?: string;
  thirdPartyEnrollmentToken?: string;
  isEnrolled?: boolean;
  error?: EnrollmentReply;
}

/**
 * Answers by slot number, starting at "0". `q` is the key of the question. `a` is the answer,
 * encoded as Latin-1 and then as Base64.
 */
export type Answers = Record<string, { q: number | null; a: string }>;

/** Request body of an enrollment step, without the session token. */
export interface EnrollmentStep {
  authType: MfaProviderId;
  Value?: string;
  Device?: number;
  outOfBandSessionToken?: string;
  outOfBandOTPValue?: string;
  thirdPartyEnrollmentToken?: string;
  thirdPartyOtpValue?: string;
}

/** Enrolls the user's authentication methods, one after the other in the same session. */
@Service()
export class EnrollmentService {
  private readonly auth = inject(AuthService);
  private readonly http = inject(HttpClient);

  /** Token of the enrollment session. Undefined after the session has expired. */
  authSessionToken: string | undefined = '';

  /** Whether the server has saved a step of this session. A skipped step saves nothing. */
  hasSavedStep = false;

  /**
   * Emits true when the user presses "Continue". The widget of the current step then validates the
   * input, and completes the step.
   */
  readonly onConfirmUpdate = new BehaviorSubject(false);

  onConfirmUpdated(isPressed: boolean) {
    this.onConfirmUpdate.next(isPressed);
  }

  beginEnrollmentSession() {
    this.hasSavedStep = false;
    return this.http
      .get<BeginReply>(this.url(ApiPaths.ENROLLMENT_BEGIN_SESSION))
      .pipe(map((reply) => throwIfRefused(reply)));
  }

  getEnrollmentQuestionList() {
    return this.post<QuestionsReply>(ApiPaths.ENROLLMENT_GET_QUESTION_LIST, {
      authType: MfaProviderId.QUILLON_QUESTIONS,
      locale: 'en',
    });
  }

  submitQuestionsEnrollment(answers: Answers) {
    return this.change(ApiPaths.ENROLLMENT_SUBMIT_QUESTION_ANSWERS, {
      authType: MfaProviderId.QUILLON_QUESTIONS,
      answers,
    });
  }

  initiateGenericEnrollment(authType: MfaProviderId) {
    return this.post<InitiateReply>(ApiPaths.ENROLLMENT_INITIATE_GENERIC_ENROLLMENT, { authType });
  }

  submitGenericEnrollment(step: EnrollmentStep) {
    // Usually, this request only prepares the step, for example by sending a code.
    return this.change<SubmitReply>(
      ApiPaths.ENROLLMENT_SUBMIT_GENERIC_ENROLLMENT,
      step,
      ({ isEnrolled }) => !!isEnrolled,
    );
  }

  validateGenericEnrollment(step: EnrollmentStep) {
    return this.change(ApiPaths.ENROLLMENT_VALIDATE_GENERIC_ENROLLMENT, step);
  }

  private change<Reply extends EnrollmentReply>(
    path: string,
    body: object,
    isSaved = ({ returnCode }: Reply) => returnCode === 0,
  ) {
    return this.post<Reply>(path, body, changeRequestContext()).pipe(
      tap((reply) => (this.hasSavedStep ||= isSaved(reply))),
    );
  }

  private post<Reply>(path: string, body: object, context?: HttpContext) {
    const bodyWithSession = { ...body, authenticationSessionToken: this.authSessionToken };
    return this.http
      .post<Reply>(this.url(path), bodyWithSession, { context })
      .pipe(map(requireResponse));
  }

  private url(path: string) {
    return this.auth.baseUrl + fillPath(path, this.auth.account);
  }
}
