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
import { eventually } from '../testing/eventually.fixture';
import { AppMessages } from '../vocabulary/app-messages';
import { offlineInterceptor } from './offline.interceptor';
import { failureText } from './outcome';
import { changing } from './request-options';
import { sending } from './sending';

beforeEach(() => {
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(withInterceptors([offlineInterceptor])),
      provideHttpClientTesting(),
      provideIonicAngular({ animated: false, useSetInputAPI: true }),
    ],
  });
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
});
afterEach(() => vi.useRealTimers());

const send = (context?: HttpContext) =>
  firstValueFrom(TestBed.inject(HttpClient).post('/change', {}, { context }));
const sent = () => TestBed.inject(HttpTestingController).expectOne('/change');
const message = () => document.querySelector('app-page-feedback-alert-modal');

it.each([
  ['a change', 0, AppMessages.NO_ANSWER],
  ['a change', 408, AppMessages.NO_ANSWER],
  ['a change', 504, AppMessages.NO_ANSWER],
  ['a change', 500, 'Left unchanged.'],
  ['a change', 403, AppMessages.YOU_DO_NOT_HAVE_PERMISSION_TO_PERFORM],
  ['a read', 504, 'Left unchanged.'],
])('tells of %s that ends with %i: "%s"', async (kind, status, text) => {
  const told = send(kind === 'a read' ? undefined : changing()).catch((error: unknown) =>
    failureText(error, 'Left unchanged.'),
  );
  if (status) sent().flush({}, { status, statusText: '-' });
  else sent().error(new ProgressEvent('error'));
  expect(await told).toBe(text);
});

it('lets people look and try again after a minute, and takes that back when the answer comes', async () => {
  const page = TestBed.runInInjectionContext(sending);
  const result = page.run(() => send(changing()));
  const call = sent();
  vi.advanceTimersByTime(59_000);
  expect(page.isBusy()).toBe(true);
  vi.advanceTimersByTime(1000);
  vi.useRealTimers();
  expect([page.isBusy(), call.cancelled]).toEqual([false, false]);
  await eventually(() => expect(message()?.textContent).toContain(AppMessages.NO_ANSWER));

  call.flush({ responseCode: 0 });
  expect(await result).toEqual({ responseCode: 0 });
  await eventually(() => expect(message()).toBeNull());
});
