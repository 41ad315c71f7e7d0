import type { OuRecord } from '../../src/app/lifecycle/ou/move-ou.service.ts';
import { stateOfEach } from './people.ts';
import type { Person } from './person.ts';

const paths = [
  'Compliance',
  'Customs',
  'Finance',
  'IT',
  'Leavers',
  'Management',
  'Operations',
  'R&D',
  'Sales',
  'Sales/Overseas',
  'Security',
  'Staff',
];

export function unitAt(path: string): OuRecord {
  const names = path.split('/').map((name) => `OU=${name}`);
  return {
    distinguishedName: `${names.toReversed().join(',')},DC=harbor,DC=test`,
    canonicalName: `harbor.test/${path}`,
  };
}

/** Organizational units to which users can be moved. */
export const units = paths.map(unitAt);

interface Place {
  current: OuRecord;
  /** Undefined if a rehire can't offer this unit. */
  prior?: OuRecord;
  default?: OuRecord;
}

/** Returns the organizational units of a user. To change them, modify the returned object. */
export const placeOf = stateOfEach(({ department }): Place => ({
  current: unitAt(paths.includes(department) ? department : 'Staff'),
  default: unitAt('Staff'),
}));

export function move(target: Person, unit: OuRecord) {
  const place = placeOf(target);
  if (place.current.distinguishedName !== unit.distinguishedName) place.prior = place.current;
  place.current = unit;
}

/** Returns the details that a move request shows. */
export function ouInfoOf(person: Person, unit: OuRecord) {
  return { currentOu: placeOf(person).current.canonicalName, targetOu: unit.canonicalName };
}
