import { HttpClient, type HttpContext } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { fillPath } from '../../core/http/fill-path';
import { asChange } from '../../core/http/request-options';
import { AuthService } from '../../core/session/auth.service';
import { ApiPaths } from '../../core/constants/api-paths';
import { MfaProviderId } from '../../core/constants/mfa-providers';

/** What every answer has: 0 when it went well. */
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
  /** Texts by their keys. */
  questions?: Record<string, string>;
  numberQuestions?: number;
  /** Keys of the questions chosen before, by slot from "1". */
  existingValues?: Record<string, string | number | null> | null;
}

export interface InitiateReply extends EnrollmentReply {
  isEnrolled?: boolean;
  existingValues?: Record<string, string> | null;
  isEditable?: boolean;
  /** Empty when the person is enrolled with the provider already. */
  thirdPartyEnrollmentLink?: string;
}

export interface SubmitReply extends EnrollmentReply {
  /** A PNG in Base64, and the same key as text. */
  qrCodeData?: string;
  clearData?: string;
  outOfBandSessionToken?: string;
  thirdPartyEnrollmentToken?: string;
  isEnrolled?: boolean;
  error?: EnrollmentReply;
}

/** Answers by their slot, from "0". `a` is in one-byte Base64. */
export type Answers = Record<string, { q: number | null; a: string }>;

/** What a step sends besides the session. */
export interface EnrollmentStep {
  authType: MfaProviderId;
  Value?: string;
  Device?: number;
  outOfBandSessionToken?: string;
  outOfBandOTPValue?: string;
  thirdPartyEnrollmentToken?: string;
  thirdPartyOtpValue?: string;
}

/** Enrolls the ways in which a person can prove who they are, one after the other in one session. */
@Service()
export class EnrollmentService {
  private readonly auth = inject(AuthService);
  private readonly http = inject(HttpClient);

  /** Undefined if the session has expired. */
  authSessionToken: string | undefined = '';

  /** True when somebody pressed "Continue". The factor on screen decides what that means. */
  readonly onConfirmUpdate = new BehaviorSubject(false);

  onConfirmUpdated(isPressed: boolean) {
    this.onConfirmUpdate.next(isPressed);
  }

  beginEnrollmentSession() {
    return this.http.get<BeginReply>(this.url(ApiPaths.ENROLLMENT_BEGIN_SESSION));
  }

  getEnrollmentQuestionList() {
    return this.post<QuestionsReply>(ApiPaths.ENROLLMENT_GET_QUESTION_LIST, {
      authType: MfaProviderId.QUILLON_QUESTIONS,
      locale: 'en',
    });
  }

  submitQuestionsEnrollment(answers: Answers) {
    const body = { authType: MfaProviderId.QUILLON_QUESTIONS, answers };
    const path = ApiPaths.ENROLLMENT_SUBMIT_QUESTION_ANSWERS;
    return this.post<EnrollmentReply>(path, body, asChange());
  }

  initiateGenericEnrollment(authType: MfaProviderId) {
    return this.post<InitiateReply>(ApiPaths.ENROLLMENT_INITIATE_GENERIC_ENROLLMENT, { authType });
  }

  submitGenericEnrollment(step: EnrollmentStep) {
    return this.post<SubmitReply>(ApiPaths.ENROLLMENT_SUBMIT_GENERIC_ENROLLMENT, step, asChange());
  }

  validateGenericEnrollment(step: EnrollmentStep) {
    return this.post<EnrollmentReply>(
      ApiPaths.ENROLLMENT_VALIDATE_GENERIC_ENROLLMENT,
      step,
      asChange(),
    );
  }

  private post<Reply>(path: string, body: object, context?: HttpContext) {
    const bodyWithSession = { ...body, authenticationSessionToken: this.authSessionToken };
    return this.http.post<Reply>(this.url(path), bodyWithSession, { context });
  }

  private url(path: string) {
    return this.auth.baseUrl + fillPath(path, this.auth.account);
  }
}
