/*
 * Checks against a fake HTTP backend when `getExtendedUserDetails` repeats its request with the
 * older path: after status 404 or 0, but not after success or another error.
 */
import { provideHttpClient, type HttpErrorResponse } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { GssService } from './gss.service';

it.each([
  { current: 200, older: undefined, outcome: 'new' },
  { current: 404, older: 200, outcome: 'old' },
  { current: 0, older: 404, outcome: 404 },
  { current: 500, older: undefined, outcome: 500 },
])(
  "tries the older path only if the new one isn't found (status $current)",
  ({ current, older, outcome }) => {
    TestBed.configureTestingModule({
      providers: [provideHttpClient(), provideHttpClientTesting()],
    });
    const http = TestBed.inject(HttpTestingController);
    // `expectOne` fails unless exactly one request matches. Status 0 means that no response
    // arrived, so it is simulated as a network error.
    const answer = (path: string, status: number, title: string) => {
      const asked = http.expectOne(({ url }) => url.endsWith(path));
      if (status === 0) asked.error(new ProgressEvent('error'));
      else asked.flush({ title }, { status, statusText: 'Answer' });
    };

    let seen: unknown;
    TestBed.inject(GssService)
      .getExtendedUserDetails('a b', 'CORP')
      .subscribe({
        next: ({ title }) => (seen = title),
        error: ({ status }: HttpErrorResponse) => (seen = status),
      });
    answer('/api/v2/requests/user/a%20b/domain/CORP', current, 'new');
    // The second request exists only after the first has failed, so the order matters. Without
    // `older`, `verify` fails if a second request was sent.
    if (older) answer('/api/gr/user/a%20b/domain/CORP', older, 'old');
    expect(seen).toBe(outcome);
    http.verify();
  },
);
