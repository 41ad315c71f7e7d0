import { InjectionToken } from '@angular/core';
import type { Observable } from 'rxjs';
import type { ChangePasswordReply, Connector } from '../../core/api/pm/password-records';
import type { PageAction } from '../../core/http/page-action';
import { isReply, parseOutcome } from '../../core/http/outcome';
import type { MenuEntry } from '../../core/constants/menu-items';
import { ReturnCode } from '../../core/constants/return-codes';

/** Whose password is changed, and where. */
export interface ChangeTarget {
  domain: string;
  userId: string;
  userGuid: string;
  connectors: Pick<Connector, 'connectorId' | 'connectorName'>[];
}

/** What a module gives the change page, through the providers of its route. */
export interface PasswordChange {
  /** Where the module's addresses begin. */
  readonly prefix: string;
  readonly asksOldPassword: boolean;
  readonly showsRisk: boolean;
  /** Whether the password goes to the target's systems, so that the page names them. */
  readonly namesSystems: boolean;
  /** Under this name `DraftStore` notes that a new password got no answer. */
  about(target: ChangeTarget): string;
  menuEntry(): MenuEntry | undefined;
  /** Takes up what the pages before have handed over. Undefined when that isn't there. */
  resume(): ChangeTarget | undefined;
  send(
    target: ChangeTarget,
    newPassword: string,
    oldPassword: string,
  ): Observable<ChangePasswordReply>;
  /** Whether the person is being told by now why the change came to nothing. */
  isTold?(): boolean;
  /** Tells of the success, and leads on whoever is still there. */
  onChanged(reply: ChangePasswordReply, sending: PageAction, target: ChangeTarget): unknown;
  goToUserChoicePage(): unknown;
  backPage(): unknown;
}

export const PASSWORD_CHANGE = new InjectionToken<PasswordChange>('PasswordChange');

type ChangeOutcome =
  | { kind: 'changed' | 'lapsed' }
  | { kind: 'refused'; text: string; details?: string[]; isOldWrong?: boolean };

/** What the reply to a change means. Its code may stand in `resultCode` or in `returnCode`. */
export function changeOutcomeOf(reply: unknown): ChangeOutcome {
  const fields: ChangePasswordReply = isReply(reply) ? reply : {};
  const { resultCode, returnCode, ticketId, resultMessage, message, resultMessages } = fields;
  // What is no reply may be the words of a failure.
  const outcome = parseOutcome(
    isReply(reply) ? { returnCode, ticketId, message: resultMessage || message } : reply,
  );
  const is = (code: number) => resultCode === code || returnCode === code;

  if (outcome.kind !== 'refused' || is(ReturnCode.SUCCESS)) return { kind: 'changed' };
  if (is(ReturnCode.BAD_OLD_PW))
    return { kind: 'refused', text: 'The old password is wrong.', isOldWrong: true };
  if (is(ReturnCode.PASSWORD_IN_HISTORY)) {
    return {
      kind: 'refused',
      text: 'You are trying to reuse a password that you have used recently. Please try another password. Click continue and perform Forgot Password until you have successfully changed your password.',
    };
  }
  if (is(ReturnCode.UNKNOWN_FAILURE) && resultMessages?.length) {
    return {
      kind: 'refused',
      text: "Your new password doesn't meet the password policy criteria above.",
      details: resultMessages,
    };
  }
  return resultCode === ReturnCode.INTERNAL_ERROR ? { kind: 'lapsed' } : outcome;
}
