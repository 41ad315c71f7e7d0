/*
 * Builds uniform test requests by cycling through a fixed group of users, so that any number of
 * rows can be made from the same people.
 */
import { people } from '../stand-in/data/people.ts';
import { requestUser } from '../stand-in/data/requests.ts';

/** Returns requests from and for 1,000 different users, each with a picture to load. */
export function manyRequests(count: number) {
  const crowd = people()
    .slice(-1000)
    .map(({ userId }) => requestUser(userId));
  // The factor 7 pairs different people: request 3 goes from user 3 to user 21. Only at multiples
  // of 500 do both indexes meet.
  return Array.from({ length: count }, (_, at) => ({
    id: 10_000 + at,
    name: `Berth Planner ${at}`,
    description: 'Sees which ship lies where, and plans where the next ones go.',
    status: 0,
    submitDate: new Date(Date.now() - at * 60_000).toISOString(),
    type: 0,
    itemType: 0,
    typeFriendlyName: 'Add Privilege',
    submittingUser: crowd[at % crowd.length],
    targetUser: crowd[(at * 7) % crowd.length],
  }));
}
