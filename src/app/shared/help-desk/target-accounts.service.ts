import { inject, Service } from '@angular/core';
import { HdService } from '../../core/api/users/hd.service';
import type { AccountRecord } from '../../core/api/users/user-record';
import type { PersonId } from '../../core/people/user.service';
import { personKey } from '../../core/session/access-token';
import { StorageService } from '../../core/storage/storage.service';
import { StorageKeys } from '../../core/constants/storage-keys';

/** Where the person being helped has accounts. The rules for their new password depend on it. */
@Service()
export class TargetAccounts {
  private readonly hd = inject(HdService);
  private readonly storage = inject(StorageService);

  set({ domain, userId }: PersonId, accounts: AccountRecord[]) {
    this.storage.localSet(StorageKeys.HD_USER_CONNECTORS, accounts);
    this.hd.userConnectors = accounts;
    this.hd.userOfConnectors = personKey(domain, userId);
  }

  forget() {
    this.storage.localRemove(StorageKeys.HD_USER_CONNECTORS);
    this.hd.userConnectors = [];
    this.hd.userOfConnectors = '';
  }

  /** Undefined when they aren't known. An empty list is one. */
  get({ domain, userId }: PersonId) {
    // After a reload they are only in storage.
    const isTheirs = this.hd.userOfConnectors === personKey(domain, userId);
    return isTheirs && this.hd.userConnectors.length
      ? this.hd.userConnectors
      : this.storage.localGet<AccountRecord[]>(StorageKeys.HD_USER_CONNECTORS);
  }
}
