/*
 * Sends requests through the complete route table and checks both the replies of the group
 * endpoints and the changes they make to the shared sample data. `call` builds the received
 * request by hand, so no server has to listen, and returns the parsed JSON. The tests then look
 * into the data modules directly where a reply alone can't prove the effect. Every test starts
 * from reset samples, because approvals and deletions alter them.
 */
import { beforeEach, expect, it } from 'vitest';
import { findGroup, knownGroup } from '../data/groups.ts';
import { knownPerson } from '../data/people.ts';
import { decide, inboxOf } from '../data/requests.ts';
import { answerFrom } from '../router.ts';
import routes from '../routes.ts';
import { resetToSamples } from '../samples.ts';

beforeEach(resetToSamples);

async function call(userId: string, method: string, address: string, body?: object) {
  const { pathname: path, searchParams, href: url } = new URL(`http://x/vond/api/gr/${address}`);
  const query = Object.fromEntries(searchParams);
  const received = { method, url, path, query, body, headers: {}, at: '' };
  // Without an answer from the routes the result is undefined despite the cast, and the matchers
  // then fail.
  return (await (await answerFrom(routes, received, userId))?.json()) as Record<string, unknown>;
}

it.each([
  ['anna.reed', {}, 9],
  ['nora.park', {}, 120],
  ['vera.west', {}, 0],
  ['anna.reed', { searchString: 'SALES' }, 2],
  ['anna.reed', { neverExpires: true }, 2],
  ['anna.reed', { groupType: 4 }, 1],
  ['anna.reed', { fromExpiration: '2031-03-05T00:00:00Z', toExpiration: null }, 1],
])('lists the managed groups of %s that match %j', async (userId, filter, totalCount) => {
  expect(await call(userId, 'POST', 'v2/groups', filter)).toMatchObject({ totalCount });
});

it('a group can have 5,000 members', async () => {
  const address = 'group/5001/membersguid?pageNumber=1&returnOnlyCount=true';
  // 5,000 members on 100 pages make 50 members a page. The list is empty because only the count is
  // asked for.
  expect(await call('nora.park', 'GET', address)).toMatchObject({
    membersCount: 5000,
    groupMembers: [],
    maxPageNumber: 100,
  });
});

it('a requested change is made after its approval', async () => {
  const hugo = knownPerson('hugo.ivy');
  const body = { asAdmin: false, memberGuids: [hugo.guid] };
  const { ticketId } = await call('anna.reed', 'POST', 'connectors/4/addgroupmember/501', body);
  expect(inboxOf('otto.quinn')[0].id).toBe(ticketId);
  expect(knownGroup('501').members.has(hugo)).toBe(false);
  decide(Number(ticketId), 'otto.quinn', { decision: 'approve' });
  expect(knownGroup('501').members.has(hugo)).toBe(true);
});

it.each([
  ['nora.park', ['501', '502'], true],
  ['anna.reed', ['501', '502'], false],
  ['nora.park', ['501', '506'], false],
  ['nora.park', ['501', '999'], false],
])('%s can delete the groups %j without approval: %s', async (userId, groupIds, isDone) => {
  const body = { asAdmin: true, groupIds };
  const reply = await call(userId, 'POST', 'connectors/4/deletegroup/multiple', body);
  // Group 501 must survive a refusal even when only the other group stands in the way, so a
  // multiple deletion is all or nothing.
  expect([reply.responseCode === 0, !findGroup('501')]).toEqual([isDone, isDone]);
});
