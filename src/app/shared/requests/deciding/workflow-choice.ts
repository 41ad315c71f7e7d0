import { inject, Service } from '@angular/core';
import { Router } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { GssService } from '../../../core/api/groups/gss.service';
import { LcmService } from '../../../core/api/users/lcm.service';
import { createPageCheck } from '../../../core/events/page-check';
import { showError } from '../../../core/feedback/show-error';
import { UtilityService } from '../../../core/feedback/utility.service';
import { isSessionOver, requireReply } from '../../../core/http/outcome';
import { AuthService } from '../../../core/session/auth.service';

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
   * Returns whether the user administers the workflow of the groups. Throws an error if no server
   * call returns this information.
   */
  async isAdmin() {
    const answer: unknown = await firstValueFrom(this.gss.checkGrAdmin()).catch(
      (error: unknown) => {
        if (isSessionOver(error)) throw error;
      },
    );
    if (typeof answer === 'boolean') return answer;

    // Older servers return this information only as a permission of the user.
    const { UserPrimaryDomain = '', UserId = '' } = this.auth.getDecodedUserData() ?? {};
    const rights = await firstValueFrom(
      this.lcm.getUserOperationByUserId(UserPrimaryDomain, UserId),
    );
    return requireReply(rights).response?.canUse?.['RULEKEEP_WORKFLOW_ADMIN'] === true;
  }

  /**
   * Asks administrators whether to use the workflow, and returns the value for `asAdmin`. Returns
   * undefined if the user cancels, so that nothing is sent. This may be the last question before
   * the change is sent, so `subject` describes the change.
   */
  async ask(isAdmin: boolean, subject = '') {
    if (!isAdmin) return false;
    const answer = await this.utility.ask({
      type: 'warning',
      header: subject,
      message: 'Would you like to use workflow?',
      buttons: [{ text: 'Cancel', role: 'cancel' }, { text: 'No' }, { text: 'Yes' }],
    });
    return answer === 'No' || answer === 'Yes' ? answer === 'No' : undefined;
  }

  /**
   * Calls `isAdmin` and then `ask`. If `isAdmin` fails, shows an error and returns undefined. Also
   * returns undefined if an administrator has left the page, even if they have returned since. On
   * another page, they couldn't tell what the question is about. After returning, they start the
   * change again.
   */
  async choose(subject?: string) {
    const isStillOnPage = createPageCheck(this.router);
    const isAdmin = await this.isAdmin().catch((error: unknown) =>
      // Show a general message, because a refusal of this call doesn't mean that the change would
      // be refused.
      showError(this.utility, isSessionOver(error) ? error : undefined),
    );
    if (typeof isAdmin !== 'boolean' || (isAdmin && !isStillOnPage())) return undefined;
    return this.ask(isAdmin, subject);
  }
}
