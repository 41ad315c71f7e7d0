/*
 * Checks both directions of a sign-in: the request body built from the form data, and the failure
 * derived from the server's reply. The request tests override single fields of a default form and
 * compare the resulting credentials byte by byte or as Base64. The reply tests pass plain objects
 * to the functions, so no HTTP call is made.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { describe, expect, it } from 'vitest';
import {
  loginBody,
  signInFailure,
  failedCallMessage,
  unsupportedCharacterError,
} from './login-answer';
import { LoginUserForm, validateEmail } from './login-user-form';

const form = (change: Partial<LoginUserForm>) => ({ ...new LoginUserForm(), ...change });
/**
 * `atob` returns one character per byte, so each hex number stands for one byte.
 */
const decoded = (auth: string) =>
  Array.from(atob(auth), (letter) => letter.charCodeAt(0).toString(16)).join(' ');

describe('what is sent to sign in', () => {
  it('has one byte for each letter', () => {
    const { auth } = loginBody(form({ username: 'a@b.c', password: 'Zoë' }));
    // The ë has to arrive as the single byte eb; UTF-8 would give c3 ab. The 3a is the colon
    // between name and password.
    expect(decoded(auth)).toBe('61 40 62 2e 63 3a 5a 6f eb');
  });

  it('names the domain beside the user of a company', () => {
    const company = { isEmail: false, companyName: 'Harborline', domain: 'DOCKS' };
    const body = loginBody(form({ ...company, username: 'zoe', password: 'p:w' }));
    // The colon inside the password is not escaped, so here the first colon is the separator.
    expect(body).toEqual({
      companyName: 'Harborline',
      userId: 'zoe',
      auth: btoa('DOCKS\\zoe:p:w'),
    });
  });

  it('is refused before it is sent when a letter has no byte', () => {
    expect(unsupportedCharacterError(form({ username: 'anna', password: 'Zoë' }))).toBe('');
    // € is U+20AC, which is above FF, whereas ë is U+00EB and still fits into one byte.
    expect(unsupportedCharacterError(form({ username: 'anna', password: '€uro' }))).not.toBe('');
    expect(unsupportedCharacterError(form({ username: 'łukasz', password: 'x' }))).toContain(
      'user name',
    );
  });

  it.each([
    ['anna@harborline.test', true],
    ['anna.reed', false],
    ['HARBOR\\anna', false],
    ['anna@harborline', false],
  ])('goes by the form of "%s"', (name, isEmail) => expect(validateEmail(name)).toBe(isEmail));
});

describe('what an answer to a sign-in means', () => {
  // The middle part is the Base64 form of an empty JSON object, which is enough for the token to
  // be decoded.
  const tokens = { access_token: `.${btoa('{}')}.`, refresh_token: 'r', vond_url: 'https://main' };

  it.each([
    [{ return_code: 1, ...tokens }, undefined],
    [{ return_code: 1 }, 'Sorry! Login failed. Try again later.'],
    [{ return_code: 1, ...tokens, access_token: 'x.y.z' }, 'Sorry! Login failed. Try again later.'],
    [{ return_code: 3, error_message: 'no' }, 'Username or Password is incorrect.'],
    [{ return_code: 7 }, 'Sorry! Login failed. (7)'],
    [{ return_code: 7, error_message: 'Locked.' }, 'Locked.'],
  ])('%o', (result, message) => expect(signInFailure({ result })?.message).toBe(message));

  it('is told when there is none', () => {
    expect(signInFailure(null)?.message).toBe('Login failed. You are having network issues.');
  });

  it('is read from a failure too, which may be a page of text', () => {
    const failure = (error: unknown) => failedCallMessage(new HttpErrorResponse({ error }));
    const unknown = { result: { return_code: 2, error_message: 'Nobody.' } };
    expect(failure(unknown)).toEqual({ message: 'Nobody.', isUnknown: true, isJudged: true });
    expect(failure('<html>')).toEqual({
      message: 'Sorry! Login failed. Try again later.',
      isUnknown: false,
      isJudged: false,
    });
  });
});
