/*
 * Supplies the shared password page with what is specific to users changing their own password;
 * the "change" route provides it as PASSWORD_CHANGE. resume() builds the target from the signed-in
 * user and the selected systems, send() turns that target and the typed passwords into one
 * request, and onChanged() passes the reply on to the results. The menu entry decides whether the
 * request carries the verification session.
 */
import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import type { ChangePasswordReply } from '../core/api/pm/password-records';
import { OWN_PASSWORD, PmService } from '../core/api/pm/pm.service';
import { preload } from '../core/events/preload';
import type { PageAction } from '../core/http/page-action';
import { AuthService } from '../core/session/auth.service';
import { menuEntryOf } from '../core/session/menu-entry-of';
import { goToPreviousPage } from '../shared/forms/previous-page';
import type { ChangeTarget, PasswordChange } from '../shared/passwords/password-change';
import { PasswordVerificationService } from '../shared/passwords/password-verification.service';
import { OwnAccountsService } from './own-accounts.service';

/** Lets users change their own password on the systems that they selected. */
@Injectable()
export class OwnPasswordChange implements PasswordChange {
  private readonly accounts = inject(OwnAccountsService);
  private readonly auth = inject(AuthService);
  private readonly pm = inject(PmService);
  private readonly verification = inject(PasswordVerificationService);
  private readonly router = inject(Router);

  readonly prefix = 'pm';
  readonly asksOldPassword = true;
  readonly showsRisk = false;
  readonly showsSystems = true;
  readonly draftKey = () => OWN_PASSWORD;

  constructor() {
    // Imports the same module as the "connectors-result" route, so the code of the next page is
    // requested before the password is sent.
    preload(() => import('./connectors-result.page'));
  }

  menuEntry() {
    return menuEntryOf(this.auth, this.prefix, 'change');
  }

  /**
   * Returns undefined if nobody is signed in or no system is selected, because there is then no
   * target to send. A missing UserGUID becomes an empty string.
   */
  resume() {
    this.verification.protect(this.menuEntry()!);
    const user = this.auth.getDecodedUserData();
    const connectors = this.accounts.selectedSystems('change');
    if (!user || !connectors.length) return undefined;
    const { UserPrimaryDomain: domain, UserId: userId, UserGUID: userGuid = '' } = user;
    return { domain, userId, userGuid, connectors };
  }

  /**
   * Sets the same new password on each selected system: with systems 4 and 9, newPasswords has two
   * entries that differ only in connectorId. A missing menu entry counts as not requiring MFA.
   */
  send({ domain, userId, connectors }: ChangeTarget, newPassword: string, currentPassword: string) {
    const newPasswords = connectors.map(({ connectorId }) => ({ connectorId, newPassword }));
    const withSession = !!this.menuEntry()?.isMFARequired;
    const body = { currentPassword, newPasswords };
    return this.pm.changePassword(domain, userId, body, withSession, false);
  }

  onChanged({ connectors }: ChangePasswordReply, sending: PageAction, target: ChangeTarget) {
    // A successful reply may have null instead of a list, which is treated as empty. The systems
    // come from the target of the request, not from the current selection.
    return this.accounts.showResults('change', connectors ?? [], target.connectors, sending);
  }

  /** Opens the main menu, because users can't select another user here. */
  goToUserChoicePage() {
    return this.router.navigateByUrl('/mainmenu');
  }

  backPage() {
    goToPreviousPage(this.router, '/pm/change/connectors');
  }
}
