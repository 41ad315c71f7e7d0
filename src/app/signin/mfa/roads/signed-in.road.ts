import { HttpErrorResponse } from '@angular/common/http';
import { Service } from '@angular/core';
import { isReply } from '../../../core/http/outcome';
import type { MenuEntry } from '../../../core/vocabulary/menu-items';
import { AppMessages } from '../../../core/vocabulary/app-messages';
import type { MfaStep } from '../mfa-step';
import { PmRoad } from './pm.road';

@Service()
export class SignedInRoad extends PmRoad {
  private domain = '';
  private userId = '';

  protected get person() {
    return this.auth.domainUserId;
  }

  override begin(entry: MenuEntry) {
    const user = this.auth.getDecodedUserData();
    this.domain = user?.UserPrimaryDomain ?? '';
    this.userId = user?.UserId ?? '';
    return user ? super.begin(entry) : 'mainmenu';
  }

  open() {
    return this.pm.getKHAuthSession(this.domain, this.userId);
  }

  methodsLeft() {
    return this.pm.getPickList(this.domain, this.userId, true);
  }

  send(step: MfaStep) {
    return this.pm.postMFAInfo(this.domain, this.userId, step);
  }

  connectors() {
    return this.pm.getKHConnectors(this.domain, this.userId);
  }

  failure(error: unknown) {
    const body: unknown = error instanceof HttpErrorResponse ? error.error : undefined;
    const { resultMessage } = (isReply(body) ? body : {}) as { resultMessage?: string };
    return resultMessage || AppMessages.SOMETHING_WENT_WRONG;
  }

  back() {
    return this.home();
  }

  home() {
    this.pm.authenticationPickList = null;
    return 'mainmenu';
  }
}
