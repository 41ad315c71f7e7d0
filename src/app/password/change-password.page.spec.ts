/*
 * Tests the password page from the stored session to the text that the person reads. A helper
 * fills the storage, opens an address, types the passwords and submits the form, then returns the
 * captured request and a function that answers it. The tests check the request body for both ways
 * of changing a password, or the message after a given reply. One test checks that the page sends
 * an agent away when nobody was chosen.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { provideIonicAngular } from '@ionic/angular/provide';
import { expect, it, vi } from 'vitest';
import { UtilityService } from '../core/feedback/utility.service';
import { ChangePasswordPage } from './change-password.page';

/**
 * Stands in for every route, so that navigation succeeds and the tests can read the resulting
 * address.
 */
@Component({ template: '' })
class OtherPage {}

/**
 * The claims of the signed-in person. They become the middle part of a token whose other two parts
 * are empty.
 */
const user = { UserId: 'anna.reed', UserPrimaryDomain: 'HARBOR', UserGUID: '1' };
const systems = JSON.stringify([{ connectorId: 4, connectorName: 'HARBOR' }]);

/** Opens the page and changes a password. Gives what was sent, and then what the person sees. */
async function change(address: string, stored: Record<string, string> = {}) {
  const baseUrl = 'https://main.test';
  // The values of a test come last and can replace these defaults.
  const all = {
    baseUrl,
    accessToken: `.${btoa(JSON.stringify(user))}.`,
    loggedIn: 'true',
    ...stored,
  };
  // Storage outlives a test, so leftovers are removed first. It has to be filled before the
  // services are created, as they may read it then.
  localStorage.clear();
  for (const [key, value] of Object.entries(all)) localStorage.setItem(key, value);
  TestBed.configureTestingModule({
    providers: [
      provideIonicAngular(),
      provideHttpClient(),
      provideHttpClientTesting(),
      provideRouter([{ path: '**', component: OtherPage }]),
    ],
  });
  const router = TestBed.inject(Router);
  // The page decides between help desk and own password from the address while it is being
  // constructed, so navigation comes before `createComponent`.
  await router.navigateByUrl(address);
  // Replaces the dialog, so nothing waits for a press and `answer` can read the message from the
  // last call.
  const told = vi
    .spyOn(TestBed.inject(UtilityService), 'displayGenericAlert')
    .mockResolvedValue(undefined);
  const http = TestBed.inject(HttpTestingController);
  const fixture = TestBed.createComponent(ChangePasswordPage);
  const page = fixture.nativeElement as HTMLElement;
  // The timer lets promises that are already resolved run their callbacks. The tick then updates
  // the view and runs effects.
  const settle = async () => {
    await new Promise((resolve) => setTimeout(resolve));
    TestBed.tick();
  };

  // No Ionic outlet hosts the page here, so the entry hook is called by hand.
  fixture.componentInstance.ionViewWillEnter();
  await settle();
  // Answers the requests for the policy name with 404, so that the check of the password isn't
  // left waiting. `match` accepts that there may be none.
  http
    .match(({ url }) => url.includes('/policyname'))
    .forEach((request) => request.flush('', { status: 404, statusText: 'Not Found' }));
  // The new password goes into each field except the old one, so a repeated entry matches. Its "é"
  // checks that a letter outside ASCII survives both encodings.
  for (const field of page.querySelectorAll('ion-input')) {
    const value = field.label === 'Old Password:' ? 'old' : 'née';
    field.dispatchEvent(new CustomEvent('ionInput', { detail: { value } }));
  }
  page.querySelector('form')?.dispatchEvent(new Event('submit', { cancelable: true }));
  await settle();
  // Without a request, `match` gives an empty array and `request` stays undefined. That happens
  // when no person was chosen.
  const [request] = http.match(({ url }) => /change-?password$/.test(url));
  return {
    router,
    request: request?.request,
    // Gives the first thing that is there: the message of a dialog, the error on the page, or else
    // the address to which the page moved.
    answer: async (reply: object, status = 200) => {
      request.flush(reply, { status, statusText: 'Answer' });
      await settle();
      const dialog = told.mock.lastCall?.[0];
      const errors = page.querySelector('.error')?.textContent;
      return dialog?.message ?? (errors || router.url);
    },
  };
}

// Each row has the expected text, the reply and an optional status. The code may arrive as
// `resultCode` or `returnCode`, and for -1 the difference matters: as `resultCode` it means an
// expired session, as `returnCode` it shows the server's own message.
it.each([
  ['/pm/change/connectors-result', { resultCode: 0, connectors: [] }],
  ['The old password is wrong.', { resultCode: -201 }],
  ['You are trying to reuse a password', { returnCode: -203 }],
  ["doesn't meet the password policy", { resultCode: -9, resultMessages: ['Too short'] }],
  ['The user MFA session has expired', { resultCode: -1 }],
  ['Closed today.', { returnCode: -1, message: 'Closed today.' }],
  ['Something went wrong', {}, 500],
  [
    'The user MFA session has expired',
    {
      Message:
        'Credentials provided do not have required client permissions to perform this action.',
    },
    403,
  ],
])('tells "%s" of %o', async (text, reply, status?: number) => {
  const { answer } = await change('/pm/change', { khConnectors: systems });
  expect(await answer(reply, status)).toContain(text);
});

// The proof comes from storage alone, as after a reload. The menu entry's `isMFARequired` makes
// the page send it as a parameter.
it('sends the proof after a reload too, when the menu entry asks for one', async () => {
  const menuEntry = { id: 8, moduleId: 4, subModule: 'change', isMFARequired: true };
  const { request } = await change('/pm/change', {
    khConnectors: systems,
    menuEntry: JSON.stringify(menuEntry),
    pmSessionId: 'proof',
  });
  expect(request.params.get('khAuthSessionId')).toBe('proof');
  expect(request.body).toEqual({
    currentPassword: 'old',
    newPasswords: [{ connectorId: 4, newPassword: 'née' }],
  });
});

// No `khConnectors` are stored here. The help desk's body names the person, carries the session id
// itself and has the password in Base64.
it('lets an agent set a password without the old one, even when no systems are known', async () => {
  const targetUser = JSON.stringify({ domain: 'HARBOR', userId: 'hugo.ivy', userGuid: '2' });
  const { request, answer } = await change('/hd/change', { targetUser, hdSessionId: 'proof' });
  expect(request.body).toEqual({
    domain: 'HARBOR',
    userId: 'hugo.ivy',
    userGuid: '2',
    authSessionId: 'proof',
    newPassword: btoa('née'),
  });
  // The reply has no result code: a ticket id alone counts as success.
  expect(await answer({ ticketId: 7 })).toContain('Do you want to manage other user?');
});

// Without a stored `targetUser`, entering the page leads to the selection of a person.
it('sends an agent without a person to help back to choose one', async () => {
  const { router } = await change('/hd/change');
  expect(router.url).toBe('/hd/change/user-selector');
});
