/*
 * Derives a user's risk profile from the person's score, and the initial privileges and roles from
 * the person's number and title. Nothing is random, so a person gets the same risk and the same
 * privilege names each time.
 */
import type { Privilege, Role } from '../../src/app/core/api/groups/gss-people.ts';
import type { RiskProfile } from '../../src/app/core/api/users/risk.service.ts';
import { daysFromNow, NO_EXPIRATION } from './dates.ts';
import { stateOfEach } from './people.ts';
import type { Person } from './person.ts';

export function riskOf({ risk: score }: Person): RiskProfile {
  // Must come before the rows, because their weights need a numeric score.
  if (score === 'secret') {
    return { responseCode: -5, message: 'You may not see the risk of this user.' };
  }
  const row = (name: string, factor: number) => {
    // With a score of 70, the factor 1.3 gives 91% (High), 0.75 gives 53% (Medium) and 0.4 gives
    // 28% (Low). A score of 80 would give 104 for 1.3, which is capped at 100.
    const weight = Math.min(100, Math.round(score * factor));
    const color = weight < 33 ? '#619943' : weight <= 75 ? '#eeaa32' : '#cf3537';
    const risk_Potential = weight < 33 ? 'Low' : weight <= 75 ? 'Medium' : 'High';
    return { name, risk_Potential, risk_Weight: `${weight}%`, color };
  };
  return {
    responseCode: 0,
    riskScoreData: { score },
    riskScoreRows: [
      row('Privileged access', 1.3),
      row('Unused accounts', 0.4),
      row('Failed sign-ins', 0.75),
      row('Duty conflicts', 1.1),
    ],
  };
}

/**
 * The order matters, because each user gets a slice of this list. Number 11 starts at index 2 and
 * gets four entries, which just reaches the end.
 */
const privileges = ['VPN Access', 'Harbour Ledger', 'Gate Card', 'Radio', 'Payroll', 'Fuel Card'];

/** Returns the privileges and roles of a user. To change them, modify the returned object. */
export const accessesOf = stateOfEach(
  ({ number, title }): { privilegeList: Privilege[]; roleList: Role[] } => ({
    privilegeList: privileges
      .slice(number % 3, (number % 3) + 1 + (number % 4))
      .map((name, at) => ({
        name,
        privilegeType: at % 3,
        expirationDate: at % 2 ? daysFromNow(30 * at) : NO_EXPIRATION,
      })),
    roleList: [
      { name: title, description: 'As the job asks for it.', expirationDate: NO_EXPIRATION },
    ],
  }),
);
