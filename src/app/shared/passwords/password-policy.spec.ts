import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { beforeEach, expect, it, vi } from 'vitest';
import { mainSystemId, PasswordPolicy } from './password-policy';

const rule = (ruleSatisfied: boolean) => ({ ruleText: 'At least 8 characters', ruleSatisfied });
const subject = { connectorId: 4, userGuid: 'guid', showsRulesAtOnce: true };

let policy: PasswordPolicy;

beforeEach(() => {
  vi.useFakeTimers();
  localStorage.setItem('baseUrl', 'https://main.test');
  TestBed.configureTestingModule({
    providers: [provideHttpClient(), provideHttpClientTesting(), PasswordPolicy],
  });
  policy = TestBed.inject(PasswordPolicy);
  return () => vi.useRealTimers();
});

const asked = (path: string) =>
  TestBed.inject(HttpTestingController).match(({ url }) => url.includes(path));
const evaluations = () => asked('/password_eval');

function start() {
  policy.setPasswordRules(subject);
  asked('/policyname')[0].flush('Harbor & Docks');
  asked('/policydetails')[0].flush({ pbRuleList: [rule(false)] });
}

it('checks the empty password, then each new text half a second after the last key', () => {
  start();
  const [first] = evaluations();
  expect(first.request.body).toEqual({
    password: null,
    connectorId: 4,
    userGuid: 'guid',
    pBRuleList: [rule(false)],
  });
  // If this check fails, the next passwords are checked anyway.
  first.flush(null, { status: 500, statusText: 'Error' });
  expect(policy.showSpinner()).toBe(false);

  for (const text of ['a', 'ab', 'abc']) {
    policy.onNewPasswordChange(text);
    vi.advanceTimersByTime(499);
  }
  expect(evaluations()).toHaveLength(0);
  vi.advanceTimersByTime(1);
  expect(
    evaluations().map(({ request }) => (request.body as { password: string }).password),
  ).toEqual(['abc']);
});

it('never shows a late result for an older text', () => {
  start();
  policy.onNewPasswordChange('short');
  vi.advanceTimersByTime(500);
  policy.onNewPasswordChange('long enough');
  vi.advanceTimersByTime(500);
  const [, older, newer] = evaluations();
  newer.flush({ pbRulesForEndUserDisplay: [rule(true)] });
  expect(older.cancelled).toBe(true);
  expect(policy.passwordRules()).toEqual([rule(true)]);
  expect(policy.showSpinner()).toBe(false);
});

it.each([
  ['a rule is violated', { pbRulesForEndUserDisplay: [rule(false)] }, 200, false],
  ['all rules are met', { pbRulesForEndUserDisplay: [rule(true)] }, 200, true],
  ['the rules are null', { pbRulesForEndUserDisplay: null }, 200, true],
  ['the check fails', null, 500, true],
])('checks a password before it is sent: %s', async (_name, reply, status, isAllowed) => {
  start();
  evaluations()[0].flush({ pbRulesForEndUserDisplay: [rule(false)] });
  policy.onNewPasswordChange('Blue-Whale-7');
  const answer = policy.isAllowed();
  evaluations()[0].flush(reply, { status, statusText: 'Answer' });
  await expect(answer).resolves.toBe(isAllowed);
  vi.advanceTimersByTime(1000);
  expect(evaluations()).toHaveLength(0);
});

it('waits three seconds for the check, then lets the server decide', async () => {
  start();
  policy.onNewPasswordChange('Blue-Whale-7');
  const answered = vi.fn();
  void policy.isAllowed().then(answered);
  await vi.advanceTimersByTimeAsync(2999);
  expect(answered).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(1);
  expect(answered).toHaveBeenCalledWith(true);
});

it('accepts every password if there is no policy', async () => {
  policy.setPasswordRules(subject);
  asked('/policyname')[0].flush(null, { status: 404, statusText: 'Not Found' });
  policy.onNewPasswordChange('x');
  expect(policy.policyEnabled()).toBe(false);
  await expect(policy.isAllowed()).resolves.toBe(true);
});

it.each([
  ['Enter the new password.', ' ', 'x'],
  ['Enter the confirm password.', 'x', ' '],
  ['The confirm password must match the new password.', 'x ', 'x'],
  ['This password has an unsupported character, such as € or an emoji.', '5€', '5€'],
  ['', 'x ', 'x '],
])(
  'shows "%s" for the password "%s" and the confirmation "%s"',
  (problem, password, confirmation) => {
    policy.onNewPasswordChange(password);
    policy.confirmPassword.set(confirmation);
    expect(policy.problem()).toBe(problem);
  },
);

it('uses the rules of the system that the user signs in to, or else of system 1', () => {
  const systems = [
    { connectorId: 9, connectorName: 'Google Apps' },
    { connectorId: 4, connectorName: 'HARBOR' },
  ];
  expect([mainSystemId(systems, 'harbor'), mainSystemId(systems, 'docks')]).toEqual([4, 1]);
});
