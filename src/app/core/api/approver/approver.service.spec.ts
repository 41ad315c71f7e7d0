/*
 * Checks the approver service and its filter and settings classes against Angular's fake HTTP
 * backend. A fresh service is injected before each test, with the server address and push token
 * already in local storage. Most HTTP tests pass an observable to `sent`, which subscribes, picks
 * up the one pending request and returns the parts to compare, without ever answering it. The
 * later tests need no request, apart from the one that flushes a response to see how it is tidied.
 * They cover filters, settings, rows hidden for a while and the reset at sign-out.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import type { Observable } from 'rxjs';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { EventService } from '../../events/event.service';
import type { DecodedUserData } from '../../session/access-token';
import { ApproverFilterMetadata } from './approver-filter';
import { ApproverSettings } from './approver-settings';
import { ApproverService } from './approver.service';
import { copyOfFilter, GrantorAgFilterMetadata } from './grantor-ag-filter';
import type { ApproverRequest, FulfilmentRequest } from './request-record';

/**
 * The cast allows a partial user: decisions read just these two fields, which become
 * `approverDomain` and `approverName` in the body.
 */
const approver = { UserPrimaryDomain: 'HARBOR', UserId: 'nora' } as DecodedUserData;
const users = { submittingUser: { domain: 'HARBOR', userId: 'otto' } };
/**
 * The request ID 7 and the task ID 70 differ on purpose, so that the URL in an expectation reveals
 * which of them was used.
 */
const item: FulfilmentRequest = {
  ...users,
  requestId: 7,
  type: 0,
  itemType: 0,
  privilegeId: 5,
  vondRequestType: 'privilege',
  agData: { assignmentTaskId: 70, isAuditorAssignment: true },
  comments: 'fine',
  files: [],
  isSensitive: true,
  domainUserId: 'HARBOR\\eva',
  canOverrideGroupName: true,
  groupName: 'Crew',
};
const row: ApproverRequest = {
  ...users,
  id: 8,
  type: 1,
  itemType: 0,
  privilegeId: 0,
  typeFriendlyName: 'Remove Privilege',
  vondRequestType: 'privilege',
  read: false,
  flagged: false,
};
/**
 * Decision as a page would pass it in. Its `requestId` is 7, while the inbox case puts 8 in the
 * path, which shows that the path comes from the argument and not from the body.
 */
const body = { requestId: 7, decision: 'approve', comment: '', adminMode: false };

let service: ApproverService;

// The values are stored before the service is injected, so they are in place however early they
// are read. The function returned at the end is run by Vitest as cleanup after each test, which
// keeps stored values from leaking into the next one.
beforeEach(() => {
  localStorage.setItem('baseUrl', 'https://main');
  localStorage.setItem('firebaseToken', 'push+token');
  TestBed.configureTestingModule({
    providers: [provideHttpClient(), provideHttpClientTesting()],
  });
  service = TestBed.inject(ApproverService);
  return () => localStorage.clear();
});

/**
 * Sends the request and returns its URL (without the server), its serialized body, and its loader
 * header.
 */
function sent(call: Observable<unknown>) {
  // `HttpClient` observables are cold, so without a subscription there would be no request to
  // find.
  call.subscribe();
  // `expectOne` throws unless exactly one request matches. The match is on the server prefix
  // alone, so a wrong path shows up as a readable difference in the caller's expectation.
  const request = TestBed.inject(HttpTestingController).expectOne((each) =>
    each.url.startsWith('https://main'),
  ).request;
  // The JSON round trip drops fields that are undefined, as happens on a real send. `loader` is
  // null if the header is absent, and otherwise text such as 'false', not a boolean.
  return {
    url: request.urlWithParams.replace('https://main', ''),
    body: JSON.parse(JSON.stringify(request.body)) as unknown,
    loader: request.headers.get('show-loader'),
  };
}

/**
 * Both end in `cc=`, so each case appends true or false. The plus sign in the token must arrive as
 * %2B, because servers commonly read a bare plus in a query as a space.
 */
