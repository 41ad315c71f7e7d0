import { ReturnCode } from '../../src/app/core/constants/return-codes.ts';
import { accountsOf, SIGN_IN_SYSTEM } from './accounts.ts';
import { evaluate, setPassword } from './password-policy.ts';
import type { Person } from './person.ts';

/** What one system answers. */
export const result = (connectorId: number, resultCode: number, resultMessage: string) => ({
  connectorId,
  resultCode,
  resultMessage,
});

export function missedRules(password: string, person: Person) {
  return evaluate(password, person)
    .filter(({ ruleSatisfied }) => !ruleSatisfied)
    .map(({ ruleText }) => ruleText);
}

/** The new password opens what was locked. */
export function setNewPassword(person: Person, connectorIds: number[], password: string, isJudged = true) {
  const [missed] = isJudged ? missedRules(password, person) : [];
  const results = connectorIds.map((id) => {
    const account = accountsOf(person.userId).find(({ connectorId }) => connectorId === id);
    const isRefused = !account || account.isStuck || person.isPasswordRefused;
    if (missed || isRefused) {
      const reason = missed
        ? `The password breaks a rule: ${missed}.`
        : 'This system refuses the new password.';
      return result(id, ReturnCode.PASSWORD_CHANGE_FAILED, reason);
    }
    account.isLocked = false;
    return result(id, ReturnCode.SUCCESS, 'Changed');
  });
  const signsIn = results.some(
    ({ connectorId, resultCode }) =>
      connectorId === SIGN_IN_SYSTEM && resultCode === ReturnCode.SUCCESS,
  );
  if (signsIn) setPassword(person, password);
  return results;
}

/** On all of somebody's systems. What an agent or a job sets is not held against the rules. */
export function setNewPasswordOnAll(person: Person, password: string) {
  const connectorIds = person.accounts.map(({ connectorId }) => connectorId);
  return setNewPassword(person, connectorIds, password, false);
}
