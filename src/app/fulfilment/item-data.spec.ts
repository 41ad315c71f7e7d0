/*
 * Drives `grantorItem` through a small host page while a testing backend takes the place of the
 * server. `open` creates the page, fires the Ionic enter event that starts loading, and returns
 * helpers for the rest of the test. Responses must be given in the order of the loading steps,
 * because a request doesn't exist until the previous one has its response. The tests share
 * `shown`, `warned` and `left`, which are reset before each test. A test that needs another item
 * must assign `shown` before it calls `open`.
 */
import { provideHttpClient, withInterceptors } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';
import { Subject, takeUntil } from 'rxjs';
import { beforeEach, expect, it, vi } from 'vitest';
import type { AssetData } from '../core/api/approver/request-details';
import { UtilityService } from '../core/feedback/utility.service';
import { RequestKind } from '../core/constants/request-types';
import { grantorItem } from './item-data';
import type { WorkItemDetail } from './work-item';

const detail = (vondRequestType: RequestKind = RequestKind.Grantor) =>
  ({ request: { requestId: 7, routableItemID: 9, vondRequestType } }) as WorkItemDetail;
let shown = detail();

@Component({ template: '' })
class Page {
  /**
   * Both names are read late: `shown` when the page is entered, and `left` when the component is
   * created. That is why `left` can be declared further down.
   */
  readonly item = grantorItem(() => shown, left);
}

const warned = vi.fn();
const left = vi.fn();
/** Emits when the user signs out, which completes pending requests without a response. */
const signedOut = new Subject<void>();
const GRANTORS = '/requests/grantor-list';
const OPTIONS = '/grantor-request/options';
const ACCOUNT = '/grantor-request/normal-or-virtual-data';
const ASSET = '/requests/asset-tracking-data';
const RECIPIENT = '/recipient-request/options';
const QUEUE = '/v2/requests/distinctgrantorrequests';

beforeEach(() => {
  localStorage.setItem('baseUrl', 'https://main');
  shown = detail();
  warned.mockReset();
  left.mockReset();
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(withInterceptors([(call, next) => next(call).pipe(takeUntil(signedOut))])),
      provideHttpClientTesting(),
      provideIonicAngular(),
    ],
  });
  vi.spyOn(TestBed.inject(UtilityService), 'displayGenericAlert').mockImplementation((alert) => {
    warned(alert.message);
    return Promise.resolve();
  });
  // `showFailure` awaits this promise before it calls `leave`, so `left` is called slightly later
  // than `warned`.
  vi.spyOn(TestBed.inject(UtilityService), 'ask').mockImplementation((alert) => {
    warned(alert.message);
    return Promise.resolve(undefined);
  });
  // Vitest runs the returned function after each test, so stored values don't carry over to the
  // next one.
  return () => localStorage.clear();
});

function open() {
  const fixture = TestBed.createComponent(Page);
  const tell = (type: string) =>
    (fixture.nativeElement as HTMLElement).dispatchEvent(new Event(type));
  tell('ionViewWillEnter');
  const http = TestBed.inject(HttpTestingController);
  /** Responds to the only pending request, which must have this path. */
  const answer = (path: string, reply: object | null, status = 200) => {
    // `match` also removes the requests from the backend's list, so a later `verify` reports only
    // those that no test step has handled.
    const open = http.match(() => true);
    // Reduces `x/api/requests/grantor-list?a=1` to `/requests/grantor-list`. Comparing the whole
    // list also fails if two steps run at the same time.
    expect(open.map(({ request }) => request.url.replace(/.*\/api|\?.*/g, ''))).toEqual([path]);
    open[0].flush(reply, { status, statusText: 'Said' });
  };
  return {
    page: fixture.componentInstance,
    item: fixture.componentInstance.item(),
    answer,
    http,
    enter: () => tell('ionViewWillEnter'),
    leave: () => tell('ionViewWillLeave'),
  };
}