const ticketed = '?ticketed=true&fireBaseToken=push%2Btoken&cc=';
const direct = '?ticketed=false&fireBaseToken=push%2Btoken&cc=';

describe('request lists', () => {
  it('load the first page of the inbox with 20 requests', () => {
    // `toEqual` compares the whole body, so a new default field in the inbox filter has to be
    // added here as well.
    expect(sent(service.getDistinctRequestsV2())).toEqual({
      url: '/api/approver/requests',
      loader: 'false',
      body: {
        itemsPerPage: 20,
        pageNumber: 1,
        searchInput: '',
        sortBy: 'SubmitDate',
        sortAsc: false,
        type: null,
        itemType: null,
        flaggedOnly: false,
        asAdmin: false,
      },
    });
  });

  it('escape the search text, and show the overlay only if the caller asks for it', () => {
    const filter = new GrantorAgFilterMetadata();
    // The page size of 50 is ignored: `initialize` writes the current `itemsPerPage` back over the
    // source, which is why the URL below still asks for 20.
    filter.initialize({ searchInput: 'a+b & c', itemsPerPage: 50, isAdminMode: true });
    service.grantorAgFilterMetadata.set(filter);
    expect(sent(service.getDistinctGrantsRequests('name,type', true))).toMatchObject({
      loader: 'true',
      url:
        '/api/v2/requests/distinctgrantorrequests?adminMode=true&itemsPerPage=20&pageNumber=1' +
        '&fields=name%2Ctype&hideUnspported=true&searchInput=a%2Bb%20%26%20c&sortBy=Most%20Recent' +
        '&requestType=&onlyFlagged=false&to=&from=',
    });
  });
});

// Each row wraps its call in a function, because the table is built before `beforeEach` has
// assigned `service`. The privilege ID is sent for grantor items only: `item` has privilege 5, yet
// its body contains null until its kind is 'grantoritems'. The auditor's case addresses the task,
// 70, and sends an empty body.
it.each([
  [
    'an inbox request as read',
    () => service.changeRequestStatusV2(row, 'read', true),
    '/api/request-status/read/8?adminMode=true',
    { requestType: 1, itemType: 0, privilegeId: null, vondRequestType: 'privilege' },
  ],
  [
    'a privilege request as flagged',
    () => service.changeRequestStatus(item, 'flag', false, false),
    '/api/request-status/flag/7?adminMode=false',
    { requestType: 0, itemType: 0, privilegeId: null, vondRequestType: 'privilege' },
  ],
  [
    "a grantor's work item as unread",
    () =>
      service.changeRequestStatus(
        { ...item, vondRequestType: 'grantoritems' },
        'un-read',
        false,
        false,
      ),
    '/api/request-status/un-read/7?adminMode=false',
    { requestType: 0, itemType: 0, privilegeId: 5, vondRequestType: 'grantoritems' },
  ],
  [
    "an auditor's assignment as flagged",
    () => service.changeRequestStatus(item, 'flag', true, true),
    '/api/request-status/auditor/flag/ag-item/70',
    {},
  ],
])('marks %s', (_name, call, url, expected) => {
  // A null loader means that marking a request sends no `show-loader` header at all.
  expect(sent(call())).toEqual({ url, body: expected, loader: null });
});

