import type { Observable } from 'rxjs';
import type { MfaReply, MfaSessionResult } from '../../core/api/mfa-session';
import type { PersonId } from '../../core/people/user.service';
import type { MenuEntry } from '../../core/constants/menu-items';
import type { MfaProviderId, ProductType } from '../../core/constants/mfa-providers';
import type { MfaStep } from './mfa-step';
import type { StepResults } from './step-results';

/**
 * Sends the requests of an identity verification. Each implementation uses a different server API,
 * but the MFA methods are the same.
 */
export interface MfaFlow {
  /** Sent with the first request of each method. */
  readonly productType?: ProductType;
  /** Return codes that this flow handles differently than `stepResults`. */
  readonly results?: StepResults;
  /** Who receives the codes, as in "We sent you a code". Default: "you". */
  readonly codeRecipient?: string;
  /** Message if the server refuses a request without giving a reason. */
  readonly unverifiedMessage: string;
  /** Starts a new MFA session. */
  open(): Observable<MfaSessionResult>;
  /** Requests the list of methods that the user still has to complete. */
  remainingMethods(): Observable<MfaSessionResult>;
  send(step: MfaStep): Observable<MfaSessionResult>;
  /** Requests the user's systems. Some servers expect this request after a biometric method. */
  connectors?(): Observable<unknown>;
  /**
   * Returns the message for a failed request. Empty if the flow has already handled the failure.
   */
  failureMessage(error: unknown): string;
  /**
   * Called when verification is complete. Continues with what the user wanted to do, such as
   * resetting a password.
   */
  done(last: MfaSessionResult): unknown;
}

/** An MFA flow that users complete before the page of a menu entry opens. */
export interface PageFlow extends MfaFlow {
  /** The user whose identity is verified, if the page header can show them. */
  readonly subject?: PersonId;
  readonly showsRisk?: boolean;
  /**
   * Loads the user whose identity is verified, for example from storage after a reload. If there is
   * no such user, returns the URL to open instead.
   */
  begin(entry: MenuEntry): string | undefined;
  /** Whether an MFA session exists. The session may have expired. */
  readonly isOpen: boolean;
  /**
   * Requests the methods from which the user can select. Starts an MFA session if there is none.
   */
  methods(): Observable<MfaSessionResult>;
  /** Returns the URL to open if the user needs no verification, or can't use any of the methods. */
  alternativeUrl?(result: MfaSessionResult): string | undefined;
  /**
   * Stores the MFA session for the following pages. `method` is the method that the user has just
   * completed, if any.
   */
  saveSession(reply: MfaReply | undefined, method?: MfaProviderId): void;
  clearSession(): void;
  /**
   * Continues with the user's task. Returns an error message if this fails, or otherwise an empty
   * string.
   */
  done(last: MfaSessionResult): Promise<string>;
  /** Message if the server starts no MFA session and gives no reason. */
  readonly noSessionMessage: string;
  /** Returns the message for users who aren't enrolled and can't enroll here. */
  notEnrolledMessage?(): string;
  /** Returns the URL for the Back button. Like `homeUrl`, this may end the session. */
  backUrl(): string;
  /**
   * Returns the URL for the "Cancel" button. Call this only when the user leaves, because some
   * flows also end their session here.
   */
  homeUrl(): string;
}