// The third column lists the requests expected between the options and the asset data. The account
// is loaded only for `isNormal` or `isVirtual`, the asset data in all three cases.
it.each([
  ['a device', { isAsset: true }, []],
  ['an account', { isVirtual: true }, [ACCOUNT]],
  ['anything else', { isNormal: true }, [ACCOUNT]],
])(
  'loads the data of %s step by step, and a decision waits for all of it',
  async (_, options, more) => {
    const { item, answer, http } = open();
    const known = vi.fn();
    const waiting = item.waitForData().then(known);
    answer(GRANTORS, { grantors: [null, { grantorDomain: 'HARBOR', grantorUserId: 'Olga' }] });
    answer(OPTIONS, options);
    for (const path of more) answer(path, null);
    await Promise.resolve();
    expect(known).not.toHaveBeenCalled();
    answer(ASSET, { make: 'A' });
    await waiting;
    http.verify();
    expect(known.mock.lastCall).toMatchObject([{ options, asset: { make: 'A' } }]);
    expect(item.grantors()).toEqual([{ grantorDomain: 'harbor', grantorUserId: 'olga' }]);
  },
);

it('loads the asset first if the item belongs to a recipient', () => {
  shown = detail(RequestKind.Recipient);
  const { answer, http } = open();
  // An empty asset response is accepted here, because the recipient branch calls `asset(false)`,
  // which skips the field check.
  answer(ASSET, null);
  answer(RECIPIENT, {});
  http.verify();
});

// The number in each message is that of the failed step, 6 for the options. `{}` fails too,
// because `requireFields` finds none of its option fields in it.
it.each([
  ['is refused', 403, 'You do not have permission to perform this action.(6)'],
  ['fails', 500, 'Something went wrong. Please try again later.(6)'],
  ['returns no data', 200, 'Something went wrong. Please try again later.(6)', null],
  ['returns unrelated data', 200, 'Something went wrong. Please try again later.(6)', {}],
])(
  'sends no decision if a loading step %s, and then loads the data again',
  async (_, status, message, reply = null) => {
    const { item, answer } = open();
    answer(GRANTORS, { grantors: null });
    answer(OPTIONS, reply, status);
    // An empty response with status 200 triggers a look at the work queue. The item is still
    // listed there, so this counts as an ordinary failure and not as a completed item.
    if (!reply && status === 200) answer(QUEUE, { allRequests: [shown.request] });
    expect(warned.mock.calls).toEqual([[message]]);
    // `load` has already shown the failure once. `waitForData` shows it again for the decision and
    // then starts a silent reload, which sends the requests answered below.
    expect(await item.waitForData()).toBeUndefined();
    expect(warned.mock.calls).toEqual([[message], [message]]);
    answer(GRANTORS, {});
    answer(OPTIONS, { isAsset: false });
    answer(ASSET, {});
    expect(await item.waitForData()).toBeDefined();
  },
);

it.each([
  [RequestKind.Grantor, GRANTORS, OPTIONS],
  [RequestKind.Recipient, ASSET, RECIPIENT],
])(
  'leaves the page if a colleague has already completed the item (%s)',
  async (kind, first, options) => {
    shown = detail(kind);
    const { answer } = open();
    answer(first, {});
    answer(options, null);
    // Same request but item 8 instead of 9, so the queue check must compare more than the request
    // ID.
    const other = { ...shown.request, routableItemID: 8 };
    answer(QUEUE, { allRequests: [other] });
    await vi.waitFor(() => expect(left).toHaveBeenCalledOnce());
    expect(warned.mock.calls).toEqual([['This item has already been taken care of.']]);
  },
);

it('does not navigate if the user has already left the page', async () => {
  const { item, answer, leave } = open();
  const deciding = item.whileDeciding(() => item.waitForData());
  answer(GRANTORS, {});
  // Loading continues because a decision is running, but the page now holds the empty item.
  // `showFailure` therefore finds another current item and doesn't call `leave`.
  leave();
  answer(OPTIONS, null);
  answer(QUEUE, { allRequests: [] });
  await deciding;
  await Promise.resolve();
  expect([warned.mock.calls.length, left.mock.calls.length]).toEqual([1, 0]);
});

// `waitForData` stands for a confirmed dialog, `showPendingFailure` for a cancelled one. Either
// way, the error that `load` held back must appear exactly once.
it.each(['waitForData', 'showPendingFailure'] as const)(
  'shows a loading error only after the decision dialog has closed, in %s',
  async (told) => {
    const { item, answer } = open();
    const { promise: closed, resolve: close } = Promise.withResolvers<void>();
    const deciding = item.whileDeciding(() => closed.then(async () => void (await item[told]())));
    answer(GRANTORS, null, 500);
    expect(warned).not.toHaveBeenCalled();
    close();
    await deciding;
    expect(warned.mock.calls).toEqual([['Something went wrong. Please try again later.(5)']]);
  },
);