describe('a decision', () => {
  const path = '/api/bramble/requests/';
  // The URL shows three choices. With `isAg` true, `idOf` picks task 70 instead of request 7, and
  // `cc` becomes true. With a grantor or recipient as the target, the path has no ID, and
  // `ticketed` turns false although its default is true. The extra body fields depend on the
  // decision: 'reassign' adds the new user, 'reassigntoowner' adds two empty dates, and 'approve'
  // adds the group name if the request creates a group whose name may be overridden.
  it.each<[string, () => Observable<unknown>, string, object]>([
    [
      'from the inbox is sent unchanged',
      () => service.performActionRequestsV2(8, body),
      `${path}8/requestdecision${ticketed}false`,
      body,
    ],
    [
      'on an assignment contains the ID of its task',
      () => service.performActionRequests(true, item, 'reassign', false, true, approver),
      `${path}70/requestdecision${ticketed}true`,
      {
        requestId: 70,
        decision: 'reassign',
        comment: 'fine',
        approverDomain: 'HARBOR',
        approverName: 'nora',
        adminMode: false,
        evidences: [],
        isSensitive: true,
        reAssignToUserAndDomain: 'HARBOR\\eva',
        isAuditorAssignment: true,
      },
    ],
    [
      'to return an assignment to its owner clears the dates',
      () =>
        service.performActionRequests(true, item, 'reassigntoowner', false, undefined, approver),
      `${path}70/requestdecision${ticketed}true`,
      { effectiveDate: '', expiryDate: '' },
    ],
    [
      'to approve a new group contains the group name',
      () =>
        service.performActionRequests(
          false,
          { ...item, vondRequestType: 'creategroup' },
          'approve',
          false,
          undefined,
          approver,
        ),
      `${path}7/requestdecision${ticketed}false`,
      { GroupName: 'Crew' },
    ],
    [
      'by a grantor is never filed as a ticket',
      () => service.performActionRequestsWithDate(true, false, true, item, body),
      `/api/grantor-request/requestdecision${direct}true`,
      { ...body, isSensitive: true, evidences: [] },
    ],
    [
      'by a recipient is never filed as a ticket',
      () => service.performActionRequestsWithDateV2(7, false, true, body),
      `/api/recipient-request/requestdecision${direct}false`,
      body,
    ],
    [
      'on several requests contains the user that they are reassigned to',
      () =>
        service.performMultipleActionRequests(
          [1, 2],
          'reassign',
          'c',
          true,
          [],
          false,
          true,
          false,
          'HARBOR\\kim',
          approver,
        ),
      `${path}multi-requestdecision${ticketed}false`,
      {
        requestIds: [1, 2],
        decision: 'reassign',
        comment: 'c',
        approverDomain: 'HARBOR',
        approverName: 'nora',
        evidences: [],
        adminMode: true,
        isSensitive: false,
        reAssignToUserAndDomain: 'HARBOR\\kim',
      },
    ],
  ])('%s', (_name, call, url, expected) => {
    const request = sent(call());
    expect(request.url).toBe(url);
    // Only the listed fields are compared, so a case can name just those that it is about.
    expect(request.body).toMatchObject(expected);
  });

  // With `isAg` false, `performActionRequests` takes the `groupName` branch and never calls
  // `reassignment`, the function that supplies the empty dates.
  it("on a request other than an assignment doesn't clear the dates", () => {
    const call = service.performActionRequests(
      false,
      item,
      'reassigntoowner',
      false,
      true,
      approver,
    );
    expect(sent(call).body).not.toHaveProperty('effectiveDate');
  });
});

it('treats a setting as true only if its value is the text "True"', () => {
  // The lower-case text 'true' and the boolean true both count as off; only the exact text 'True'
  // switches a setting on.
  const settings = new ApproverSettings({
    allowGrantorReject: 'True',
    allowGrantorRejectForWorkflowAdmin: 'False',
    allowOuChange: 'true',
    allowUPNChange: true,
  });
  const on = Object.entries(settings).filter(([, isOn]) => isOn);
  expect(on).toEqual([['AllowGrantorReject', true]]);
  // Four settings are passed in but 22 properties exist, so settings that the server leaves out
  // are still present, as false. Adding a setting means raising this number.
  expect(Object.keys(settings)).toHaveLength(22);
});

it('counts category 0/0 as an active filter, and keeps admin mode after a reset', () => {
  const filter = new ApproverFilterMetadata();
  // Both codes are 0, which is falsy, so a plain truthiness check would miss this category.
  filter.initialize({ type: 0, itemType: 0, isAdminMode: true, sortAsc: true });
  expect(filter.isDataFiltered()).toBe(true);
  filter.resetFilterValues();
  expect(filter.isDataFiltered()).toBe(false);
  expect(filter).toMatchObject({ isAdminMode: true, sortAsc: false });
});

