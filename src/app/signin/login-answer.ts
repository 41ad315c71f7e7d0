import { HttpErrorResponse } from '@angular/common/http';
import type { LoginReply } from '../core/discovery/rds.service';
import { isReply } from '../core/http/outcome';
import { isOneByte, NOT_ONE_BYTE, toOneByteBase64 } from '../core/formats/one-byte-base64';
import { decodeAccessToken } from '../core/session/access-token';
import type { LoginUserForm } from './login-user-form';

/** A sign-in that was not accepted, and what to tell the person. */
export interface SignInFailure {
  message: string;
  /** Nobody knows this person: they may ask for an account. */
  isUnknown?: boolean;
  /** The server has judged name and password: the same ones won't do next time either. */
  isCheckedByServer?: boolean;
}

const TRY_AGAIN_LATER = 'Sorry! Login failed. Try again later.';

/** What can't be sent the way it was typed. Empty when all is well. */
export function unsupportedCharacterError({ username, domain, password }: LoginUserForm) {
  if (!isOneByte(domain + username)) {
    return 'This user name has a character that the server cannot read.';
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

/** Why an answer signs nobody in; nothing when it does. */
export function signInFailure(reply: LoginReply | null): SignInFailure | undefined {
  if (!isReply(reply)) return { message: 'Login failed. You are having network issues.' };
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
  const { result } = (isReply(body) ? body : {}) as LoginReply;
  return {
    message: result?.error_message || TRY_AGAIN_LATER,
    isUnknown: result?.return_code === 2,
    isCheckedByServer: result?.return_code !== undefined,
  };
}
