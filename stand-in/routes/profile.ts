/*
 * Returns a user's profile and manages the security questions of the signed-in user. The answers
 * travel only as digests: reading returns them, and saving compares the new ones with those stored
 * in the object from factorsOf().
 */
import type { LcmService, SecurityAnswer } from '../../src/app/core/api/users/lcm.service.ts';
import { ReturnCode } from '../../src/app/core/constants/return-codes.ts';
import { digestOf, factorsOf, questions } from '../data/factors.ts';
import { findPerson } from '../data/people.ts';
import { profileOf } from '../data/profiles.ts';
import { route, type ReplyOf } from '../router.ts';

export default [
  route('GET', '/vond/api/profiledata', ({ query }) => {
    const person = findPerson(`${query.domain}/${query.userId}`);
    return person ? profileOf(person) : new Response(null, { status: 404 });
  }),

  route(
    'GET',
    '/vond/api/user/availablequestions',
    () =>
      ({
        questions: Object.entries(questions).map(([questionId, question]) => ({
          questionId: Number(questionId),
          question,
        })),
      }) satisfies ReplyOf<LcmService['getAvailableSecurityQuestions']>,
  ),
  route('GET', '/vond/api/user/questionsandanswers', ({ userId }) =>
    factorsOf(userId).answers.map(
      (known) =>
        ({
          questionIndex: known.question,
          answerHash: digestOf(known),
        }) satisfies SecurityAnswer,
    ),
  ),
  route('POST', '/vond/api/user/questionsandanswers', ({ userId, body }) => {
    const factors = factorsOf(userId);
    const entries = body as SecurityAnswer[];
    const isComplete = entries.every(({ answerHash }) => /^[0-9a-f]{128}$/.test(answerHash));
    // The number of entries must stay the same, because the next step pairs old and new ones by
    // position. A refusal leaves all stored answers unchanged.
    if (!isComplete || entries.length !== factors.answers.length) return ReturnCode.UNKNOWN_FAILURE;
    // The new list is assigned only after map() has finished, so the old answers can be read
    // throughout.
    factors.answers = entries.map(({ questionIndex: question, answerHash: digest }, at) => {
      const { answer } = factors.answers[at];
      // An unchanged digest keeps the known answer text. For a changed one the text can't be
      // recovered from the digest, so it becomes undefined.
      const isSame = digest === digestOf(factors.answers[at]);
      return { question, digest, answer: isSame ? answer : undefined };
    });
    return ReturnCode.SUCCESS;
  }),
];
