/*
 * Runs `CrashReports` against a fake list and a fake reporter, and counts the launches after each
 * list that arrives. The steps share one user and one service, so the expected counts build on
 * each other.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';
import { Subject } from 'rxjs';
import { expect, it, vi } from 'vitest';
import { environment } from '../../../settings/environment';
import { CrashReporter } from './crash-reporter';
import { CloudDocumentStore } from '../cloud-store/cloud-document-store';
import { EventService } from '../events/event.service';
import { CrashReports } from './crash-reports';

it('starts crash reporting if the user is on the list or belongs to a configured domain', () => {
  const user = { UserEmail: 'Nora@X.test', UserPrimaryDomain: 'HARBOR' };
  localStorage.setItem('baseUrl', 'https://main.test');
  // The user data is the middle of three parts separated by dots, as in a JWT.
  localStorage.setItem('accessToken', `.${btoa(JSON.stringify(user))}.`);
  const list = new Subject<{ users?: string[] } | undefined>();
  const launch = vi.fn();
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(),
      provideIonicAngular(),
      { provide: CloudDocumentStore, useValue: { document: () => list } },
      { provide: CrashReporter, useValue: { launch } },
    ],
  });
  const reports = TestBed.inject(CrashReports);

  reports.follow();
  list.next(undefined);
  list.next({ users: ['otto@x.test'] });
  expect(launch).not.toHaveBeenCalled();
  list.next({ users: ['otto@x.test', 'nora@x.test'] });
  expect(launch).toHaveBeenCalledTimes(1);

  // Logging out ends this new subscription, so a list with the user no longer launches anything.
  reports.follow();
  TestBed.inject(EventService).loggedOut();
  list.next({ users: ['nora@x.test'] });
  expect(launch).toHaveBeenCalledTimes(1);

  environment.crashReporter.domains.push('harbor');
  reports.follow();
  list.next({});
  // Removed before the check, because a failed expectation would otherwise leave the domain in the
  // shared environment.
  environment.crashReporter.domains.pop();
  expect(launch).toHaveBeenCalledTimes(2);
});
