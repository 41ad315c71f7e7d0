/*
 * Drives `ChangePasswordPage` through one password change, from stored session to submitted form,
 * with the HTTP backend and the dialog replaced. The steps depend on their order: storage and
 * providers come first, then the entry hook, the policy response, the input and the submission.
 * The returned `respond` finishes the captured request and reads the result.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { Component, type Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { provideIonicAngular } from '@ionic/angular/provide';
import { vi } from 'vitest';
import { UtilityService } from '../../core/feedback/utility.service';
import { resetStorage } from '../../core/testing/device.fixture';
import { ChangePasswordPage } from './change-password.page';
import { PASSWORD_CHANGE, type PasswordChange } from './password-change';

@Component({ template: '' })
class OtherPage {}

const user = { UserId: 'anna.reed', UserPrimaryDomain: 'HARBOR', UserGUID: '1' };

/**
 * Opens the page and submits a new password. Returns the HTTP request, and a function that responds
 * to this request. The function returns what the user sees next: a message or a URL.
 */
export async function submitNewPassword(
  useClass: Type<PasswordChange>,
  stored: Record<string, string> = {},
) {
  const baseUrl = 'https://main.test';
  const all = {
    baseUrl,
    accessToken: `.${btoa(JSON.stringify(user))}.`,
    loggedIn: 'true',
    ...stored,
  };
  resetStorage(all);
  TestBed.configureTestingModule({
    providers: [
      provideIonicAngular(),
      provideHttpClient(),
      provideHttpClientTesting(),
      provideRouter([{ path: '**', component: OtherPage }]),
      { provide: PASSWORD_CHANGE, useClass },
    ],
  });
  const router = TestBed.inject(Router);
  const told = vi.spyOn(TestBed.inject(UtilityService), 'ask').mockResolvedValue(undefined);
  const http = TestBed.inject(HttpTestingController);
  const fixture = TestBed.createComponent(ChangePasswordPage);
  const page = fixture.nativeElement as HTMLElement;
  const waitForUpdates = async () => {
    // The timer fires after promise callbacks that are already queued, so the tick renders what
    // they have changed.
    await new Promise((resolve) => setTimeout(resolve));
    TestBed.tick();
  };

  // Nothing navigates to the page here, so its Ionic entry hook has to be called by hand.
  fixture.componentInstance.ionViewWillEnter();
  await waitForUpdates();
  // `match` also accepts zero requests, whereas `expectOne` would fail if the page didn't ask for
  // a policy.
  http
    .match(({ url }) => url.includes('/policyname'))
    .forEach((request) => request.flush('', { status: 404, statusText: 'Not Found' }));
  for (const field of page.querySelectorAll('ion-input')) {
    const value = field.label === 'Old Password:' ? 'old' : 'née';
    field.dispatchEvent(new CustomEvent('ionInput', { detail: { value } }));
  }
  page.querySelector('form')?.dispatchEvent(new Event('submit', { cancelable: true }));
  await waitForUpdates();
  // Undefined if the page stopped before sending. `request` is then undefined in the result too,
  // and `respond` must not be called.
  const [request] = http.match(({ url }) => /change-?password$/.test(url));
  return {
    router,
    request: request?.request,
    respond: async (reply: object | null, status = 200) => {
      request.flush(reply, { status, statusText: 'Answer' });
      await waitForUpdates();
      const dialog = told.mock.lastCall?.[0];
      const errors = page.querySelector('.error')?.textContent;
      // A dialog takes precedence over an error on the page, and the URL is returned only if there
      // is neither.
      return dialog?.message ?? (errors || router.url);
    },
  };
}