it('shows a loading error only once while a decision is waiting', async () => {
  const { item, answer } = open();
  // The call marks the decision as waiting before its first `await`, so `load` leaves the error to
  // `waitForData`.
  const waiting = item.waitForData();
  answer(GRANTORS, null, 500);
  expect(await waiting).toBeUndefined();
  expect(warned.mock.calls).toEqual([['Something went wrong. Please try again later.(5)']]);
});

it('stops loading without a message when the user signs out', async () => {
  const { item, answer, http } = open();
  answer(GRANTORS, {});
  const waiting = item.waitForData();
  // Takes the pending options request off the list without answering it. The final `verify` then
  // proves that signing out started no further step.
  http.expectOne(() => true);
  signedOut.next();
  expect(await waiting).toBeUndefined();
  http.verify();
  expect(warned).not.toHaveBeenCalled();
});

it('proposes the stored account, and restores what the user typed until the item is done', () => {
  const { item, page, answer, http, enter, leave } = open();
  answer(GRANTORS, {});
  answer(OPTIONS, { isVirtual: true });
  // Typed before the proposed account arrives. The proposal may fill the untouched password, but
  // must not replace this user ID.
  item.virtualUserId.set('typed');
  answer(ACCOUNT, { userID: 'stored', password: 'secret' });
  expect([item.virtualUserId(), item.virtualPassword()]).toEqual(['typed', 'secret']);
  leave();
  expect(http.expectOne(() => true).cancelled).toBe(true);
  const left = page.item();
  expect([left.virtualUserId(), left.virtualPassword(), left.options()]).toEqual([
    '',
    '',
    undefined,
  ]);
  // Entering again builds a new item with the same draft key. No account has loaded yet, so
  // "typed" can only come from the draft, and clearing it leaves an empty field.
  enter();
  expect(page.item().virtualUserId()).toBe('typed');
  page.item().clearDraft();
  expect(page.item().virtualUserId()).toBe('');
});

it('summarizes the entered values, but not those that equal the proposed ones', () => {
  const { item, answer } = open();
  answer(GRANTORS, {});
  answer(OPTIONS, { isVirtual: true });
  item.virtualPassword.set('typed');
  // The ellipsis means that the proposed user ID is still unknown. Once the account has loaded, an
  // empty user ID reads "none" instead.
  expect(item.enteredText()).toBe('User ID: …, with the password that you typed');
  answer(ACCOUNT, { userID: 'stored', password: 'secret' });
  expect(item.enteredText()).toBe('User ID: stored, with the password that you typed');
  item.virtualPassword.set('secret');
  expect(item.enteredText()).toBe('');
  item.virtualUserId.set('');
  expect(item.enteredText()).toBe('User ID: none');
  item.virtualUserId.set('stored');
  const asset = { make: 'Slate', model: 'Four' } as AssetData;
  answer(ASSET, asset);
  // `enterAsset` keeps only the differences: `make` is unchanged and left out, the emptied `model`
  // counts as a change, and `serialNumber` is new.
  item.enterAsset({ ...asset, model: '', serialNumber: 'S-1' });
  expect(item.enteredText()).toBe('Model: none, Serial number: S-1');
  expect(item.asset()).toMatchObject({ make: 'Slate', model: '', serialNumber: 'S-1' });
});

it('completes a confirmed decision with the entered values after the user has left the page', async () => {
  const { item, answer, http, leave } = open();
  answer(GRANTORS, {});
  item.virtualPassword.set('typed');
  const known = vi.fn();
  const deciding = item.whileDeciding(() => item.waitForData().then(known));
  // `whileDeciding` has already begun, so leaving doesn't cancel the requests. In the reverse
  // order, loading would stop and the decision would get no data.
  leave();
  answer(OPTIONS, { isVirtual: true });
  answer(ACCOUNT, { userID: 'stored' });
  answer(ASSET, {});
  await deciding;
  expect(known.mock.lastCall).toMatchObject([
    { virtualUserId: 'stored', virtualPassword: 'typed', options: { isVirtual: true } },
  ]);
  http.verify();
});
