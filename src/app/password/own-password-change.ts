import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { tap } from 'rxjs';
import type { ChangePasswordReply } from '../core/api/pm/password-records';
import { PmService } from '../core/api/pm/pm.service';
import { preload } from '../core/events/preload';
import { NoAnswer } from '../core/http/outcome';
import type { Sending } from '../core/http/sending';
import { AuthService } from '../core/session/auth.service';
import { menuEntryOf } from '../core/session/menu-entry-of';
import { AppMessages } from '../core/vocabulary/app-messages';
import { ReturnCode } from '../core/vocabulary/return-codes';
import { goToPreviousPage } from '../shared/forms/previous-page';
import type { ChangeTarget, PasswordChange } from '../shared/passwords/password-change';
import { PasswordProofService } from '../shared/passwords/password-proof.service';
import { OwnAccountsService } from './own-accounts.service';

/** People change their own password, on the systems that they have chosen. */
@Injectable()
export class OwnPasswordChange implements PasswordChange {
  private readonly accounts = inject(OwnAccountsService);
  private readonly auth = inject(AuthService);
  private readonly pm = inject(PmService);
  private readonly proof = inject(PasswordProofService);
  private readonly router = inject(Router);

  readonly prefix = 'pm';
  readonly asksOldPassword = true;
  readonly showsRisk = false;
  readonly namesSystems = true;

  constructor() {
    preload(() => import('./connectors-result.page'));
  }

  menuEntry() {
    return menuEntryOf(this.auth, this.prefix, 'change');
  }

  resume() {
    this.proof.resume();
    const user = this.auth.getDecodedUserData();
    const connectors = this.accounts.chosen();
    if (!user || !connectors.length) return undefined;
    const { UserPrimaryDomain: domain, UserId: userId, UserGUID: userGuid = '' } = user;
    return { domain, userId, userGuid, connectors };
  }

  send({ domain, userId, connectors }: ChangeTarget, newPassword: string, currentPassword: string) {
    const newPasswords = connectors.map(({ connectorId }) => ({ connectorId, newPassword }));
    const withSession = !!this.menuEntry()?.isMFARequired;
    const body = { currentPassword, newPasswords };
    return this.accounts
      .toNewPassword(this.pm.changePassword(domain, userId, body, withSession, false))
      .pipe(tap((reply) => this.refuseToGuess(reply)));
  }

  /** Where the former try may have changed the password, the old one is wrong for that reason. */
  private refuseToGuess(reply: ChangePasswordReply | null) {
    const isWrong = [reply?.resultCode, reply?.returnCode].includes(ReturnCode.BAD_OLD_PW);
    if (isWrong && this.pm.isPasswordUnsure) throw new NoAnswer(AppMessages.NO_ANSWER_TO_PASSWORD);
  }

  onChanged({ connectors }: ChangePasswordReply, sending: Sending, target: ChangeTarget) {
    return this.accounts.showResults('change', connectors ?? [], target.connectors, sending);
  }

  /** There is nobody else to choose. */
  goToUserChoicePage() {
    return this.router.navigateByUrl('/mainmenu');
  }

  backPage() {
    goToPreviousPage(this.router, '/pm/change/connectors');
  }
}
