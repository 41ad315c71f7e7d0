import { createHash } from 'node:crypto';
import { knownPerson, stateOfEach } from './people.ts';
import type { Person } from './person.ts';

/** Security questions by ID. */
export const questions: Record<number, string> = {
  1: 'What is your favorite color?',
  2: 'In which city were you born?',
  3: 'What was the name of your first pet?',
  4: 'What is the name of your first school?',
  5: 'Which ship would you like to sail on?',
};

export interface Factors {
  /** IDs of the methods that the user must complete to verify their identity. */
  required: number[];
  /** IDs of the methods in which the user can enroll. */
  offered: number[];
  /** Data of each enrolled method, such as a phone number, by method ID and field name. */
  stored: Map<number, Record<string, string>>;
  /** The user's answers to security questions. */
  answers: SecurityAnswer[];
}

export interface SecurityAnswer {
  question: number;
  /** Undefined if the client sent only the digest of the answer. */
  answer?: string;
  digest?: string;
}

const factors = stateOfEach(initialFactors);

/** Returns the authentication methods of a user. Enrollment modifies the returned object. */
export function factorsOf(userId: string) {
  return factors(knownPerson(userId));
}

function initialFactors({ mfaMethods: proof, email }: Person): Factors {
  const [required, offered] = [[...proof.required], [...proof.offered]];
  if (!proof.isEnrolled) return { required, offered, stored: new Map(), answers: [] };
  const values: Partial<Record<number, Record<string, string>>> = {
    1: { phone: '+47 555 0100' },
    2: { email },
    9: { 'Work phone': 'push' },
  };
  return {
    required,
    offered,
    stored: new Map(required.map((id) => [id, values[id] ?? {}])),
    answers: ['blue', 'oslo', 'rex'].map((answer, index) => ({ question: index + 1, answer })),
  };
}

export function digestOf({ answer, digest }: SecurityAnswer) {
  return digest ?? sha512(answer ?? '');
}

/**
 * Returns whether the typed answer is correct. Ignores case, unless only the digest of the answer
 * is known.
 */
export function isAnswer(known: SecurityAnswer, typed = '') {
  return known.answer === undefined
    ? known.digest === sha512(typed)
    : typed.trim().toLowerCase() === known.answer.trim().toLowerCase();
}

function sha512(text: string) {
  return createHash('sha512').update(text).digest('hex');
}

/**
 * Returns whether the user is enrolled in all required methods. Otherwise, the user can't start to
 * verify their identity.
 */
export function isEnrolled(userId: string) {
  const { required, stored } = factorsOf(userId);
  return required.every((id) => stored.has(id));
}
