import { inject, Service } from '@angular/core';
import { Router } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { HdService, type TargetUser } from '../../core/api/users/hd.service';
import { UtilityService } from '../../core/feedback/utility.service';
import { outcomeOf } from '../../core/http/outcome';

/** What a help-desk agent came for, once the person being helped has proved who they are or needn't. */
@Service()
export class AssistedActionService {
  private readonly hd = inject(HdService);
  private readonly router = inject(Router);
  private readonly utility = inject(UtilityService);

  /** Gives what to say when it came to nothing. Empty when the agent knows all there is to know. */
  async start(subModule: string, target: TargetUser, needsNoProof = false) {
    switch (subModule) {
      case 'unlock': {
        const refusal = await this.unlock(target);
        if (!refusal) void this.praise(subModule, 'Complete.', 'Saved their bacon.', needsNoProof);
        return refusal;
      }
      case 'verify':
        void this.praise(subModule, 'Congratulations.', 'You are awesome!', needsNoProof);
        return '';
      default:
        await this.router.navigateByUrl(`/hd/${subModule}`, { replaceUrl: !needsNoProof });
        return '';
    }
  }

  private async unlock({ domain, userId, userGuid }: TargetUser) {
    const reply = await firstValueFrom(this.hd.unlockAccount(domain, userId, userGuid));
    const outcome = outcomeOf(reply);
    return outcome.kind === 'refused' ? outcome.text : '';
  }

  private async praise(subModule: string, header: string, text: string, needsNoProof: boolean) {
    const another = subModule === 'unlock' ? 'manage' : 'verify';
    const message = needsNoProof
      ? `${text} This user is not enrolled, but the Vond settings bypasses authentication.`
      : `${text} Do you want to ${another} other user?`;
    const buttons = (needsNoProof ? ['Ok'] : ['No', 'Yes']).map((text) => ({ text }));
    const pressed = await this.utility.ask({ type: 'success', header, message, buttons });
    if (!pressed) return;
    await this.router.navigateByUrl(
      pressed === 'Yes' ? `/hd/${subModule}/user-selector` : '/mainmenu',
    );
  }
}
