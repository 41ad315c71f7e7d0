/*
 * Verifies signed-in users against their company's server, identifying them in each request by the
 * domain and user ID of their account. `begin` has to run first, because it fills `subject`, which
 * the requests read. The session itself is kept in `pm`, which the base class shares.
 */
import { Service } from '@angular/core';
import type { PersonId } from '../../../core/people/user.service';
import type { MenuEntry } from '../../../core/constants/menu-items';
import { AppMessages } from '../../../core/constants/app-messages';
import type { MfaStep } from '../mfa-step';
import { errorBodyOf } from '../step-results';
import { PasswordFlow } from './password.flow';

@Service()
export class SignedInFlow extends PasswordFlow {
  subject: PersonId = { domain: '', userId: '' };

  override begin(entry: MenuEntry) {
    this.subject = this.auth.account;
    return this.auth.domainUserId ? super.begin(entry) : 'mainmenu';
  }

  open() {
    return this.pm.getKHAuthSession(this.subject.domain, this.subject.userId);
  }

  remainingMethods() {
    return this.pm.getPickList(this.subject.domain, this.subject.userId, true);
  }

  send(step: MfaStep) {
    return this.pm.postMFAInfo(this.subject.domain, this.subject.userId, step);
  }

  connectors() {
    return this.pm.getKHConnectors(this.subject.domain, this.subject.userId);
  }

  failureMessage(error: unknown) {
    return errorBodyOf(error).resultMessage || AppMessages.SOMETHING_WENT_WRONG;
  }

  backUrl() {
    return this.homeUrl();
  }

  homeUrl() {
    // Without a list, `methods` can't continue the old session and opens a new one.
    this.pm.authenticationPickList = null;
    return 'mainmenu';
  }
}
