import { inject, Injectable } from '@angular/core';
import { map } from 'rxjs';
import type { ChangePasswordReply } from '../core/api/pm/password-records';
import { HdService } from '../core/api/users/hd.service';
import { HelpDeskLapse } from '../core/http/help-desk-session';
import { Refusal } from '../core/http/outcome';
import type { Sending } from '../core/http/sending';
import { personKey } from '../core/session/access-token';
import { AuthService } from '../core/session/auth.service';
import { menuEntryOf } from '../core/session/menu-entry-of';
import { AppMessages } from '../core/vocabulary/app-messages';
import { AssistedActionService } from '../shared/help-desk/assisted-action.service';
import { TargetAccounts } from '../shared/help-desk/target-accounts.service';
import {
  changeOutcomeOf,
  type ChangeTarget,
  type PasswordChange,
} from '../shared/passwords/password-change';
import { TargetService } from '../shared/help-desk/target.service';

const MAY_WORK = 'The password of the try before, to which no answer came, may be in force.';

/** An agent sets a password for the person whom they help. */
@Injectable()
export class AssistedPasswordChange implements PasswordChange {
  private readonly accounts = inject(TargetAccounts);
  private readonly action = inject(AssistedActionService);
  private readonly auth = inject(AuthService);
  private readonly hd = inject(HdService);
  private readonly lapse = inject(HelpDeskLapse);
  private readonly targets = inject(TargetService);

  /** Whose new password got no answer. It may be in force, and be refused for that when it is sent again. */
  private unanswered?: string | undefined;

  readonly prefix = 'hd';
  readonly asksOldPassword = false;
  readonly showsRisk = true;
  readonly namesSystems = false;

  menuEntry() {
    return menuEntryOf(this.auth, this.prefix, 'change');
  }

  resume() {
    this.targets.resumeSession();
    const user = this.targets.stored();
    const connectors = user && this.accounts.of(user);
    return user && connectors ? { ...user, connectors } : undefined;
  }

  send({ domain, userId, userGuid }: ChangeTarget, newPassword: string) {
    const person = personKey(domain, userId);
    return this.hd.changePassword(domain, userId, userGuid, newPassword).pipe(
      map((reply: unknown) => {
        const outcome = changeOutcomeOf(reply);
        if (reply === AppMessages.NO_ANSWER) this.unanswered = person;
        else if (outcome.kind !== 'refused') this.unanswered = undefined;
        else if (this.unanswered === person && !this.isTold())
          throw new Refusal([outcome.text, ...(outcome.details ?? []), MAY_WORK].join('<br>'));
        return reply as ChangePasswordReply;
      }),
    );
  }

  isTold() {
    return this.lapse.isOnScreen;
  }

  onChanged(_: unknown, { isHere }: Sending, target: ChangeTarget) {
    const question = 'Do you want to manage other user?';
    const words = { header: 'Mission accomplished.', done: 'Easy stuff! ', question };
    return this.action.offerAnother('change', words, { target, isHere });
  }

  goToUserChoicePage() {
    return this.action.chooseUser('change');
  }

  backPage() {
    return this.goToUserChoicePage();
  }
}
