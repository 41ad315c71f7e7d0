/*
 * Tests the assignment list together with the services that share its state, using a fake HTTP
 * backend. `open` creates a list the way the list page or the bulk-decision page does, and its
 * `answer` replies to the pending request and returns what was sent. Most tests load a list,
 * change something through another list or a service, and compare the remaining IDs. A resumed
 * list that shows rows without a call to `answer` has taken them from the stored data.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';
import { beforeEach, expect, it, vi } from 'vitest';
import { ApproverService } from '../../core/api/approver/approver.service';
import { UtilityService } from '../../core/feedback/utility.service';
import { DraftStore } from '../../core/storage/draft-store';
import { assignmentList } from './assignment-list';

// The rows and filters can outlive a list, so each test gets its own providers, and the returned
// cleanup empties local storage.
beforeEach(() => {
  localStorage.setItem('baseUrl', 'https://main');
  TestBed.configureTestingModule({
    providers: [provideHttpClient(), provideHttpClientTesting(), provideIonicAngular()],
  });
  return () => localStorage.clear();
});

/**
 * The task ID is the request ID minus 100, so request 701 has task 601. The deadline is 20 × 30.4
 * = 608 days ahead, which is 20 months but also about 1.7 years, so the two units give clearly
 * different texts.
 */
const rowOf = (requestId: number) => ({
  ...{ requestId, name: 'Crane', vondRequestType: 'agassignment' },
  agData: { assignmentTaskId: requestId - 100, projectEndDate: daysAhead(20 * 30.4) },
});
const daysAhead = (days: number) => new Date(Date.now() + days * 86_400_000).toISOString();

/**
 * "many" passes fields and an extra filter like the bulk-decision page, and "list" passes nothing
 * like the list page. The injection context is needed because the list is created outside a
 * component.
 */
function open(page: 'list' | 'many', extraFilter = {}) {
  const many = page === 'many' ? { fields: 'name', extraFilter: () => extraFilter } : undefined;
  const work = TestBed.runInInjectionContext(() => assignmentList(many));
  return {
    work,
    ids: () => work.list.rows().map(({ requestId }) => requestId),
    // Fails unless exactly one request for assignments is pending, so it also proves that a load
    // has started. The returned body lets a test check the page number and the filter.
    answer(requestIds: number[], requestCount = requestIds.length, campaigns = ['Autumn']) {
      const call = TestBed.inject(HttpTestingController).expectOne(({ url }) =>
        url.endsWith('/distinctagassignments'),
      );
      // Empty groups must be ignored.
      const distinctRequests = [null, { type: 12, items: campaigns }];
      // Two rows per page: a count of 3 gives ceil(1.5) = 2 pages, so a further page can be
      // loaded.
      const maxPageNumber = Math.ceil(requestCount / 2);
      const allRequests = requestIds.map(rowOf);
      call.flush({ allRequests, distinctRequests, requestCount, maxPageNumber });
      // Runs pending effects, so that the rows are up to date when the test reads them.
      TestBed.tick();
      return call.request.body as Record<string, unknown>;
    },
  };
}

it('the bulk-decision page uses the loaded rows, with its own units for deadlines', () => {
  const list = open('list');
  list.work.selectFilter('ag');
  list.work.load();
  TestBed.tick();
  list.answer([701, 702], 3);
  expect(list.work.list.rows()[0].displayDate).toBe('20 months to go');
  list.work.leave();

  const many = open('many');
  // No reply is given after this, so the rows checked below must be the ones that the first list
  // loaded.
  many.work.resume();
  TestBed.tick();
  expect(many.ids()).toEqual([701, 702]);
  expect(many.work.list.rows()[0].displayDate).toBe('a year to go');
  many.work.list.loadMore();
  expect(many.answer([703], 3)['pageNumber']).toBe(2);

  // Assignments decided on the bulk-decision page must not reappear in the list.
  TestBed.inject(ApproverService).removeFromLists([many.work.list.rows()[0]], true);
  list.work.resume();
  TestBed.tick();
  // Request 701 was decided, and 703 was loaded by the bulk-decision page for itself, which leaves
  // 702.
  expect(list.ids()).toEqual([702]);
});

// The extra filter means that the stored rows don't fit, so the bulk-decision page has to send a
// request. It must combine the search text of the list with its own campaign.
it('the list keeps its filter while the bulk-decision page shows only one campaign', () => {
  const list = open('list');
  list.work.load({ searchInput: 'crane' });
  TestBed.tick();
  list.answer([701, 702]);
  list.work.leave();

  const many = open('many', { filterCampaigns: ['Crew'] });
  many.work.resume();
  TestBed.tick();
  expect(many.answer([702])).toMatchObject({ searchInput: 'crane', campaignsToFilter: ['Crew'] });
  // Again without a reply: the narrower result of the bulk-decision page must not have replaced
  // the stored rows.
  list.work.resume();
  TestBed.tick();
  expect(list.ids()).toEqual([701, 702]);
});

