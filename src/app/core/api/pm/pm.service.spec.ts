import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import type { Observable } from 'rxjs';
import { beforeEach, expect, it } from 'vitest';
import { EventService } from '../../events/event.service';
import { getPasswordStrength } from './password-strength';
import { PmService } from './pm.service';

const user = '/api/domains/HARBOR/users/zo%C3%AB';
const body = { currentPassword: 'old', newPasswords: [{ connectorId: 4, newPassword: 'née ' }] };

let pm: PmService;

beforeEach(() => {
  localStorage.setItem('baseUrl', 'https://main');
  localStorage.setItem('firebaseToken', 'push+token');
  TestBed.configureTestingModule({
    providers: [provideHttpClient(), provideHttpClientTesting()],
  });
  pm = TestBed.inject(PmService);
  pm.authSessionToken = 'a/b';
  return () => localStorage.clear();
});

function sent(call: Observable<unknown>) {
  call.subscribe();
  return TestBed.inject(HttpTestingController).expectOne(({ url }) =>
    url.startsWith('https://main'),
  ).request;
}

it.each([
  [
    'an unlock that may be filed as a ticket',
    () => pm.unlockAccount('HARBOR', 'zoë', [4, 9]),
    `${user}/khconnectors/unlock-multi?ticketed=true&fireBaseToken=push%2Btoken&khAuthSessionId=a%2Fb`,
    { connectorIds: [4, 9] },
  ],
  [
    'a reset with one byte per character of the password',
    () => pm.resetPassword('HARBOR', 'zoë', 'née ', [4], false),
    `${user}/khconnectors/resetPassword?ticketed=false&fireBaseToken=push%2Btoken&khAuthSessionId=a%2Fb`,
    { NewPassword: 'bullIA==', connectorIds: [4] },
  ],
  [
    'a change with the password as typed, without an MFA session',
    () => pm.changePassword('HARBOR', 'zoë', body, false, false),
    `${user}/changepassword?ticketed=false&fireBaseToken=push%2Btoken`,
    body,
  ],
  [
    'a change with an MFA session',
    () => pm.changePassword('HARBOR', 'zoë', body, true, false),
    `${user}/changepassword?ticketed=false&fireBaseToken=push%2Btoken&khAuthSessionId=a%2Fb`,
    body,
  ],
  [
    'the escaped name of a policy',
    () => pm.getPolicyDetails(4, 'Harbor & Docks'),
    '/api/v1/pb/show_pb_rules/policydetails?connectorId=4&policyName=Harbor%20%26%20Docks',
    null,
  ],
])('sends %s', (_name, call, url, expected) => {
  const request = sent(call());
  expect(request.urlWithParams).toBe(`https://main${url}`);
  expect(request.body).toEqual(expected);
});

it.each([
  ['', 'emptyPass'],
  ['a1!b2?', 'weakPass'],
  ['abcdefg', 'weakPass'],
  ['abcdef-', 'weakPass'],
  ['abcdef7', 'medPass'],
  ['abcdef,', 'medPass'],
  ['abcde7,', 'strongPass'],
])('rates "%s" as %s', (password, strength) => {
  expect(getPasswordStrength(password)).toBe(strength);
});

it('clears all data when the user signs out', () => {
  pm.userConnectors = [{ connectorId: 4, connectorName: 'HARBOR' }];
  TestBed.inject(EventService).loggedOut();
  expect([pm.authSessionToken, pm.userConnectors]).toEqual(['', []]);
});