it("doesn't count the page, the order, the admin mode and cleared filters as active filters", () => {
  const order = { pageNumber: 2, isAdminMode: true };
  const inbox = new ApproverFilterMetadata();
  inbox.initialize({ ...order, sortAsc: true, categoryName: 'All Request', fromFilterDate: '' });
  expect(inbox.isDataFiltered()).toBe(false);
  // `isDataFiltered` compares the filter with a new one that has the same `requestState`,
  // `sortType` and `isAdminMode`, and sets both page numbers to 1. Nothing differs here until a
  // campaign is added.
  const reviews = copyOfFilter({ ...order, requestState: 'ag', sortType: 'Oldest' });
  expect(reviews.isDataFiltered()).toBe(false);
  expect(copyOfFilter(reviews, { filterCampaigns: ['Autumn'] }).isDataFiltered()).toBe(true);
});

it('applies separate settings for rejecting in normal mode and in admin mode', () => {
  const settings = new ApproverSettings({
    userIsWorkflowAdmin: 'True',
    allowGrantorReject: 'True',
  });
  // The codes are strings here and a number in the last check, as `grantorCanReject` converts them
  // with `Number`. In admin mode the separate administrator setting decides; it isn't passed in,
  // so the answer turns false.
  const virtual = { type: '0', privilegeType: '1' };
  expect(service.grantorCanReject(virtual, false, settings)).toBe(true);
  expect(service.grantorCanReject(virtual, true, settings)).toBe(false);
  expect(service.grantorCanReject({ type: 0, privilegeType: '0' }, false, settings)).toBe(false);
});

it('removes null entries from the lists in a request', () => {
  const got = vi.fn();
  service.getRequestById(8).subscribe(got);
  const entry = { connectorId: 4, objectGUID: 'a' };
  // Builds the response with a null in each list, or, called without arguments, the expected
  // result. `newUserPicture` stays null in both, because only list entries are removed, not null
  // fields.
  const request = (...gaps: null[]) => ({
    newUserPicture: null,
    workflowParticipationRemoval: [...gaps, { workflowDetailID: 1 }],
    guidsToChange: { directReportGuidsToAdd: [], directReportGuidsToRemove: [entry, ...gaps] },
  });
  TestBed.inject(HttpTestingController)
    .expectOne(({ url }) => url.endsWith('/8'))
    .flush(request(null));
  expect(got).toHaveBeenCalledWith(request());
});

it('hides a queued request for one minute, but not a work item with the same ID', () => {
  // The fake clock starts at 0, so the limit can be tested to the millisecond: still hidden at
  // 59,999 and visible again at 60,000.
  const now = vi.spyOn(Date, 'now').mockReturnValue(0);
  service.hideWhileQueued('request', [8]);
  now.mockReturnValue(59_999);
  expect([service.isHidden('request', 8), service.isHidden('workItem', 8)]).toEqual([true, false]);
  now.mockReturnValue(60_000);
  expect(service.isHidden('request', 8)).toBe(false);
  now.mockRestore();
});

it('hides a request whose decision was queued in another tab', async () => {
  const tab = new BroadcastChannel('rowNews');
  tab.postMessage({ rows: [{ kind: 'request', id: 8 }], isQueued: true });
  // A broadcast message arrives asynchronously, so the check is repeated until it passes. The test
  // opens its own channel because a channel doesn't receive the messages that it posts itself.
  await vi.waitFor(() => expect(service.isHidden('request', 8)).toBe(true));
  tab.close();
});

it('clears all data when the user signs out', () => {
  service.changeFilter({ isAdminMode: true, searchInput: 'x' });
  service.approverListData = { requests: [row], totalCount: 1, typeCount: [] };
  service.hideWhileQueued('request', [8]);
  TestBed.inject(EventService).loggedOut();
  // Signing out also ends admin mode, unlike `resetFilterValues`, which keeps it.
  expect(service.approverFilterMetadata()).toEqual(new ApproverFilterMetadata());
  expect(service.approverListData).toBeUndefined();
  expect(service.isHidden('request', 8)).toBe(false);
  expect(service.approverSettings()).toBeUndefined();
});
