import { state } from '../state.ts';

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
  /** What is stored of each enrolled method, such as a phone number: by the method's id, then by name. */
  stored: Map<number, Record<string, string>>;
  /** Answers to security questions: keys of `questions`, and what the person typed. */
  answers: { question: number; answer: string }[];
}

const requiredMethods: Partial<Record<string, number[]>> = {
  'ben.cole': [0, 13],
  'cora.diaz': [0],
  'dan.eng': [9, 2],
};
const notEnrolled = ['cora.diaz', 'iris.jung'];

const factors = state(() => new Map<string, Factors>());

/** How somebody proves who they are. Enrolling changes it. */
export function factorsOf(userId: string) {
  let found = factors().get(userId);
  if (!found) {
    const required = requiredMethods[userId] ?? [1];
    const isNew = notEnrolled.includes(userId);
    found = {
      required,
      stored: new Map(isNew ? [] : required.map((id) => [id, {}])),
      answers: isNew
        ? []
        : ['blue', 'oslo', 'rex'].map((answer, index) => ({ question: index + 1, answer })),
    };
    if (found.stored.has(1)) found.stored.set(1, { phone: '+47 555 0100' });
    if (found.stored.has(2)) found.stored.set(2, { email: `${userId}@harborline.test` });
    factors().set(userId, found);
  }
  return found;
}

/** Whether somebody has all that is asked of them. Until then a proof of who they are can't begin. */
export function isEnrolled(userId: string) {
  const { required, stored } = factorsOf(userId);
  return required.every((id) => stored.has(id));
}
