import { inject, Service } from '@angular/core';
import { RdsService, type UserLookup } from '../../../core/discovery/rds.service';
import { AnonymousSession } from '../../../core/session/anonymous-session';
import { AppMessages } from '../../../core/constants/app-messages';
import { MfaConstants } from '../../../core/constants/mfa-constants';
import type { MenuEntry } from '../../../core/constants/menu-items';
import type { MfaStep } from '../mfa-step';
import { PasswordFlow } from './password.flow';

/**
 * Verifies the identity of users who can't sign in. Their requests go through the discovery
 * service, because only signed-in users have access to their company's server.
 */
@Service()
export class LockedOutFlow extends PasswordFlow {
  private readonly rds = inject(RdsService);
  private readonly anonymousSession = inject(AnonymousSession);
  private lookup: UserLookup = {};

  override readonly noSessionMessage = MfaConstants.AUTH_NOT_EXIST;

  override begin(entry: MenuEntry) {
    const lookup = this.anonymousSession.user;
    this.lookup = lookup ?? {};
    return lookup ? super.begin(entry) : 'login';
  }

  open() {
    return this.rds.anonPmCreateAuthSession(this.lookup);
  }

  remainingMethods() {
    return this.rds.anonPmGetPickList(this.pm.authSessionToken, this.lookup, true);
  }

  send(step: MfaStep) {
    return this.rds.anonPmPostMFAInfo(this.pm.authSessionToken, this.lookup, step);
  }

  connectors() {
    return this.rds.anonGetKHConnectors(this.pm.authSessionToken, this.lookup);
  }

  /** Opens the sign-in page, because users who aren't signed in have to start again there. */
  failureMessage() {
    void this.router.navigateByUrl(`/${this.homeUrl()}`, { replaceUrl: true });
    if (this.utility.internetConnected()) {
      void this.utility.displayErrorAlert(AppMessages.SOMETHING_WENT_WRONG);
    }
    return '';
  }

  notEnrolledMessage() {
    return "You're not enrolled in Password Management. Contact your help desk to get back into your account.";
  }

  backUrl() {
    return this.homeUrl();
  }

  homeUrl() {
    this.anonymousSession.end();
    return 'login';
  }
}
