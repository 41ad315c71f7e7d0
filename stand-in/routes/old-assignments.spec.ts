/*
 * Checks the listing of assignments and the decisions on them through the complete route table.
 * `idsOf` sends a full set of default filters with a test's changes on top and reduces the reply
 * to IDs, so that each case names only what differs. Decisions alter the shared samples, hence the
 * reset before each test.
 */
import { beforeEach, expect, it } from 'vitest';
import { answerFrom } from '../router.ts';
import routes from '../routes.ts';
import { resetToSamples } from '../samples.ts';

beforeEach(resetToSamples);

async function call(userId: string, address: string, body: object) {
  const { pathname: path, searchParams, href: url } = new URL(`http://x/vond/api/${address}`);
  const query = Object.fromEntries(searchParams);
  const received = { method: 'POST', url, path, query, body, headers: {}, at: '' };
  return (await answerFrom(routes, received, userId))?.json() as Promise<unknown>;
}

async function idsOf(userId: string, changes = {}) {
  const { allRequests } = (await call(userId, 'requests/distinctagassignments', {
    ...{
      pageNumber: 1,
      searchInput: '',
      sortBy: 'Most Recent',
      onlyFlagged: false,
      from: '',
      to: '',
    },
    ...{ agAssignmentType: 'All', campaignsToFilter: [], agActionFilter: [], ...changes },
  })) as { allRequests: { requestId: number }[] };
  return allRequests.map(({ requestId }) => requestId);
}

it.each([
  ['olga.park', {}, [701, 702, 703, 704, 705, 706, 707, 708, 709, 710, 711]],
  ['rita.shaw', {}, [721, 722, 723, 724]],
  ['olga.park', { agAssignmentType: 'Reviewer', sortBy: 'Oldest' }, [711, 710, 709, 708, 707, 706]],
  ['olga.park', { campaignsToFilter: ['Crew Review'], onlyFlagged: true }, [711]],
  ['olga.park', { agActionFilter: ['Revoke', 'Allow'] }, [704, 710]],
  ['olga.park', { searchInput: 'crane' }, [701]],
  ['anna.reed', {}, []],
])('lists the assignments of %s that match %j', async (userId, filter, ids) => {
  expect(await idsOf(userId, filter)).toEqual(ids);
});

it('decisions refer to the task ID, and are refused if the assignment awaits another role', async () => {
  const address = 'bramble/requests/multi-requestdecision?cc=true';
  // Tasks 601 and 606 belong to the listed assignments 701 and 706. The latter is among the
  // Reviewer assignments above, so a decision as auditor fails for it, without stopping the one
  // for 601.
  const body = { requestIds: [601, 606], decision: 'approve', isAuditorAssignment: true };
  expect(await call('olga.park', address, body)).toEqual([
    { requestId: 601, responseCode: 0 },
    { requestId: 606, responseCode: -1 },
  ]);
  const reassign = { ...body, decision: 'reassign', reAssignToUserAndDomain: 'HARBOR\\rita.shaw' };
  await call('olga.park', 'bramble/requests/602/requestdecision?cc=true', reassign);
  // 701 was approved and 702 reassigned, so both have left this list and it now begins with 703.
  expect((await idsOf('olga.park')).slice(0, 2)).toEqual([703, 704]);
  expect(await idsOf('rita.shaw')).toContain(702);
});
