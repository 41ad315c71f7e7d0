import type { Observable } from 'rxjs';
import type { MfaReply, MfaSessionResult } from '../../core/api/mfa-session';
import type { PersonId } from '../../core/people/user.service';
import type { MenuEntry } from '../../core/constants/menu-items';
import type { MfaProviderId, ProductType } from '../../core/constants/mfa-providers';
import type { MfaStep } from './mfa-step';
import type { StepResults } from './step-results';

/** The way to the server that a proof of who one is takes. Its challenges are the same on all of them. */
export interface MfaFlow {
  /** Goes with the first request of each method. */
  readonly productType?: ProductType;
  /** Return codes that mean something else than in `stepResults`. */
  readonly results?: StepResults;
  /** What to say of a refusal for which the server has no words. */
  readonly unverifiedMessage: string;
  /** Begins a new session. */
  open(): Observable<MfaSessionResult>;
  /** What the session still asks for. */
  remainingMethods(): Observable<MfaSessionResult>;
  send(step: MfaStep): Observable<MfaSessionResult>;
  /** Some servers want to be asked for the person's systems after a biometric method. */
  connectors?(): Observable<unknown>;
  /** What to say of a failed call. Empty when the road has dealt with it. */
  failureMessage(error: unknown): string;
  /** Nothing is left to pass: what the person came for. */
  done(last: MfaSessionResult): unknown;
}

/** The roads that lead to the page of a menu entry. */
export interface PageFlow extends MfaFlow {
  /** Whose proof it is, as far as the page's header may tell. */
  readonly subject?: PersonId;
  /** Whether the header tells how risky that person is. */
  readonly showsRisk?: boolean;
  /** Recalls whose proof it is. Gives an address to go to instead when nobody is known. */
  begin(entry: MenuEntry): string | undefined;
  /** Whether there is a session to take steps in. It may have expired. */
  readonly isOpen: boolean;
  /** The methods to choose from. Begins a session unless one is under way. */
  methods(): Observable<MfaSessionResult>;
  /** Where people go instead whom the list of methods can't help. */
  alternativeUrl?(result: MfaSessionResult): string | undefined;
  /** Remembers the session for the pages that follow. `method` is the one that has just ended, if any. */
  saveSession(reply: MfaReply | undefined, method?: MfaProviderId): void;
  clearSession(): void;
  /** Gives what to say when it came to nothing after all. */
  done(last: MfaSessionResult): Promise<string>;
  /** What to say when no session can be opened and the server gives no reason. */
  readonly noSessionMessage: string;
  /** What to say where somebody isn't enrolled who can't see to that here. */
  notEnrolledMessage?(): string;
  /** Where the person came from, who gives up for now. */
  backUrl(): string;
  /** Where they go who want nothing more of it. */
  homeUrl(): string;
}
