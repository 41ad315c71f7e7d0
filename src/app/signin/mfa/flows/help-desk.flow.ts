import { inject, Service } from '@angular/core';
import { filter, of, switchMap, type Observable } from 'rxjs';
import type { MfaReply, MfaSessionResult } from '../../../core/api/mfa-session';
import { HdService, TargetUser } from '../../../core/api/users/hd.service';
import { HelpDeskExpiry } from '../../../core/http/help-desk-session';
import { isObject, parseOutcome } from '../../../core/http/outcome';
import { AppMessages } from '../../../core/constants/app-messages';
import type { MenuEntry } from '../../../core/constants/menu-items';
import { MfaConstants } from '../../../core/constants/mfa-constants';
import { ProductType } from '../../../core/constants/mfa-providers';
import { ReturnCode } from '../../../core/constants/return-codes';
import { AssistedActionService } from '../../../shared/help-desk/assisted-action.service';
import { TargetService, type Target } from '../../../shared/help-desk/target.service';
import { accountOf } from '../../../shared/people/person-name';
import { hasRemainingMethods } from '../methods';
import type { MfaStep } from '../mfa-step';
import type { PageFlow } from '../flow';
import { UNVERIFIED_MESSAGE, type StepResults } from '../step-results';

/** Verifies the identity of a caller, who is the user that a help-desk agent helps. */
@Service()
export class HelpDeskFlow implements PageFlow {
  private readonly action = inject(AssistedActionService);
  private readonly hd = inject(HdService);
  private readonly expiry = inject(HelpDeskExpiry);
  private readonly targets = inject(TargetService);
  private subModule = '';

  subject: Target = new TargetUser();
  readonly showsRisk = true;
  readonly productType = ProductType.HELP_DESK;
  readonly codeRecipient = 'the user';
  readonly unverifiedMessage = UNVERIFIED_MESSAGE;
  readonly noSessionMessage = '';

  /**
   * What to do after the return codes that normally mean that verification is complete. For the
   * menu entry "Verify User", the help-desk caller may still have other methods to complete, so
   * load the list.
   */
  get results(): StepResults | undefined {
    return this.subModule === 'verify'
      ? {
          [ReturnCode.UNKNOWN_FAILURE]: { next: 'load remaining methods' },
          [ReturnCode.USER_ALREADY_AUTHENTICATED]: { next: 'load remaining methods' },
        }
      : undefined;
  }

  begin({ subModule = '' }: MenuEntry) {
    this.subModule = subModule;
    this.targets.resumeSession();
    const target = this.targets.ofPage();
    this.subject = target ?? new TargetUser();
    return target ? undefined : this.backUrl();
  }

  get isOpen() {
    return !!this.hd.hdSessionId;
  }

  open() {
    const { domain, userId, userGuid } = this.subject;
    return this.hd.getHDAuthSession(domain, userId, userGuid);
  }

  methods() {
    if (!this.isOpen) return this.open();
    return this.list(false).pipe(
      switchMap((result) => (isObject(result) && isSessionOver(result) ? this.open() : of(result))),
    );
  }

  /**
   * Returns the URL of the next page if the help-desk caller isn't verified by an MFA method.
   * Callers without any method are verified in another way. For callers who need no verification,
   * the agent returns to the previous page.
   */
  alternativeUrl({ innerResponse: reply, fullyAuthedWorkaroundToken }: MfaSessionResult) {
    if (reply?.returnCode === ReturnCode.USER_NOT_ENROLLED) {
      return `hd/${this.subModule}/alternative-auth`;
    }
    return !reply && fullyAuthedWorkaroundToken ? this.backUrl() : undefined;
  }

  remainingMethods() {
    return this.unlessExpired(this.list(true));
  }

  private list(showLoader: boolean) {
    const { domain, userId, userGuid } = this.subject;
    return this.hd.getMfaPickList(domain, userId, userGuid, showLoader);
  }

  send(step: MfaStep) {
    const { domain, userId, userGuid } = this.subject;
    return this.unlessExpired(this.hd.postMfaStep(domain, userId, userGuid, step));
  }

  /** Ignores the response if a dialog informs the agent that the caller's session has expired. */
  private unlessExpired(call: Observable<MfaSessionResult>) {
    return call.pipe(filter(() => !this.expiry.isOnScreen));
  }

  saveSession(reply: MfaReply | undefined) {
    const token = reply?.authenticationSessionToken;
    if (token) this.targets.storeSession(this.subject, token);
  }

  clearSession() {
    this.targets.storeSession(this.subject, undefined);
  }

  failureMessage() {
    return AppMessages.SOMETHING_WENT_WRONG;
  }

  async done(last: MfaSessionResult) {
    const isVerified = this.subModule === 'verify' ? isComplete(last) : !isRefused(last);
    return isVerified ? this.action.start(this.subModule, this.subject) : this.unverifiedMessage;
  }

  notEnrolledMessage() {
    return `${accountOf(this.subject)} isn't enrolled in Password Management. Ask them to enroll first.`;
  }

  backUrl() {
    return `hd/${this.subModule}/user-selector`;
  }

  homeUrl() {
    return 'mainmenu';
  }
}

function isSessionOver({ returnCode, innerResponse: reply }: MfaSessionResult) {
  if (!reply) return returnCode === ReturnCode.UNKNOWN_FAILURE;
  const codes: unknown[] = [ReturnCode.AUTH_SESSION_NOT_FOUND, ReturnCode.UNKNOWN_FAILURE];
  return (
    codes.includes(reply.returnCode) ||
    !!reply.resultMessage?.includes(MfaConstants.SESSION_COMPLETED) ||
    (reply.returnCode === ReturnCode.SUCCESS && !reply.authenticationPickList)
  );
}

function isComplete(result: MfaSessionResult) {
  if (parseOutcome(result).kind !== 'done') return false;
  const reply = result.innerResponse;
  if (!reply) return true;
  const isAccepted =
    parseOutcome(reply).kind === 'done' ||
    reply.returnCode === ReturnCode.USER_ALREADY_AUTHENTICATED;
  return isAccepted && !hasRemainingMethods(reply.authenticationPickList);
}

/**
 * Returns whether the server refused access because the MFA session of the help-desk caller has
 * expired. The agent has already seen a dialog about this.
 */
function isRefused({ returnCode, innerResponse }: MfaSessionResult) {
  return [returnCode, innerResponse?.returnCode].includes(ReturnCode.ACCESS_REFUSED);
}
