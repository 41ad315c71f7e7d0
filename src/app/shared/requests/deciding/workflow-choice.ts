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

/** Whether a change is made at once or asked for. Only administrators have the choice, and each time anew. */
@Service()
export class WorkflowChoice {
  private readonly auth = inject(AuthService);
  private readonly gss = inject(GssService);
  private readonly lcm = inject(LcmService);
  private readonly router = inject(Router);
  private readonly utility = inject(UtilityService);

  /** Whether the person administers the groups' workflow. Fails when neither way of asking tells. */
  async isAdmin() {
    const answer: unknown = await firstValueFrom(this.gss.checkGrAdmin()).catch(
      (error: unknown) => {
        if (isSessionOver(error)) throw error;
      },
    );
    if (typeof answer === 'boolean') return answer;

    // Older servers know it only as one of the person's rights.
    const { UserPrimaryDomain = '', UserId = '' } = this.auth.getDecodedUserData() ?? {};
    const rights = await firstValueFrom(
      this.lcm.getUserOperationByUserId(UserPrimaryDomain, UserId),
    );
    return requireReply(rights).response?.canUse?.['RULEKEEP_WORKFLOW_ADMIN'] === true;
  }

  /**
   * Gives `asAdmin`. Undefined when the person thought better of it: then nothing is sent. It may be the last question
   * before the change is sent, so `subject` says what that is.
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
   * `isAdmin`, then `ask`. Undefined also when the former failed, which the person is told, and when an administrator
   * has left meanwhile: over another page they couldn't tell what they answer for, and who is back has begun anew.
   */
  async choose(subject?: string) {
    const isStillOnPage = createPageCheck(this.router);
    const isAdmin = await this.isAdmin().catch((error: unknown) =>
      // Told in general words: that this call was refused doesn't mean that the change itself would be.
      showError(this.utility, isSessionOver(error) ? error : undefined),
    );
    if (typeof isAdmin !== 'boolean' || (isAdmin && !isStillOnPage())) return undefined;
    return this.ask(isAdmin, subject);
  }
}
