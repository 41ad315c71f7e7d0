import { HttpErrorResponse } from '@angular/common/http';
import type { LoginReply } from '../core/discovery/rds.service';
import { isObject } from '../core/http/outcome';
import { isOneByte, NOT_ONE_BYTE, toOneByteBase64 } from '../core/formats/one-byte-base64';
import { decodeAccessToken } from '../core/session/access-token';
import type { LoginUserForm } from './login-user-form';

export interface SignInFailure {
  message: string;
  /** Whether the server doesn't know the user. The registration page then opens. */
  isUnknown?: boolean;
  /**
   * Whether the server has checked the credentials. If so, another attempt with the same
   * credentials would fail too.
   */
  isCheckedByServer?: boolean;
}

const TRY_AGAIN_LATER = 'Sorry! Login failed. Try again later.';

/**
 * Returns an error message if the user name or the password contains unsupported characters, or
 * otherwise an empty string.
 */
export function unsupportedCharacterError({ username, domain, password }: LoginUserForm) {
  if (!isOneByte(domain + username)) {
    return 'This username has an unsupported character. Check it and try again.';
  }
  return isOneByte(password) ? '' : NOT_ONE_BYTE;
}

export function loginBody({ isEmail, username, password, companyName, domain }: LoginUserForm) {
  return isEmail
    ? { email: username, auth: toOneByteBase64(`${username}:${password}`) }
    : {
        companyName,
        userId: username,
        auth: toOneByteBase64(`${domain}\\${username}:${password}`),
      };
}

/** Returns why the response doesn't sign the user in. Returns undefined if it does. */
export function signInFailure(reply: LoginReply | null): SignInFailure | undefined {
  if (!isObject(reply)) return { message: 'Login failed. You are having network issues.' };
  const { return_code, error_message, access_token, refresh_token, vond_url } = reply.result ?? {};
  switch (return_code) {
    case 1:
      return decodeAccessToken(access_token) && refresh_token && vond_url
        ? undefined
        : { message: TRY_AGAIN_LATER };
    case 3:
      return { message: 'Username or Password is incorrect.', isCheckedByServer: true };
    case undefined:
      return { message: error_message || TRY_AGAIN_LATER };
    default:
      return {
        message: error_message || `Sorry! Login failed. (${return_code})`,
        isCheckedByServer: true,
      };
  }
}

export function failedCallMessage(error: unknown): SignInFailure {
  const body: unknown = error instanceof HttpErrorResponse ? error.error : undefined;
  const { result } = (isObject(body) ? body : {}) as LoginReply;
  return {
    message: result?.error_message || TRY_AGAIN_LATER,
    isUnknown: result?.return_code === 2,
    isCheckedByServer: result?.return_code !== undefined,
  };
}
