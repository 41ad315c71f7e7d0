import { InjectionToken } from '@angular/core';
import type { Observable } from 'rxjs';
import type { ChangePasswordReply, SystemAccount } from '../../core/api/pm/password-records';
import type { PageAction } from '../../core/http/page-action';
import { isObject, parseOutcome } from '../../core/http/outcome';
import type { MenuEntry } from '../../core/constants/menu-items';
import { ReturnCode } from '../../core/constants/return-codes';

/** The user whose password is changed, and the systems on which it's changed. */
export interface ChangeTarget {
  domain: string;
  userId: string;
  userGuid: string;
  connectors: Pick<SystemAccount, 'connectorId' | 'connectorName'>[];
}

/**
 * Module-specific behavior of the page that changes a password. Each module provides it in its
 * route.
 */
export interface PasswordChange {
  /** First segment of the module's URLs. */
  readonly prefix: string;
  readonly asksOldPassword: boolean;
  readonly showsRisk: boolean;
  /** Whether the page lists the systems on which the password is changed. */
  readonly showsSystems: boolean;
  /**
   * Returns the key under which `DraftStore` records that a password change got no response. The
   * new password may already be active.
   */
  draftKey(target: ChangeTarget): string;
  menuEntry(): MenuEntry | undefined;
  /** Restores the data that the previous pages have stored. Returns undefined if it's missing. */
  resume(): ChangeTarget | undefined;
  send(
    target: ChangeTarget,
    newPassword: string,
    oldPassword: string,
  ): Observable<ChangePasswordReply>;
  /** Returns whether a message on screen already explains why the password wasn't changed. */
  hasShownError?(): boolean;
  /** Shows that the password was changed. If the user is still on the page, opens the next page. */
  onChanged(reply: ChangePasswordReply, sending: PageAction, target: ChangeTarget): unknown;
  goToUserChoicePage(): unknown;
  backPage(): unknown;
}

export const PASSWORD_CHANGE = new InjectionToken<PasswordChange>('PasswordChange');

type ChangeOutcome =
  | { kind: 'changed' | 'expired' }
  | { kind: 'refused'; text: string; details?: string[]; isOldWrong?: boolean };

/**
 * Returns the result of a password change. The server returns its code in `resultCode` or in
 * `returnCode`.
 */
export function changeOutcomeOf(reply: unknown): ChangeOutcome {
  const fields: ChangePasswordReply = isObject(reply) ? reply : {};
  const { resultCode, returnCode, ticketId, resultMessage, message, resultMessages } = fields;
  // Pass on a response that isn't an object, because it may be the text of an error message.
  const outcome = parseOutcome(
    isObject(reply) ? { returnCode, ticketId, message: resultMessage || message } : reply,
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
  return resultCode === ReturnCode.INTERNAL_ERROR ? { kind: 'expired' } : outcome;
}
