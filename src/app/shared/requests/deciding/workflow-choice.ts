import { inject, Service } from '@angular/core';
import { Router } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { GssService } from '../../../core/api/groups/gss.service';
import { LcmService } from '../../../core/api/users/lcm.service';
import { createPageCheck } from '../../../core/events/page-check';
import { showError } from '../../../core/feedback/show-error';
import { UtilityService } from '../../../core/feedback/utility.service';
import { isSessionOver } from '../../../core/http/outcome';
import { AuthService } from '../../../core/session/auth.service';
import { MenuId } from '../../../core/constants/menu-ids';

/**
 * Determines whether a change is carried out immediately or sent as a request. Only administrators
 * can choose, and they are asked for each change.
 */
@Service()
export class WorkflowChoice {
  private readonly auth = inject(AuthService);
  private readonly gss = inject(GssService);
  private readonly lcm = inject(LcmService);
  private readonly router = inject(Router);
  private readonly utility = inject(UtilityService);

  /**
   * Returns whether the user is an administrator of the group workflow. If the server refuses to
   * return this information, returns false, so that changes are sent as requests. Throws an error if
   * there is no response.
   */
  async isAdmin() {
    const answer: unknown = await firstValueFrom(this.gss.checkGrAdmin()).catch(
      (error: unknown) => {
        if (isSessionOver(error)) throw error;
      },
    );
    if (typeof answer === 'boolean') return answer;

    // Older servers don't support the call above. They return this information as one of the user's
    // permissions.
    const { UserPrimaryDomain = '', UserId = '' } = this.auth.getDecodedUserData() ?? {};
    const rights = await firstValueFrom(
      this.lcm.getUserOperationByUserId(UserPrimaryDomain, UserId),
    );
    return rights.response?.canUse?.['RULEKEEP_WORKFLOW_ADMIN'] === true;
  }

  /**
   * Asks administrators whether to use the workflow. Returns true if the change is carried out
   * immediately, false if it is sent as a request, and undefined if the user cancels. This may be
   * the last question before the change is sent, so `subject` should describe the change.
   */
  async ask(isAdmin: boolean, subject = '') {
    if (!isAdmin) return false;
    const answer = await this.utility.ask({
      type: 'warning',
      header: subject,
      message:
        'Would you like to use workflow?\n"No" goes ahead without approval. "Yes" asks for approval first.',
      buttons: [{ text: 'Cancel', role: 'cancel' }, { text: 'No' }, { text: 'Yes' }],
    });
    return answer === 'No' || answer === 'Yes' ? answer === 'No' : undefined;
  }

  /**
   * Calls `isAdmin` and then `ask`. If `isAdmin` fails, shows an error and returns undefined.
   *
   * If an administrator leaves the page while `isAdmin` is loading, returns undefined without
   * asking, even if they come back. On another page, it would be unclear which change the question
   * is about.
   */
  async askAsAdmin(subject?: string) {
    const isStillOnPage = createPageCheck(this.router);
    const isAdmin = await this.isAdmin().catch((error: unknown) =>
      // Show a general message. The server's message is only about loading this information, but
      // users could read it as a refusal of their change.
      showError(this.utility, isSessionOver(error) ? error : undefined),
    );
    if (typeof isAdmin !== 'boolean' || (isAdmin && !isStillOnPage())) return undefined;
    return this.ask(isAdmin, subject);
  }

  /**
   * Returns the message about a successful change. If the change is only a request, adds that it must
   * be approved. The request may be waiting for the user's own approval, so users who have "Pending
   * Requests" in their menu are told to look there.
   *
   * Set `isRequest` to false if the server returns the code 0 for a change to a group. The change is
   * then done, not only requested.
   */
  outcomeText(message: string, isRequest: boolean) {
    if (!isRequest) return message;
    const hint = this.auth.hasMenuEntry(MenuId.APPROVE)
      ? ', maybe by you in "Pending Requests"'
      : '';
    return `${message}\nNothing changes until it's approved${hint}.`;
  }
}
