/*
 * Checks how `offlineInterceptor` ends requests that get no usable response, and what the user and
 * the lists learn about it. Requests pass through a real `HttpClient` into the testing backend,
 * where a test answers them, fails them or leaves them open. The fake clock then moves up to the
 * one-minute limit, and subscribers of `outcomeUnknown` count how often lists would reload.
 */
import {
  HttpClient,
  provideHttpClient,
  withInterceptors,
  type HttpContext,
} from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';
import { firstValueFrom } from 'rxjs';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { RecordChanges } from '../events/record-changes';
import { AppMessages } from '../constants/app-messages';
import { offlineInterceptor } from './offline.interceptor';
import { failureText } from './outcome';
import { changeRequestContext, EXTRA_TIMEOUT } from './request-options';
import { rdsUrl } from './servers';

beforeEach(() => {
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(withInterceptors([offlineInterceptor])),
      provideHttpClientTesting(),
      provideIonicAngular({ animated: false, useSetInputAPI: true }),
    ],
  });
  // RxJS schedules `timeout` with `setInterval`, so faking these two functions is enough to move
  // its clock. Promises and `setTimeout` stay real.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
});
afterEach(() => vi.useRealTimers());

const send = (context?: HttpContext) =>
  firstValueFrom(TestBed.inject(HttpClient).post('/change', {}, { context }));
const sent = () => TestBed.inject(HttpTestingController).expectOne('/change');

it.each([
  ['a change', 0, AppMessages.NO_ANSWER],
  ['a change', 408, AppMessages.NO_ANSWER],
  ['a change', 504, AppMessages.NO_ANSWER],
  ['a change', 500, 'Left unchanged.'],
  ['a change', 403, AppMessages.YOU_DO_NOT_HAVE_PERMISSION_TO_PERFORM],
  ['a read', 504, 'Left unchanged.'],
])('%s that ends with status %i shows "%s"', async (kind, status, text) => {
  const told = send(kind === 'a read' ? undefined : changeRequestContext()).catch(
    (error: unknown) => failureText(error, 'Left unchanged.'),
  );
  // Status 0 means that the request failed on the network, which the testing backend expresses
  // with `error` instead of `flush`.
  if (status) sent().flush({}, { status, statusText: '-' });
  else sent().error(new ProgressEvent('error'));
  expect(await told).toBe(text);
});

it('a change is given up after a minute, and lists reload then and when the response arrives', async () => {
  const renew = vi.fn();
  TestBed.inject(RecordChanges).outcomeUnknown.subscribe(renew);
  const result = send(changeRequestContext()).catch((error: unknown) => failureText(error));
  const call = sent();
  vi.advanceTimersByTime(59_000);
  expect(renew).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1000);
  expect(await result).toBe(AppMessages.NO_ANSWER);
  // The timeout reports the unknown outcome once. The request itself must stay open, because its
  // late response triggers the second report below.
  expect([renew.mock.calls.length, call.cancelled]).toEqual([1, false]);

  call.flush({ responseCode: 0 });
  expect(renew).toHaveBeenCalledTimes(2);
});

it("lists don't reload if the response to a change arrives in time", async () => {
  const renew = vi.fn();
  TestBed.inject(RecordChanges).outcomeUnknown.subscribe(renew);
  // The limit is 60,000 + 5000 = 65,000 ms, so a response after 64,000 ms is in time. Moving on to
  // 128,000 ms then shows that no timer is left running.
  const result = send(changeRequestContext().set(EXTRA_TIMEOUT, 5000));
  vi.advanceTimersByTime(64_000);
  sent().flush({ responseCode: 0 });
  expect(await result).toEqual({ responseCode: 0 });
  vi.advanceTimersByTime(64_000);
  expect(renew).not.toHaveBeenCalled();
});

it.each([
  ['/api/domains/HARBOR/users/ben.cole/khAuthSession/7', true],
  ['/api/helpdesk-auth/auth', true],
  [`${rdsUrl}/password-management/anon-token`, true],
  // Reports and long lists may take longer.
  ['/api/reports', false],
])('a request to %s without a response ends after a minute: %s', (url, isEnded) => {
  const ended = vi.fn();
  // Without a change context, the interceptor sets a timeout just for the URLs that
  // `verifiesIdentity` accepts.
  TestBed.inject(HttpClient).post(url, {}).subscribe({ error: ended });
  vi.advanceTimersByTime(59_000);
  expect(ended).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1000);
  expect(ended).toHaveBeenCalledTimes(isEnded ? 1 : 0);
});
