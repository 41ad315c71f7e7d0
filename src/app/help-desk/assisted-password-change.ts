/*
 * Supplies a password page with what is specific to an agent acting for a caller: which user to
 * load, how to send the change and where to go afterwards. `resume` needs a stored user and that
 * user's connectors, otherwise it returns undefined. `send` takes the identity of the user to
 * change, and `onChanged` passes the target on to the offer of a next caller.
 */
import { inject, Injectable } from '@angular/core';
import { map } from 'rxjs';
import type { ChangePasswordReply } from '../core/api/pm/password-records';
import { HdService } from '../core/api/users/hd.service';
import { HelpDeskExpiry } from '../core/http/help-desk-session';
import { NoResponse } from '../core/http/outcome';
import type { PageAction } from '../core/http/page-action';
import { AuthService } from '../core/session/auth.service';
import { menuEntryOf } from '../core/session/menu-entry-of';
import { AppMessages } from '../core/constants/app-messages';
import { AssistedActionService } from '../shared/help-desk/assisted-action.service';
import { TargetAccounts } from '../shared/help-desk/target-accounts.service';
import type { ChangeTarget, PasswordChange } from '../shared/passwords/password-change';
import { helpDeskDraftKey, TargetService } from '../shared/help-desk/target.service';

/** Lets a help-desk agent set a new password for a caller. */
@Injectable()
export class AssistedPasswordChange implements PasswordChange {
  private readonly accounts = inject(TargetAccounts);
  private readonly action = inject(AssistedActionService);
  private readonly auth = inject(AuthService);
  private readonly hd = inject(HdService);
  private readonly expiry = inject(HelpDeskExpiry);
  private readonly targets = inject(TargetService);

  readonly prefix = 'hd';
  readonly asksOldPassword = false;
  readonly showsRisk = true;
  readonly showsSystems = false;
  readonly draftKey = (target: ChangeTarget) => helpDeskDraftKey('change', target);

  menuEntry() {
    return menuEntryOf(this.auth, this.prefix, 'change');
  }

  /**
   * The session is resumed before the stored user is read. An empty connector array is truthy, so
   * a user without systems is still returned, while a missing one gives undefined.
   */
  resume() {
    this.targets.resumeSession();
    const user = this.targets.stored();
    const connectors = user && this.accounts.get(user);
    return user && connectors ? { ...user, connectors } : undefined;
  }

  send({ domain, userId, userGuid }: ChangeTarget, newPassword: string) {
    return this.hd.changePassword(domain, userId, userGuid, newPassword).pipe(
      map((reply: unknown) => {
        // Here the reply is a message text instead of a result. Throwing turns it into a failure,
        // so that the cast below doesn't pass the text on as a success.
        if (reply === AppMessages.NO_ANSWER) throw new NoResponse(reply);
        return reply as ChangePasswordReply;
      }),
    );
  }

  hasShownError() {
    return this.expiry.isOnScreen;
  }

  onChanged(_: unknown, { isStillOnPage }: PageAction, target: ChangeTarget) {
    const question = 'Do you want to manage other user?';
    const success = { header: 'Mission accomplished.', done: 'Easy stuff! ', question };
    return this.action.offerNextCaller('change', success, { target, isStillOnPage });
  }

  goToUserChoicePage() {
    return this.action.chooseUser('change');
  }

  backPage() {
    return this.goToUserChoicePage();
  }
}
