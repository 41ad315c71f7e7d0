/*
 * Adds groups to manage: ten with individual traits, such as nesting, many owners or an unreadable
 * state, and 111 numbered teams that fill the list. Their members are picked from generated people
 * by arithmetic, not at random, so the same people give the same groups on each run. The local
 * `add` supplies defaults that depend on the group's ID, and each call overrides what it needs.
 */
import { hasAccount } from '../data/accounts.ts';
import { daysFromNow, NO_EXPIRATION } from '../data/dates.ts';
import { addGroup } from '../data/groups.ts';
import { people } from '../data/people.ts';

const [anna, nora] = ['anna.reed', 'nora.park'];

/**
 * Adds the groups that users can manage. anna.reed owns nine of them, and nora.park owns all 120.
 */
export default function enter() {
  const crowd = people().filter(({ number }) => number >= 30 && number < 5030);
  // `some` steps through these IDs by 217 and wraps around at the end. Seed 1 starts at index 131
  // and goes on with 348 and 565. With 5000 IDs, no member repeats, because 217 and 5000 have no
  // common factor; another size of crowd could bring duplicates.
  const ids = crowd.map(({ userId }) => userId);
  /** Returns `count` generated users with a mix of first and last names. */
  const some = (count: number, seed: number) =>
    Array.from({ length: count }, (_, index) => ids[(seed * 131 + index * 217) % ids.length]);

  // The defaults suit IDs just above 500: group 503 was created 3 days ago and expires in 90 days.
  // The teams have much higher IDs and therefore set both dates themselves. `fields` come last, so
  // they can also replace the owners and the picked members.
  const add = (id: number, name: string, count: number, fields: Partial<Sample> = {}) =>
    addGroup({
      groupId: String(id),
      name,
      createdDate: daysFromNow(500 - id),
      expirationDateTime: daysFromNow((id - 500) * 30),
      owners: [anna, nora],
      members: some(count, id),
      ...fields,
    });

  // Has no owners, so it isn't among the 120 groups of nora.park, which are 501 to 509 and the 111
  // teams.
  add(510, 'Finance Core', 8, {
    description: 'Kept by the directory team',
    isGssManagedGroup: false,
    createdDate: daysFromNow(-900),
    expirationDateTime: NO_EXPIRATION,
    owners: [],
  });
  add(502, 'Sales Interns', 4, {
    description: 'Those who learn the trade this year',
    expirationDateTime: '2031-03-05T12:00:00.000+00:00',
    owners: [nora, anna],
  });
  // Contains the groups 502 and 510, which are added before it.
  add(501, 'Sales Team West', 12, {
    description: 'Everybody who sells berths on the west side',
    email: 'sales.west@harborline.test',
    expirationDateTime: NO_EXPIRATION,
    owners: [anna, nora, 'hugo.ivy'],
    nested: ['502', '510'],
  });
  add(503, 'Dock Workers', 120, {
    description: 'All hands on the piers',
    email: 'dock.workers@harborline.test',
  });
  add(504, 'Night Shift', 9, {
    description: 'From ten in the evening to six',
    expirationDateTime: '0001-01-01T00:00:00',
    owners: [nora, anna],
  });
  // Has 60 owners: the two usual ones and 58 from the crowd.
  add(505, 'Crane Club', 25, {
    description: 'Run by its members',
    owners: [anna, nora, ...some(58, 1)],
  });
  // The count is 0 because the members are given explicitly: the first six people with an account
  // on connector 1. Returning an empty array from `flatMap` drops a person, so filtering and
  // mapping happen in one pass.
  add(506, 'Quay Partners', 0, {
    description: 'Our contacts at the shipping lines',
    connectorId: 1,
    expirationDateTime: daysFromNow(21),
    members: crowd.flatMap((person) => (hasAccount(person, 1) ? person.userId : [])).slice(0, 6),
  });
  add(507, 'Ghost Group', 3, { description: 'Lost by the directory', isUnreadable: true });
  add(508, 'Lab / R&D #1', 5, { description: '<b>bold</b>', memberCount: -1 });
  add(509, 'Old Printers', 2, {
    description: 'News of toner and paper',
    email: 'printers@harborline.test',
    groupType: 4,
    expirationDateTime: daysFromNow(-1),
  });

  // The teams get the IDs 5001 to 5111.
  for (let number = 1; number <= 111; number++) {
    // Only the first team holds the whole crowd. For the others, the spread of false below adds
    // nothing, and the picked members stay.
    const isLargest = number === 1;
    // The remainders vary the teams. Team 1 would have 7 members and team 41 again 7, while team
    // 40 is empty. The group type stays between 1 and 7: team 1 gets 3, and team 6 gets 1. Every
    // fourth team never expires.
    add(5000 + number, `Team ${String(number).padStart(3, '0')}`, (number * 7) % 40, {
      description: isLargest ? 'The whole crew pool' : `Work gang ${number}`,
      groupType: ((number + 1) % 7) + 1,
      createdDate: daysFromNow(-20 - number * 3),
      expirationDateTime: number % 4 ? daysFromNow(10 + number * 3) : NO_EXPIRATION,
      owners: [nora, ...some(2, number)],
      ...(isLargest && { members: ids }),
    });
  }
}

/**
 * Taken from the parameter of `addGroup`, so it follows any change there.
 */
type Sample = Parameters<typeof addGroup>[0];
