/*
 * Adds sample groups to the shared data and gives some users exceptional access. It creates one
 * group for each pair of crew and purpose, spreads all people over them, and then adjusts single
 * users. The adjustments have to follow the loop, which would otherwise add members again.
 */
import { accessesOf } from '../data/access.ts';
import { daysFromNow, NO_EXPIRATION } from '../data/dates.ts';
import { addGroup } from '../data/groups.ts';
import { knownPerson, people } from '../data/people.ts';

const crews = ['Night Shift', 'Pilots', 'Crane', 'Customs', 'Dredging', 'Lighthouse', 'Tug Boat'];
const purposes = ['Leads', 'Crew', 'Alerts', 'Readers', 'Planning', 'Archive', 'On Call', 'Rota'];
const markup = '<b>Bold</b> and <img src=x onerror="document.title=`broken`"> & more';

/**
 * Adds groups without owners, which appear in contact cards, and some users with unusual access.
 */
export default function enter() {
  // Numbers the groups from 0 to 55 without gaps: "Crane Alerts" gets 2 * 8 + 2 = 18.
  const samples = crews.flatMap((crew, row) =>
    purposes.map((purpose, column) => crewGroup(row * purposes.length + column, crew, purpose)),
  );
  const groups = samples.map(addGroup);
  for (const person of people()) {
    // Number 47 starts at group 7 and joins 3 + 1 groups, 7 to 10. No range goes beyond index 44,
    // so none is cut short.
    const start = person.number % 40;
    for (const { members } of groups.slice(start, start + 3 + (start % 6))) members.add(person);
  }

  const vera = knownPerson('vera.west');
  for (const { members } of groups) members.delete(vera);
  Object.assign(accessesOf(vera), { privilegeList: [], roleList: [] });

  accessesOf(knownPerson('victor.young')).roleList = [];

  // Max Mercer belongs to more groups than fit on one page.
  for (const { members } of groups) members.add(knownPerson('max.mercer'));
  // The copies take the indexes 56 to 59, right after the groups above. The fixed index 60 below
  // comes next, so it has to change if crews or purposes are added.
  for (const [at, sample] of samples.slice(0, 4).entries()) {
    const name = `${sample.name} (old)`;
    addGroup({ ...sample, groupId: idOf(samples.length + at), name, members: ['max.mercer'] });
  }

  addGroup({
    groupId: idOf(60),
    name: 'Web Editors',
    description: markup,
    members: ['mark.upton'],
  });
  // Requires that this user has at least one role.
  accessesOf(knownPerson('mark.upton')).roleList[0].description = markup;
}

function crewGroup(index: number, crew: string, purpose: string) {
  const name = `${crew} ${purpose}`;
  // The remainders mix the cases independently. Index 5, for example, has an email address but no
  // description, and isn't managed.
  return {
    groupId: idOf(index),
    name,
    description: index % 6 === 5 ? undefined : `For the ${crew.toLowerCase()}: ${purpose}.`,
    email: index % 2 ? `${name.toLowerCase().replaceAll(' ', '.')}@harborline.test` : undefined,
    groupType: (index % 7) + 1,
    isGssManagedGroup: index % 4 !== 1,
    createdDate: daysFromNow(-400 + index * 3),
    expirationDateTime: index % 3 ? daysFromNow(20 + index * 5) : NO_EXPIRATION,
    memberCount: (index * 53) % 240,
  };
}

function idOf(index: number) {
  return `9a0e0000-0000-4000-8000-${String(index + 1).padStart(12, '0')}`;
}
