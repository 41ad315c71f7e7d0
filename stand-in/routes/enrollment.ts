/*
 * Plays the enrollment of sign-in methods. `begin` opens a session and returns its token, which
 * each later step must send back. For most methods, `submit` remembers a value in the session or
 * returns a code to scan, and `validate` then checks the proof and writes the method to the
 * person's `stored` map. Security questions have their own pair of steps, and method 9 is enrolled
 * by opening the device portal page.
 */
import type { MfaProviderId } from '../../src/app/core/constants/mfa-providers.ts';
import { ReturnCode } from '../../src/app/core/constants/return-codes.ts';
import type {
  BeginReply,
  EnrollmentReply,
  InitiateReply,
  QuestionsReply,
  SubmitReply,
} from '../../src/app/password/enrollment/enrollment.service.ts';
import { clearData, qrCodeData } from '../data/authenticator-key.ts';
import { factorsOf, questions, type Factors } from '../data/factors.ts';
import { findPerson } from '../data/people.ts';
import { outbox } from '../outbox.ts';
import { openRoute, route, type Call } from '../router.ts';
import { state } from '../state.ts';
import { nextNumber } from '../tokens.ts';

const ENROLLMENT = '/vond/api/authentication/enrol/:domain/users/:userId/KEYHOLD';
/**
 * The number of security questions that a person must answer, each with a different question.
 */
const SLOTS = 3;

interface Step {
  authenticationSessionToken: string;
  authType: number;
  Value?: string;
  outOfBandSessionToken?: string;
  outOfBandOTPValue?: string;
  thirdPartyEnrollmentToken?: string;
  thirdPartyOtpValue?: string;
  answers: Record<string, { q: number | null; a: string }>;
}

/**
 * An enrollment session. `sent` is the last value that the user must confirm with a code, such as a
 * phone number.
 */
interface Session {
  userId: string;
  sent?: { token: string; value: string };
}

/**
 * Keyed by the token that `begin` hands out. `step` looks sessions up here before it runs a
 * handler.
 */
const sessions = state(() => new Map<string, Session>());

const done = { returnCode: ReturnCode.SUCCESS };
const refused = (returnCode: number, resultMessage: string) => ({ returnCode, resultMessage });
const wrongCode = refused(ReturnCode.VOND_OTP_PIN_INCORRECT, 'This code is wrong.');

