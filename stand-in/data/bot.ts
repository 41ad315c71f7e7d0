/** Answers of the chat assistant. The first pattern that matches a question selects the answer. */
const answers: [pattern: RegExp, answer: string][] = [
  [
    /forgot|reset/i,
    'Open **Forgot Password**, prove who you are, and choose a new password for one or more systems.',
  ],
  [
    /password/i,
    'Open **Change Password** in the menu. The rules of your company show while you type the new one.',
  ],
  [/lock/i, 'Open **Unlock Account** and prove who you are. Your accounts open at once.'],
  [/group/i, 'Open **Create Group** for a new group, or **Modify Group** for one that you own.'],
  [
    /request|approv|access/i,
    'Requests that wait for you are under **Pending Requests**. What you asked for yourself is under **Request History**.',
  ],
  [/app|open|sign in/i, 'All your applications are in **My Apps**. One tap opens them.'],
  [/hello|hi\b|hey/i, 'Hello! Ask me about passwords, locked accounts, groups or requests.'],
  [/thank/i, 'You are welcome.'],
];

/**
 * Each of these matches a pattern above, so none gets the fallback answer. A new suggestion needs
 * a matching pattern too.
 */
export const suggestions = [
  'I forgot my password',
  'My account is locked',
  'Where are my requests?',
];

export function answerTo(question: string) {
  // An empty question matches no pattern, so it gets the fallback as well.
  return (
    answers.find(([pattern]) => pattern.test(question))?.[1] ??
    "I don't know that yet. Your help desk does."
  );
}
