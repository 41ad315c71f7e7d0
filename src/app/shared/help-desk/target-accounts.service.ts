import { inject, Service } from '@angular/core';
import { HdService } from '../../core/api/users/hd.service';
import type { AccountRecord } from '../../core/api/users/user-record';
import type { PersonId } from '../../core/people/user.service';
import { personKey } from '../../core/session/access-token';
import { StorageService } from '../../core/storage/storage.service';
import { StorageKeys } from '../../core/constants/storage-keys';

/** Stores the caller's accounts, which determine the rules for the caller's new password. */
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

  /** Returns undefined if the accounts aren't loaded, and an empty list if the caller has none. */
  get({ domain, userId }: PersonId) {
    // After a page reload, the accounts are only in storage.
    const isTheirs = this.hd.userOfConnectors === personKey(domain, userId);
    return isTheirs && this.hd.userConnectors.length
      ? this.hd.userConnectors
      : this.storage.localGet<AccountRecord[]>(StorageKeys.HD_USER_CONNECTORS);
  }
}