export default [
  route('GET', `${ENROLLMENT}/begin`, ({ params: { userId } }) => {
    if (!findPerson(userId)) return refused(ReturnCode.USER_NOT_FOUND, 'No such user.');
    const authenticationSessionToken = `enrollment-${nextNumber()}`;
    sessions().set(authenticationSessionToken, { userId });
    const { offered, required } = factorsOf(userId);
    return {
      ...done,
      authenticationSessionToken,
      authenticationPickList_Offered: offered as MfaProviderId[],
      authenticationPickList_Required: required as MfaProviderId[],
    } satisfies BeginReply;
  }),

  step('questionsconfig', (_, { answers }): QuestionsReply => ({
    ...done,
    questions,
    numberQuestions: SLOTS,
    existingValues: answers.length
      ? Object.fromEntries(answers.map(({ question }, index) => [index + 1, question]))
      : null,
  })),
  step('validatequestions', ({ answers: typed }, factors) => {
    // Works on a copy, so that a refusal further down leaves the stored answers untouched. Slots
    // that aren't sent keep their earlier answer.
    const answers = [...factors.answers];
    for (const [position, { q, a }] of Object.entries(typed)) {
      const answer = Buffer.from(a, 'base64').toString('latin1');
      // A question number of 0 is refused like null, because `!q` is true for both.
      if (!q || !questions[q]) return badAnswers('Please choose a question for each answer.');
      answers[Number(position)] = { question: q, answer };
    }
    // `Array.from` visits holes too, whereas `map` would keep them as holes. If only position 2 is
    // filled, the array has length 3, and the set contains undefined for the two gaps.
    const chosen = new Set(Array.from(answers, (answer?) => answer?.question));
    if (answers.length < SLOTS || chosen.has(undefined)) {
      return badAnswers('Please answer all questions.');
    }
    // Equal questions collapse in the set: questions 4, 4 and 7 give a size of 2, which is too
    // small.
    if (chosen.size < SLOTS) return badAnswers('Please choose a different question each time.');
    factors.answers = answers;
    // Marks method 0 as enrolled. An empty object is enough, because `initiate` only asks whether
    // the key exists.
    factors.stored.set(0, {});
    return done;
  }),

  step('initiate', ({ authType }, { stored }, { params, headers }): InitiateReply => {
    const portal = `http://${headers.host}/vond/device-portal/${params.userId}`;
    return {
      ...done,
      isEnrolled: stored.has(authType),
      existingValues: stored.get(authType) ?? null,
      ...(authType === 27 && { isEditable: true }),
      ...(authType === 9 && { thirdPartyEnrollmentLink: portal }),
    };
  }),

  step('submit', ({ authType, Value = '' }, { stored }, _, session): SubmitReply => {
    switch (authType) {
      case 9:
        // Nothing is sent for this method. The reply tells whether the portal page has been opened
        // in the meantime.
        return { ...done, isEnrolled: stored.has(9) };
      case 13:
      case 20:
      case 21:
      case 26:
        return { ...done, qrCodeData, clearData };
      case 14:
      case 15:
      case 16:
        // These methods are confirmed in the default case of `validate`, which compares no token.
        // Only the value is needed there, as the credential to store.
        session.sent = { token: '', value: Value };
        return done;
    }
    const token = `sent-${nextNumber()}`;
    // A session holds one pending value. Submitting again replaces it, so the token of the earlier
    // message no longer validates.
    session.sent = { token, value: Value };
    const channel = [2, 22].includes(authType) ? 'email' : 'sms';
    const at = new Date().toISOString();
    outbox().push({ to: Value, channel, code: '1234', text: 'Your code is 1234.', at });
    // Methods 1 and 2 get their token in another field than the rest. `validate` reads whichever
    // of the two fields is filled.
    const isOwn = [1, 2].includes(authType);
    return { ...done, [isOwn ? 'outOfBandSessionToken' : 'thirdPartyEnrollmentToken']: token };
  }),

  step('validate', (body, { stored }, _, { sent }) => {
    const { authType, Value = '' } = body;
    switch (authType) {
      case 1:
      case 2:
      case 22:
      case 23: {
        const token = body.outOfBandSessionToken ?? body.thirdPartyEnrollmentToken;
        const code = body.outOfBandOTPValue ?? body.thirdPartyOtpValue;
        // Without an earlier `submit`, `sent` is undefined and no code is accepted. The code must
        // match the one that `submit` writes to the outbox.
        if (!sent || token !== sent.token || code !== '1234') return wrongCode;
        // Uses the submitted value, not one from this request, so that only the phone number or
        // address that received the code is stored.
        stored.set(authType, { [[1, 23].includes(authType) ? 'phone' : 'email']: sent.value });
        return done;
      }
      // Needs no code here, and goes straight to the shared `stored.set` at the end.
      case 20:
        break;
      case 27: {
        // An empty PIN falls back to the stored one, so the phone can be changed without typing
        // the PIN again. On a first enrollment there is none, and the empty string fails the test
        // below.
        const pin = body.outOfBandOTPValue || stored.get(27)?.pin || '';
        if (!/^\d{4,}$/.test(pin)) {
          return refused(
            ReturnCode.ENROLLMENT_FAILED_TO_SAVE_ENROLL_DATA,
            'A PIN has 4 digits or more.',
          );
        }
        stored.set(27, { phone: Value, pin });
        return done;
      }
      default:
        if (Value !== '123456') return wrongCode;
    }
    // Reached by method 20 and by the default methods after the right code. Without a submitted
    // value, the empty object still counts as enrolled.
    stored.set(authType, sent?.value ? { credential: sent.value } : {});
    return done;
  }),

  openRoute('GET', '/vond/device-portal/:userId', ({ params: { userId } }) => {
    const name = findPerson(userId)?.displayName;
    if (!name) return new Response(null, { status: 404 });
    // Loading the page is what enrolls the phone. Afterwards, `submit` with method 9 reports
    // `isEnrolled`.
    factorsOf(userId).stored.set(9, { 'Work phone': 'push' });
    return new Response(
      `<!doctype html><meta name="viewport" content="width=device-width"><title>Devices</title>
      <p>${name}: your work phone is enrolled. You can close this window.</p>`,
      { headers: { 'content-type': 'text/html; charset=utf-8' } },
    );
  }),
];

function badAnswers(text: string) {
  return refused(ReturnCode.ENROLLMENT_QUESTIONS_VALIDATION_FAILED, text);
}

/** Returns a route for one step of an enrollment that has already started. */
function step(
  name: string,
  answer: (
    body: Step,
    factors: Factors,
    call: Pick<Call<'/:userId'>, 'params' | 'headers'>,
    session: Session,
  ) => EnrollmentReply,
) {
  // The token must belong to the user in the path. An unknown token and the token of another user
  // get the same refusal, so handlers can rely on a matching session.
  return route('POST', `${ENROLLMENT}/${name}`, (call) => {
    const body = call.body as Step;
    const session = sessions().get(body.authenticationSessionToken);
    return session?.userId === call.params.userId
      ? answer(body, factorsOf(session.userId), call, session)
      : refused(ReturnCode.AUTH_SESSION_NOT_FOUND, 'The enrollment has expired.');
  });
}
