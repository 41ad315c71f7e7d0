import { inject, Service } from '@angular/core';
import { Router } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { HdService, type TargetUser } from '../../core/api/users/hd.service';
import type { AlertButton } from '../../core/feedback/utility.service';
import { UtilityService } from '../../core/feedback/utility.service';
import { isReply } from '../../core/http/outcome';
import { AppMessages } from '../../core/vocabulary/app-messages';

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
        if (!refusal) this.praise(subModule, 'Complete.', 'Saved their bacon.', needsNoProof);
        return refusal;
      }
      case 'verify':
        this.praise(subModule, 'Congratulations.', 'You are awesome!', needsNoProof);
        return '';
      default:
        await this.router.navigateByUrl(`/hd/${subModule}`, { replaceUrl: !needsNoProof });
        return '';
    }
  }

  private async unlock({ domain, userId, userGuid }: TargetUser) {
    const reply = await firstValueFrom(this.hd.unlockAccount(domain, userId, userGuid));
    if (!isReply(reply)) return AppMessages.SOMETHING_WENT_WRONG;
    const isAccepted = reply.returnCode === 0 || !!reply.ticketId;
    return isAccepted ? '' : reply.message || AppMessages.SOMETHING_WENT_WRONG;
  }

  private praise(subModule: string, header: string, text: string, needsNoProof: boolean) {
    const open = (address: string) => () => this.router.navigateByUrl(address);
    const another = subModule === 'unlock' ? 'manage' : 'verify';
    const message = needsNoProof
      ? `${text} This user is not enrolled, but the Vond settings bypasses authentication.`
      : `${text} Do you want to ${another} other user?`;
    const buttons: AlertButton[] = needsNoProof
      ? [{ text: 'Ok', handler: open('/mainmenu') }]
      : [
          { text: 'No', handler: open('/mainmenu') },
          { text: 'Yes', handler: open(`/hd/${subModule}/user-selector`) },
        ];
    void this.utility.displayGenericAlert({ type: 'success', header, message, buttons });
  }
}
