import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { HdService, type TargetUser } from '../core/api/users/hd.service';
import type { AccountRecord } from '../core/api/users/user-record';
import { UtilityService } from '../core/feedback/utility.service';
import { AuthService } from '../core/session/auth.service';
import { menuEntryOf } from '../core/session/menu-entry-of';
import { StorageService } from '../core/storage/storage.service';
import { StorageKeys } from '../core/vocabulary/storage-keys';
import type { ChangeTarget, PasswordChange } from '../shared/passwords/password-change';

/** An agent sets a password for the person whom they help. */
@Injectable()
export class AssistedPasswordChange implements PasswordChange {
  private readonly auth = inject(AuthService);
  private readonly hd = inject(HdService);
  private readonly router = inject(Router);
  private readonly storage = inject(StorageService);
  private readonly utility = inject(UtilityService);

  readonly prefix = 'hd';
  readonly asksOldPassword = false;
  readonly showsRisk = true;
  readonly namesSystems = false;

  menuEntry() {
    return menuEntryOf(this.auth, this.prefix, 'change');
  }

  resume() {
    this.hd.hdSessionId = this.storage.localGet(StorageKeys.HD_MFA_SESSION_ID, false) ?? '';
    if (!this.hd.userConnectors.length) {
      this.hd.userConnectors =
        this.storage.localGet<AccountRecord[]>(StorageKeys.HD_USER_CONNECTORS) ?? [];
    }
    const user = this.storage.localGet<TargetUser>(StorageKeys.TARGET_USER);
    return user ? { ...user, connectors: this.hd.userConnectors } : undefined;
  }

  send({ domain, userId, userGuid }: ChangeTarget, newPassword: string) {
    return this.hd.changePassword(domain, userId, userGuid, newPassword);
  }

  async onChanged() {
    const pressed = await this.utility.ask({
      type: 'success',
      header: 'Mission accomplished.',
      message: 'Easy stuff! Do you want to manage other user?',
      buttons: [{ text: 'No' }, { text: 'Yes' }],
    });
    if (pressed === 'Yes') await this.goToUserChoicePage();
    if (pressed === 'No') await this.router.navigateByUrl('/mainmenu');
  }

  goToUserChoicePage() {
    return this.router.navigateByUrl('/hd/change/user-selector');
  }

  backPage() {
    return this.goToUserChoicePage();
  }
}
