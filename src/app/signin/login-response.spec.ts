/*
 * Covers how form data becomes a sign-in request and how replies become messages for the user. The
 * request tests follow the two forms of the body, one for email addresses and one for company
 * accounts, and the check that runs on the characters. The response tests cover a missing reply, a
 * reply with a return code, and a failed HTTP request.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { describe, expect, it } from 'vitest';
import {
  loginBody,
  signInFailure,
  failedCallMessage,
  unsupportedCharacterError,
} from './login-response';
import { LoginUserForm, validateEmail } from './login-user-form';

/**
 * `isEmail` is true by default, so a test for a company account has to override it.
 */
const form = (change: Partial<LoginUserForm>) => ({ ...new LoginUserForm(), ...change });
const decoded = (auth: string) =>
  Array.from(atob(auth), (letter) => letter.charCodeAt(0).toString(16)).join(' ');

describe('sign-in request', () => {
  it('encodes each character as one byte', () => {
    const { auth } = loginBody(form({ username: 'a@b.c', password: 'Zoë' }));
    expect(decoded(auth)).toBe('61 40 62 2e 63 3a 5a 6f eb');
  });

  it('contains the company and the domain if the user has no email address', () => {
    const company = { isEmail: false, companyName: 'Harborline', domain: 'DOCKS' };
    const body = loginBody(form({ ...company, username: 'zoe', password: 'p:w' }));
    expect(body).toEqual({
      companyName: 'Harborline',
      userId: 'zoe',
      auth: btoa('DOCKS\\zoe:p:w'),
    });
  });

  it('rejects characters that cannot be encoded as one byte', () => {
    expect(unsupportedCharacterError(form({ username: 'anna', password: 'Zoë' }))).toBe('');
    expect(unsupportedCharacterError(form({ username: 'anna', password: '€uro' }))).not.toBe('');
    // ł is U+0142, too large for one byte. The domain and username are checked before the
    // password, so their message wins.
    expect(unsupportedCharacterError(form({ username: 'łukasz', password: 'x' }))).toContain(
      'username',
    );
  });

  // The pattern needs a dot after the @, which is why `anna@harborline` counts as a company
  // username.
  it.each([
    ['anna@harborline.test', true],
    ['anna.reed', false],
    ['HARBOR\\anna', false],
    ['anna@harborline', false],
  ])('treats "%s" as an email address: %s', (name, isEmail) =>
    expect(validateEmail(name)).toBe(isEmail),
  );
});

describe('sign-in response', () => {
  const tokens = { access_token: `.${btoa('{}')}.`, refresh_token: 'r', vond_url: 'https://main' };

  // Code 1 also needs a decodable token, a refresh token and a URL. Code 3 ignores the server's
  // text, while code 7 shows it, or else the number.
  it.each([
    [{ return_code: 1, ...tokens }, undefined],
    [{ return_code: 1 }, 'Sorry! Login failed. Try again later.'],
    [{ return_code: 1, ...tokens, access_token: 'x.y.z' }, 'Sorry! Login failed. Try again later.'],
    [{ return_code: 3, error_message: 'no' }, 'Username or Password is incorrect.'],
    [{ return_code: 7 }, 'Sorry! Login failed. (7)'],
    [{ return_code: 7, error_message: 'Locked.' }, 'Locked.'],
  ])('shows the message for %o: %s', (result, message) =>
    expect(signInFailure({ result })?.message).toBe(message),
  );

  it('reports a network problem if there is no response', () => {
    expect(signInFailure(null)?.message).toBe('Login failed. You are having network issues.');
  });

  it('shows the message of a failed request, unless its body is HTML', () => {
    const failure = (error: unknown) => failedCallMessage(new HttpErrorResponse({ error }));
    const unknown = { result: { return_code: 2, error_message: 'Nobody.' } };
    expect(failure(unknown)).toEqual({
      message: 'Nobody.',
      isUnknown: true,
      isCheckedByServer: true,
    });
    // A string body has no return code, so both flags are false and the general message is used.
    expect(failure('<html>')).toEqual({
      message: 'Sorry! Login failed. Try again later.',
      isUnknown: false,
      isCheckedByServer: false,
    });
  });
});
