import type { RiskProfile } from '../../src/app/core/api/users/risk.service.ts';
import { state } from '../state.ts';
import { numberOf } from './accounts.ts';
import type { Person } from './people.ts';

const day = 24 * 60 * 60 * 1000;
const at = (days: number) => new Date(Date.now() + days * day).toISOString();
const NEVER = '1970-01-01T00:00:00.000+00:00';

const scores: Partial<Record<string, number>> = {
  'anna.reed': 12,
  'tina.vale': 47,
  'otto.quinn': 82,
  'vera.west': 0,
};

/** One person's risk is nobody's business. */
export function riskOf(person: Person): RiskProfile {
  if (person.userId === 'leo.moss') {
    return { responseCode: -5, message: 'You may not see the risk of this user.' };
  }
  const number = numberOf(person);
  const score = scores[person.userId] ?? (number * 37) % 101;
  const row = (name: string, factor: number) => {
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

const kinds = [
  'Local Security Group',
  'Local Distribution List',
  'Global Security Group',
  'Global Distribution List',
  'Universal Security Group',
  'Universal Distribution List',
  'Built in Security Group',
];
const crews = ['Night Shift', 'Pilots', 'Crane', 'Customs', 'Dredging', 'Lighthouse', 'Tug Boat'];
const purposes = ['Leads', 'Crew', 'Alerts', 'Readers', 'Planning', 'Archive', 'On Call', 'Rota'];

const groups = state(() =>
  crews.flatMap((crew, row) =>
    purposes.map((purpose, column) => {
      const number = row * purposes.length + column;
      const name = `${crew} ${purpose}`;
      const expiration = number % 3 ? at(20 + number * 5) : NEVER;
      return {
        groupId: `9a0e0000-0000-4000-8000-${String(number + 1).padStart(12, '0')}`,
        connectorId: 4,
        name,
        description: number % 6 === 5 ? undefined : `For the ${crew.toLowerCase()}: ${purpose}.`,
        domain: 'HARBOR',
        email:
          number % 2 ? `${name.toLowerCase().replaceAll(' ', '.')}@harborline.test` : undefined,
        groupType: (number % 7) + 1,
        groupTypeFriendlyName: kinds[number % 7],
        isGssManagedGroup: number % 4 !== 1,
        createdDate: at(-400 + number * 3),
        expirationDateTime: expiration,
        expirationDateTimeLocal: expiration,
        memberCount: (number * 53) % 240,
      };
    }),
  ),
);

const markup = '<b>Bold</b> and <img src=x onerror="document.title=`broken`"> & more';

/** The groups that somebody belongs to. */
export function membershipsOf(person: Person) {
  const all = groups();
  if (person.userId === 'vera.west') return [];
  if (person.userId === 'max.mercer') {
    const more = all.slice(0, 4).map((group) => ({ ...group, name: `${group.name} (old)` }));
    return [...all, ...more];
  }
  const start = numberOf(person) % 40;
  const some = all.slice(start, start + 3 + (start % 6));
  return person.userId === 'mark.upton'
    ? some.map((group) => ({ ...group, description: markup }))
    : some;
}

/** What lifecycle management has given somebody. */
export function accessesOf(person: Person) {
  const number = numberOf(person);
  if (person.userId === 'vera.west') return { privilegeList: [], roleList: [] };
  const description = person.userId === 'mark.upton' ? markup : 'As the job asks for it.';
  const privileges = ['VPN Access', 'Harbour Ledger', 'Gate Card', 'Radio', 'Payroll', 'Fuel Card'];
  return {
    privilegeList: privileges
      .slice(number % 3, (number % 3) + 1 + (number % 4))
      .map((name, at_) => ({
        name,
        privilegeType: at_ % 3,
        expirationDate: at_ % 2 ? at(30 * at_) : NEVER,
      })),
    roleList: [{ name: person.title, description, expirationDate: NEVER }],
  };
}
