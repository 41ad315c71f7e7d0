import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { beforeEach, expect, it, vi } from 'vitest';
import { mainConnectorId, PasswordPolicy } from './password-policy';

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

it('has the empty field judged first, then each text once, half a second after the last key', () => {
  start();
  const [first] = evaluations();
  expect(first.request.body).toEqual({
    password: null,
    connectorId: 4,
    userGuid: 'guid',
    pBRuleList: [rule(false)],
  });
  // It may fail: what is typed is judged all the same.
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

it('never shows a late verdict on an older text', () => {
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
  ['a rule speaks against it', { pbRulesForEndUserDisplay: [rule(false)] }, 200, false],
  ['all rules are met', { pbRulesForEndUserDisplay: [rule(true)] }, 200, true],
  ['the rules come as null', { pbRulesForEndUserDisplay: null }, 200, true],
  ['nobody can judge it', null, 500, true],
])('asks about a password that was not judged yet: %s', async (_name, reply, status, isAllowed) => {
  start();
  evaluations()[0].flush({ pbRulesForEndUserDisplay: [rule(false)] });
  policy.onNewPasswordChange('Blue-Whale-7');
  const answer = policy.isAllowed();
  evaluations()[0].flush(reply, { status, statusText: 'Answer' });
  await expect(answer).resolves.toBe(isAllowed);
  vi.advanceTimersByTime(1000);
  expect(evaluations()).toHaveLength(0);
});

it('waits three seconds for a verdict, then leaves it to the server', async () => {
  start();
  policy.onNewPasswordChange('Blue-Whale-7');
  const answered = vi.fn();
  void policy.isAllowed().then(answered);
  await vi.advanceTimersByTimeAsync(2999);
  expect(answered).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(1);
  expect(answered).toHaveBeenCalledWith(true);
});

it('lets every password through when there is no policy', async () => {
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
  ['This password has a character that the server cannot read.', '5€', '5€'],
  ['', 'x ', 'x '],
])('says "%s" of "%s" and "%s"', (problem, password, confirmation) => {
  policy.onNewPasswordChange(password);
  policy.confirmPassword.set(confirmation);
  expect(policy.problem()).toBe(problem);
});

it('takes the rules of the system that the person signs in with, else of the first', () => {
  const systems = [
    { connectorId: 9, connectorName: 'Google Apps' },
    { connectorId: 4, connectorName: 'HARBOR' },
  ];
  expect([mainConnectorId(systems, 'harbor'), mainConnectorId(systems, 'docks')]).toEqual([4, 1]);
});
