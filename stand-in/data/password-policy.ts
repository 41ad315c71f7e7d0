/*
 * Checks a password against a list of rules and remembers former passwords for the last rule.
 * `evaluate` returns a result for every rule, even after one fails. `setPassword` only stores, so
 * callers must evaluate first.
 */
import type { PasswordRule } from '../../src/app/core/api/pm/password-records.ts';
import { state } from '../state.ts';
import type { Person } from './person.ts';

export const policyName = 'Harbor & Docks';

type Check = (password: string, person: Person) => boolean;

/**
 * An empty password contains no name and isn't a recent one, so the last two rules test for it
 * explicitly. Otherwise they would count as satisfied before anything is typed.
 */
const rules: [text: string, check: Check][] = [
  ['At least 8 characters', (password) => password.length >= 8],
  ['Small and capital letters', (password) => /\p{Ll}/u.test(password) && /\p{Lu}/u.test(password)],
  ['At least one digit', (password) => /\d/.test(password)],
  [
    'Neither your name nor your user ID',
    (password, { displayName }) =>
      !!password &&
      !displayName.split(' ').some((name) => password.toLowerCase().includes(name.toLowerCase())),
  ],
  [
    'None of your last five passwords',
    (password, person) => !!password && !isRecent(password, person),
  ],
];

export function evaluate(password: string, person: Person): PasswordRule[] {
  return rules.map(([ruleText, check]) => ({
    ruleText,
    ruleSatisfied: check(password, person),
  }));
}

const formerPasswords = state(() => new Map<string, string[]>());

export function isRecent(password: string, { userId, password: current }: Person) {
  // The current password counts as one of the five, so only the latest four former ones matter.
  return [current, ...(formerPasswords().get(userId) ?? [])].slice(0, 5).includes(password);
}

export function setPassword(person: Person, password: string) {
  const former = formerPasswords().get(person.userId) ?? [];
  // Must run before the assignment below, which overwrites the old password. The newest goes
  // first, as `isRecent` expects.
  formerPasswords().set(person.userId, [person.password, ...former]);
  person.password = password;
}
