import { inject, Service } from '@angular/core';
import { HdService, type TargetUser } from '../core/api/users/hd.service';
import { personKey } from '../core/session/access-token';
import { handOver } from '../core/storage/hand-over';
import { StorageService } from '../core/storage/storage.service';
import { HandOverKeys } from '../core/vocabulary/storage-keys';
import { TargetAccounts } from '../shared/help-desk/target-accounts.service';

/** The name is known only of somebody who was picked from the list for an entry without a proof. */
export type Target = Pick<TargetUser, 'domain' | 'userId' | 'userGuid'> &
  Partial<Pick<TargetUser, 'email' | 'displayName'>>;

export const targetUser = handOver<Target>(HandOverKeys.TARGET_USER, {
  backTo: ({ url }) => `/hd/${url[0].path}/user-selector`,
});

/** Keeps the person being helped, and their session, for the pages that follow. */
@Service()
export class TargetService {
  private readonly accounts = inject(TargetAccounts);
  private readonly hd = inject(HdService);
  private readonly storage = inject(StorageService);

  stored() {
    return this.storage.localGet<Target>(HandOverKeys.TARGET_USER);
  }

  /** What belonged to the person before goes with them. */
  choose(target: Target) {
    const former = this.stored();
    this.storage.localSet(HandOverKeys.TARGET_USER, target);
    if (personKey(former?.domain, former?.userId) === personKey(target.domain, target.userId))
      return;
    this.accounts.forget();
    this.setAuthSessionId(undefined);
  }

  setAuthSessionId(token: string | null | undefined) {
    this.hd.hdSessionId = token ?? '';
    if (token) this.storage.localSet(HandOverKeys.HD_MFA_SESSION_ID, token);
    else this.storage.localRemove(HandOverKeys.HD_MFA_SESSION_ID);
  }

  resumeSession() {
    this.hd.hdSessionId = this.storage.localGet(HandOverKeys.HD_MFA_SESSION_ID, false) ?? '';
  }
}
