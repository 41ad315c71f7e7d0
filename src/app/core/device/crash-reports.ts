import { inject, Service } from '@angular/core';
import { filter, retry, take, type Subscription } from 'rxjs';
import { environment } from '../../../settings/environment';
import { CrashReporter } from './crash-reporter';
import { PhoneShell } from './phone-shell';
import { CloudDocumentStore } from '../cloud-store/cloud-document-store';
import { onLogout } from '../events/on-logout';
import { AuthService } from '../session/auth.service';

/**
 * Starts crash reporting on phones. It's enabled for the users on a list in the company's cloud
 * project, and for all users of the configured domains.
 */
@Service()
export class CrashReports {
  private readonly auth = inject(AuthService);
  private readonly documents = inject(CloudDocumentStore);
  private readonly reporter = inject(CrashReporter);
  private readonly shell = inject(PhoneShell);
  private listSubscription?: Subscription;

  constructor() {
    onLogout(() => this.listSubscription?.unsubscribe());
  }

  follow() {
    const { androidToken, iosToken } = environment.crashReporter;
    this.listSubscription?.unsubscribe();
    this.listSubscription = this.getBugseeUsers()
      .pipe(
        // Try again every minute, because a phone may have no network when the app starts.
        retry({ delay: 60_000 }),
        filter((list) => this.isReportingEnabled(list?.users)),
        take(1),
      )
      .subscribe(() => this.reporter.launch(this.shell.system === 'ios' ? iosToken : androidToken));
  }

  getBugseeUsers() {
    return this.documents.document<{ users?: string[] }>('bugseeUsers/users');
  }

  private isReportingEnabled(users: string[] = []) {
    const { UserEmail, UserPrimaryDomain } = this.auth.getDecodedUserData() ?? {};
    return (
      includesIgnoringCase(users, UserEmail) ||
      includesIgnoringCase(environment.crashReporter.domains, UserPrimaryDomain)
    );
  }
}

function includesIgnoringCase(names: string[], name = '') {
  return !!name && names.some((one) => one.toLowerCase() === name.toLowerCase());
}
