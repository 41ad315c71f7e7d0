/*
 * Keeps the sessions in which users prove who they are and leads them through the required
 * methods. A session belongs to one flow and one person, and each request in it is handed to the
 * method that it names. Completed methods are recorded, and the session is verified once none of
 * the required ones remains. Which methods remain is computed on demand, so it can't disagree with
 * the record. Each lookup checks flow, person and validity again, and a failed check looks the
 * same as an unknown token.
 */
import type { MfaReply } from '../../src/app/core/api/mfa-session.ts';
import { ReturnCode } from '../../src/app/core/constants/return-codes.ts';
import { factorsOf, isEnrolled } from '../data/factors.ts';
import type { Person } from '../data/person.ts';
import { state } from '../state.ts';
import { isMfaSessionValid, nextNumber } from '../tokens.ts';
import { methods, type Progress, type Step, type Verdict } from './methods.ts';

export type MfaFlow = 'signed in' | 'anonymous' | 'passwordless' | 'help desk';

interface Session {
  token: string;
  number: number;
  flow: MfaFlow;
  person: Person;
  required: number[];
  passed: number[];
  progress?: Progress;
}

const sessions = state(() => new Map<string, Session>());

const unknown = {
  returnCode: ReturnCode.AUTH_SESSION_NOT_FOUND,
  success: false,
  resultMessage: 'The session is unknown or has expired.',
};

/** Starts a session in which the user verifies their identity. */
export function openSession(flow: MfaFlow, person: Person | undefined): MfaReply {
  if (!person || !isEnrolled(person.userId)) {
    return {
      returnCode: person ? ReturnCode.USER_NOT_ENROLLED : ReturnCode.USER_NOT_FOUND,
      success: false,
      resultMessage: 'The user is not enrolled.',
    };
  }
  return reply(newSession(flow, person, factorsOf(person.userId).required));
}

/** Returns the token of a session that requires no authentication method. */
export function openSessionWithoutMethods(flow: MfaFlow, person: Person) {
  return newSession(flow, person, []).token;
}

/**
 * An empty `required` list makes a session that counts as verified from the start. The number is
 * kept because the validity check works with it, not with the token.
 */
function newSession(flow: MfaFlow, person: Person, required: number[]) {
  const number = nextNumber();
  const token = `mfa-${number}-${crypto.randomUUID()}`;
  const session: Session = { token, number, flow, person, required, passed: [] };
  sessions().set(token, session);
  return session;
}

export function pickList(flow: MfaFlow, person: Person | undefined, token: string): MfaReply {
  const session = find(flow, person, token);
  return session ? reply(session) : unknown;
}

export function takeStep(
  flow: MfaFlow,
  person: Person | undefined,
  token: string,
  step: Step,
): MfaReply {
  const session = find(flow, person, token);
  if (!session) return unknown;
  // A missing type becomes NaN, which matches none of the remaining methods.
  const method = Number(step.AuthenticationTypeInt);
  if (!remainingMethods(session).includes(method)) {
    // With 9 and 2 required and 9 passed, another request for 9 is answered as already
    // authenticated, while 13 is refused. Once nothing remains, a request for any method gets the
    // first answer.
    const isKnown = !remainingMethods(session).length || session.passed.includes(method);
    return isKnown
      ? { ...reply(session), returnCode: ReturnCode.USER_ALREADY_AUTHENTICATED }
      : refusal('This session does not ask for this method.');
  }
  const answer = methods[method];
  if (!answer) return refusal('This method is not available.');

  const { isPassed, ...verdict }: Verdict = answer(step, progressOf(session, method));
  // Must happen before the response is built, because its pick list is computed from `passed`.
  if (isPassed) {
    session.passed.push(method);
    session.progress = undefined;
  }
  // The verdict comes last so that its return code replaces the one from `reply`. After a wrong
  // answer, `success` is false, but the response still has the token and the remaining methods for
  // another try.
  return { ...reply(session), success: verdict.returnCode === ReturnCode.SUCCESS, ...verdict };
}

/** Returns whether the user has completed all methods of this session. */
export function isVerified(flow: MfaFlow, person: Person | undefined, token: string) {
  const session = find(flow, person, token);
  return !!session && !remainingMethods(session).length;
}

/** Returns whether the user has completed all methods of any session in this MFA flow. */
export function hasVerifiedSession(flow: MfaFlow, person: Person | undefined) {
  // Going through `isVerified` leaves out sessions that are no longer valid, although they are
  // still in the map.
  return [...sessions().keys()].some((token) => isVerified(flow, person, token));
}

/**
 * The person is compared by identity, so a copy with equal fields doesn't match, and neither does
 * undefined. Comparing the flow keeps a token from one flow from being used in another.
 */
function find(flow: MfaFlow, person: Person | undefined, token: string) {
  const session = sessions().get(token);
  return session?.flow === flow && session.person === person && isMfaSessionValid(session.number)
    ? session
    : undefined;
}

function remainingMethods({ required, passed }: Session) {
  return required.filter((method) => !passed.includes(method));
}

/** Returns the state of a method. A method starts again if another one was used in between. */
function progressOf(session: Session, method: number) {
  // If a text message code was sent and the user then tries an app code, going back to the text
  // message starts with an empty token, so a new code must be sent first.
  if (session.progress?.method !== method) {
    const progress: Progress = {
      person: session.person,
      method,
      token: '',
      // Refers to the very object that the session keeps, so the new token is there for the next
      // request.
      newToken: () => (progress.token = `step-${nextNumber()}`),
      answered: 0,
    };
    session.progress = progress;
  }
  return session.progress;
}

/**
 * The pick list is an object with method numbers as keys, so 9 and 2 come out in ascending order,
 * as 2 and 9. It is null once nothing remains.
 */
function reply(session: Session) {
  const methods = remainingMethods(session);
  return {
    returnCode: ReturnCode.SUCCESS as number,
    success: true,
    authenticationSessionToken: session.token,
    authenticationPickList: methods.length
      ? Object.fromEntries(methods.map((method) => [method, true]))
      : null,
  };
}

function refusal(resultMessage: string) {
  return { returnCode: ReturnCode.INVALID_AUTH_TYPE, success: false, resultMessage };
}
