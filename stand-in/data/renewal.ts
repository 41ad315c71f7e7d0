import { ReturnCode } from '../../src/app/core/constants/return-codes.ts';
import { accountsOf, SIGN_IN_SYSTEM } from './accounts.ts';
import { evaluate, setPassword } from './password-policy.ts';
import type { Person } from './person.ts';

/** Returns the result of a password change or an unlock on one system. */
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

/**
 * Sets a new password on these systems, and unlocks the accounts. With `isChecked`, refuses a
 * password that breaks a rule.
 */
export function setNewPassword(
  person: Person,
  connectorIds: number[],
  password: string,
  isChecked = true,
) {
  const [missed] = isChecked ? missedRules(password, person) : [];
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

/** Sets a new password on all systems of the user, without checking the password rules. */
export function setNewPasswordOnAll(person: Person, password: string) {
  const connectorIds = person.accounts.map(({ connectorId }) => connectorId);
  return setNewPassword(person, connectorIds, password, false);
}
