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

/** The organizational units that people can be moved to. */
export const units = paths.map(unitAt);

interface Place {
  current: OuRecord;
  /** Absent where there is none to offer at a rehire. */
  prior?: OuRecord;
  default?: OuRecord;
}

/** Where somebody is in the directory. Change it in place: whoever asks next sees it. */
export const placeOf = stateOfEach(({ department }): Place => ({
  current: unitAt(paths.includes(department) ? department : 'Staff'),
  default: unitAt('Staff'),
}));

export function move(target: Person, unit: OuRecord) {
  const place = placeOf(target);
  if (place.current.distinguishedName !== unit.distinguishedName) place.prior = place.current;
  place.current = unit;
}

/** What a request tells of a move. */
export function ouInfoOf(person: Person, unit: OuRecord) {
  return { currentOu: placeOf(person).current.canonicalName, targetOu: unit.canonicalName };
}
