/*
 * Guides users through multi-factor authentication in four flows: signed in, anonymous,
 * passwordless and help desk. In each, a client opens a session, then passes its token along to
 * get the pick list and take steps. The work is done in `mfa/sessions.ts`; the routes here differ
 * in how they identify the person and wrap the result, which is bare, in `reply` or in `envelope`.
 * The passwordless flow ends with an exchange of the verified session for access tokens.
 */
import type { MfaReply, MfaSessionResult } from '../../src/app/core/api/mfa-session.ts';
import { ReturnCode } from '../../src/app/core/constants/return-codes.ts';
import { findPerson } from '../data/people.ts';
import type { Person } from '../data/person.ts';
import { personOfLookup, reply, type Lookup } from '../discovery-reply.ts';
import type { Step } from '../mfa/methods.ts';
import {
  isVerified,
  openSession,
  pickList,
  openSessionWithoutMethods,
  takeStep,
  type MfaFlow,
} from '../mfa/sessions.ts';
import { openRoute, route } from '../router.ts';
import { accessTokenOf, refreshTokenOf } from '../tokens.ts';

interface DiscoveryBody {
  lookup: Lookup;
  authSessionToken: string;
  passwordlessRequest: Step;
}

interface HelpDeskBody {
  domain: string;
  userId: string;
  authSessionId: string;
  request?: Step;
  HelpDeskADVerificationField1Answer?: string;
  HelpDeskADVerificationField2Answer?: string;
}

const SIGNED_IN = '/vond/api/domains/:domain/users/:userId/khAuthSession';

export default [
  route('POST', SIGNED_IN, ({ params }) => openSession('signed in', findPerson(params.userId))),
  route('GET', `${SIGNED_IN}/:token`, ({ params }) =>
    pickList('signed in', findPerson(params.userId), params.token),
  ),
  route('POST', `${SIGNED_IN}/:token`, ({ params, body }) =>
    takeStep('signed in', findPerson(params.userId), params.token, body as Step),
  ),

  ...discoveryMfaRoutes('anonymous', '/rds/api/password-management/mfa'),
  ...discoveryMfaRoutes('passwordless', '/rds/api/passwordless'),
  openRoute('POST', '/rds/api/passwordless/validate', ({ body, headers }) => {
    const { lookup, authSessionToken } = body as DiscoveryBody;
    const person = personOfLookup(lookup);
    // Tokens are given only for a session verified in this very flow. An unknown user gets the
    // same message as an unfinished session.
    if (!person || !isVerified('passwordless', person, authSessionToken)) {
      return reply(null, 'The user is not authenticated.');
    }
    // The address is built from the host that the client called, so it works under whatever name
    // the server was reached.
    return reply({
      accessToken: {
        access_token: accessTokenOf(person),
        refresh_token: refreshTokenOf(person),
      },
      vondUrl: `http://${headers.host}/vond`,
    });
  }),

  openRoute('GET', '/vond/store/:application', ({ params }) => `Get ${params.application} here.`),

  route('POST', '/vond/api/helpdesk-auth/initiate-auth-session', ({ body }) =>
    openForHelpDesk(findPerson((body as HelpDeskBody).userId)),
  ),
  route('POST', '/vond/api/helpdesk-auth/picklist', ({ body }) => {
    const { userId, authSessionId } = body as HelpDeskBody;
    return envelope(pickList('help desk', findPerson(userId), authSessionId));
  }),
  route('POST', '/vond/api/helpdesk-auth/auth', ({ body }) => {
    // A body with `request` is a normal MFA step. One without it answers the two directory
    // questions that `openForHelpDesk` poses to users who aren't enrolled.
    const { userId, authSessionId, request, ...answers } = body as HelpDeskBody;
    const person = findPerson(userId);
    return request
      ? envelope(takeStep('help desk', person, authSessionId, request))
      : checkDirectoryFields(person, answers);
  }),
];

/**
 * Returns the MFA routes of the discovery service, for users who aren't signed in to the main
 * server.
 */
function discoveryMfaRoutes(flow: MfaFlow, address: string) {
  return [
    openRoute('POST', `${address}/init`, ({ body }) =>
      reply(openSession(flow, personOfLookup(body as Lookup))),
    ),
    openRoute('POST', `${address}/action`, ({ body }) => {
      // Here the lookup is nested beside the token, whereas for `init` it is the whole body.
      const { lookup, authSessionToken, passwordlessRequest } = body as DiscoveryBody;
      const person = personOfLookup(lookup);
      return reply(takeStep(flow, person, authSessionToken, passwordlessRequest));
    }),
    openRoute('POST', `${address}/picklist`, ({ body }) => {
      const { lookup, authSessionToken } = body as DiscoveryBody;
      return reply(pickList(flow, personOfLookup(lookup), authSessionToken));
    }),
  ];
}

/**
 * Picks the way a help desk call begins from the person's `atHelpDesk` value. Unknown people and
 * those without a special value take the default branch, where `openSession` decides.
 */
function openForHelpDesk(person: Person | undefined): MfaSessionResult {
  switch (person?.atHelpDesk) {
    case 'refused':
      return {
        ...envelope(),
        returnCode: ReturnCode.ACCESS_DENIED,
        message: 'The user is not enrolled, and may not be helped before.',
      };
    case 'needs no verification':
      return {
        ...envelope(),
        fullyAuthedWorkaroundToken: openSessionWithoutMethods('help desk', person),
      };
    default: {
      const session = openSession('help desk', person);
      // The session's own reply stays inside the envelope, and the two labels tell the client what
      // to ask instead. Their order must match `checkDirectoryFields`, which compares the first
      // answer with the department and the second with the title.
      return session.returnCode === ReturnCode.USER_NOT_ENROLLED
        ? {
            ...envelope(session),
            helpDeskADVerificationField1: 'Department',
            helpDeskADVerificationField2: 'Title',
          }
        : envelope(session);
    }
  }
}

/**
 * Verifies a caller who isn't enrolled in any method. The caller must know their department and
 * title in the directory.
 */
function checkDirectoryFields(
  person: Person | undefined,
  answers: Pick<
    HelpDeskBody,
    'HelpDeskADVerificationField1Answer' | 'HelpDeskADVerificationField2Answer'
  >,
): MfaSessionResult {
  // Case and outer spaces of the answer don't count, so " sales " matches "Sales". A value missing
  // from the directory matches nothing; otherwise a blank answer would pass for a blank
  // department.
  const isRight = (answer: string | undefined, value: string | undefined) =>
    !!value && answer?.trim().toLowerCase() === value.toLowerCase();
  return person &&
    isRight(answers.HelpDeskADVerificationField1Answer, person.department) &&
    isRight(answers.HelpDeskADVerificationField2Answer, person.title)
    ? { ...envelope(), fullyAuthedWorkaroundToken: openSessionWithoutMethods('help desk', person) }
    : { ...envelope(), returnCode: ReturnCode.ACCESS_DENIED, message: 'An answer is wrong.' };
}

/**
 * Wraps a reply in the form that help desk clients read. The outer code says success even if the
 * inner reply reports a failure, so callers that refuse must override it after spreading the
 * envelope. Without an argument, `innerResponse` is undefined and disappears from the JSON.
 */
function envelope(innerResponse?: MfaReply): MfaSessionResult {
  return {
    returnCode: ReturnCode.SUCCESS,
    message: null,
    fullyAuthedWorkaroundToken: null,
    helpDeskADVerificationField1: null,
    helpDeskADVerificationField2: null,
    innerResponse,
  };
}
