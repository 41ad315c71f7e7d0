import { createHash } from 'node:crypto';
import { knownPerson, stateOfEach } from './people.ts';
import type { Person } from './person.ts';

/** What people may be asked, by its key. */
export const questions: Record<number, string> = {
  1: 'What is your favorite color?',
  2: 'In which city were you born?',
  3: 'What was the name of your first pet?',
  4: 'What is the name of your first school?',
  5: 'Which ship would you like to sail on?',
};

export interface Factors {
  /** Ids of the methods that the person has to pass, in this order. */
  required: number[];
  /** Ids of the methods that the person may enroll. */
  offered: number[];
  /** What is stored of each enrolled method, such as a phone number: by the method's id, then by name. */
  stored: Map<number, Record<string, string>>;
  /** Answers to security questions: keys of `questions`, and what the person typed. */
  answers: SecurityAnswer[];
}

export interface SecurityAnswer {
  question: number;
  /** Unknown where only the digest was sent. */
  answer?: string;
  digest?: string;
}

const factors = stateOfEach(initialFactors);

/** How somebody proves who they are. Enrolling changes it. */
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

/** Letter case matters only where the answer itself isn't known. */
export function isAnswer(known: SecurityAnswer, typed = '') {
  return known.answer === undefined
    ? known.digest === sha512(typed)
    : typed.trim().toLowerCase() === known.answer.trim().toLowerCase();
}

function sha512(text: string) {
  return createHash('sha512').update(text).digest('hex');
}

/** Whether somebody has all that is asked of them. Until then a proof of who they are can't begin. */
export function isEnrolled(userId: string) {
  const { required, stored } = factorsOf(userId);
  return required.every((id) => stored.has(id));
}
