import { inject, Service } from '@angular/core';
import { HdService } from '../../core/api/users/hd.service';
import type { AccountRecord } from '../../core/api/users/user-record';
import type { PersonId } from '../../core/people/user.service';
import { personKey } from '../../core/session/access-token';
import { StorageService } from '../../core/storage/storage.service';
import { StorageKeys } from '../../core/constants/storage-keys';

/**
 * Stores the accounts of the caller, the user that the help-desk agent helps. The accounts
 * determine the rules for the caller's new password.
 */
@Service()
export class TargetAccounts {
  private readonly hd = inject(HdService);
  private readonly storage = inject(StorageService);

  set({ domain, userId }: PersonId, accounts: AccountRecord[]) {
    this.storage.localSet(StorageKeys.HD_USER_CONNECTORS, accounts);
    this.hd.userConnectors = accounts;
    this.hd.accountOwner = personKey(domain, userId);
  }

  forget() {
    this.storage.localRemove(StorageKeys.HD_USER_CONNECTORS);
    this.hd.userConnectors = [];
    this.hd.accountOwner = '';
  }

  /**
   * Returns undefined if the accounts haven't been loaded. An empty list means that the user that
   * the agent helps has no accounts, or that loading them failed.
   */
  get({ domain, userId }: PersonId) {
    const isTheirs = this.hd.accountOwner === personKey(domain, userId);
    // After a browser reload, `hd` is empty, and the accounts are only in storage.
    return isTheirs && this.hd.userConnectors.length
      ? this.hd.userConnectors
      : this.storage.localGet<AccountRecord[]>(StorageKeys.HD_USER_CONNECTORS);
  }
}