it('removes decided assignments from the stored rows, even if loading more rows failed', () => {
  // Keeps the failed load from opening a real alert.
  vi.spyOn(TestBed.inject(UtilityService), 'displayErrorAlert').mockResolvedValue();
  const list = open('list');
  list.work.load();
  TestBed.tick();
  // The count of 4 gives two pages, so that `loadMore` has a second page to request.
  list.answer([701, 702], 4);
  list.work.list.loadMore();
  TestBed.inject(HttpTestingController)
    .expectOne(() => true)
    .flush(null, { status: 500, statusText: 'Failed' });
  list.work.list.remove(list.work.list.rows()[0]);
  TestBed.tick();
  const left = TestBed.inject(ApproverService).grantorAgListData?.allRequests;
  expect(left?.map(({ requestId }) => requestId)).toEqual([702]);
});

// Queued assignments are matched by task ID, so 602 and 603 hide the requests 702 and 703. The
// work item 601 has the same number as the task of 701, and the request 704 the same number as a
// listed assignment's request, but neither is an assignment, so both rows stay.
it('hides assignments with queued decisions, but not other records with the same ID', () => {
  const approver = TestBed.inject(ApproverService);
  approver.hideWhileQueued('assignment', [602, 603]);
  approver.hideWhileQueued('workItem', [601]);
  approver.hideWhileQueued('request', [704]);
  const list = open('list');
  list.work.load();
  TestBed.tick();
  list.answer([701, 702], 4);
  list.work.list.loadMore();
  list.answer([703, 704], 4);
  expect(list.ids()).toEqual([701, 704]);
});

// Both rows have the request ID 701 and differ only in their tasks, 601 and 609. Matching by
// request ID would merge them or remove both. Removing the first must leave 609 and lower the
// total from 2 to 1.
it('shows one request in several campaigns, and removes only the decided assignment', () => {
  const list = open('list');
  list.work.load();
  TestBed.tick();
  const tasks = [601, 609].map((assignmentTaskId) => ({
    ...rowOf(701),
    agData: { assignmentTaskId },
  }));
  TestBed.inject(HttpTestingController)
    .expectOne(() => true)
    .flush({ allRequests: tasks, requestCount: 2, maxPageNumber: 1 });
  expect(list.ids()).toEqual([701, 701]);
  TestBed.inject(ApproverService).removeFromLists([list.work.list.rows()[0]], false);
  const left = list.work.list.rows().map(({ agData }) => agData?.assignmentTaskId);
  expect([left, list.work.list.total()]).toEqual([[609], 1]);
});

// The second reply names just "Crew" because of the active filter. The choices from the first,
// unfiltered reply must remain, or the user couldn't switch to another campaign.
it('offers all campaigns in the filter, even while a filter is active', () => {
  const list = open('list');
  // Index 0 is the campaign group, although the reply starts with an empty one, because empty
  // groups have been dropped.
  const offered = () => list.work.groups()?.distinctRequests[0].items;
  list.work.load();
  TestBed.tick();
  list.answer([701], 1, ['Autumn', 'Crew']);
  list.work.load({ filterCampaigns: ['Crew'] });
  TestBed.tick();
  expect(list.answer([709], 1, ['Crew'])['campaignsToFilter']).toEqual(['Crew']);
  expect(offered()).toEqual(['Autumn', 'Crew']);
});

it('keeps separate filters for reviews and the work queue until a menu opens one', () => {
  const { work } = open('list');
  // Reading a filter also selects it, so the last call decides which filter the next
  // `changeFilter` edits.
  const filterOf = (list: 'grantor' | 'ag') => {
    work.selectFilter(list);
    const { searchInput, isAdminMode } = work.filter();
    return [searchInput, isAdminMode];
  };
  work.selectFilter('grantor');
  work.changeFilter({ searchInput: 'Tablet', isAdminMode: true });
  expect(filterOf('ag')).toEqual(['', false]);
  // Changes the filter of the reviews, because the check above has just selected "ag".
  work.changeFilter({ searchInput: 'Crane' });
  // A new draft for the work queue clears that filter alone: its search text and admin mode return
  // to their defaults, while "Crane" stays in the reviews.
  TestBed.inject(DraftStore).startNewDraft('/approver/requests');
  expect([filterOf('ag'), filterOf('grantor')]).toEqual([
    ['Crane', false],
    ['', false],
  ]);
});
