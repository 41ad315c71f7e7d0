/*
 * Tests how `RequestPresence` adds, renews and removes the signed-in user's entry in the viewers
 * document of a request. `open` replaces the document store and the session with fakes, creates a
 * page and enters it. Each test then delivers documents or advances the fake clock, and compares
 * the recorded writes. Reading the writes also empties the record, so each check covers only what
 * happened since the previous one.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { beforeEach, expect, it, vi } from 'vitest';
import { CloudDocumentStore } from '../../../core/cloud-store/cloud-document-store';
import { EventService } from '../../../core/events/event.service';
import { AuthService } from '../../../core/session/auth.service';
import { RequestPresence } from './request-presence';

@Component({ template: '' })
class Page {
  /**
   * Created in a field initializer, where `inject` is available.
   */
  readonly presence = new RequestPresence(() => 7);
}

const START = 1_000_000_000;
const SETTINGS = 'approver-viewers/main';
const REQUEST = `${SETTINGS}/requestid/7`;
/**
 * Builds a stored entry from domain, user ID, GUID and time in milliseconds. For example,
 * `view('nora', 1)` ends in 1000001000.
 */
const view = (userId: string, secondsLater = 0, guid = userId) =>
  `HARBOR\\${userId}\\${guid}\\${START + secondsLater * 1000}`;

beforeEach(() => {
  vi.useFakeTimers({ now: START });
  // Vitest runs the returned function after each test.
  return () => vi.useRealTimers();
});

/**
 * Opens a page on which Nora views request 7. The document store emits when the test calls
 * `deliver`.
 */
function open({ isRefused = false, guid = 'nora' } = {}) {
  // A `Subject` doesn't replay values, so a delivery only reaches a page that has already been
  // entered.
  const requests = new Subject<object[]>();
  const settings = new Subject<object | undefined>();
  const written: [path: string, fields?: object][] = [];
  const write = (path: string, fields?: object) => {
    // Recorded before the refusal, so that tests can also count refused attempts.
    written.push([path, fields]);
    return isRefused ? Promise.reject(new Error('Refused')) : Promise.resolve();
  };
  const store = {
    collection: () => requests,
    document: () => settings,
    replace: write,
    delete: write,
  };
  const user = { UserPrimaryDomain: 'HARBOR', UserId: 'nora', UserGUID: guid || undefined };
  // Only the host name, "main", ends up in the document paths. The port and the path of the
  // address don't.
  const auth = { baseUrl: 'https://main:8443/vond', getDecodedUserData: () => user };
  TestBed.configureTestingModule({
    providers: [
      { provide: CloudDocumentStore, useValue: store },
      { provide: AuthService, useValue: auth },
    ],
  });
  const fixture = TestBed.createComponent(Page);
  const tell = (type: string) =>
    (fixture.nativeElement as HTMLElement).dispatchEvent(new Event(type));
  tell('ionViewWillEnter');
  // Even with 0 seconds, this lets pending promise callbacks run.
  const wait = (seconds = 0) => vi.advanceTimersByTimeAsync(seconds * 1000);
  return {
    auth,
    wait,
    enter: () => tell('ionViewWillEnter'),
    leave: () => tell('ionViewWillLeave'),
    others: () => fixture.componentInstance.presence.currentViews().map((one) => one.stringView),
    /** Returns the writes since the previous call. */
    writes: () => written.splice(0),
    deliver: (...views: string[]) => {
      requests.next(views.length ? [{ id: '7', views }] : []);
      return wait();
    },
    deliverSettings: (document?: object) => {
      settings.next(document);
      return wait();
    },
  };
}

/**
 * `lastViewed` comes from the fake clock, so call this at the same fake time as the expected
 * write.
 */
const documentOf = (...views: string[]) => [REQUEST, { id: '7', lastViewed: new Date(), views }];

it('adds the user once the other viewers have loaded, and keeps the other viewers', async () => {
  const { deliver, leave, others, wait, writes } = open();
  await wait(1);
  expect(writes()).toEqual([]);
  const namesake = view('nora', 1, 'other');
  // One second has passed, so the entry of "gone" is 301 seconds old and exceeds the threshold of
  // 300. "broken" lacks a GUID and a time. The namesake differs from the signed-in user only by
  // GUID and must be kept.
  await deliver(view('gone', -300), 'HARBOR\\broken', view('paul'), namesake);
  expect(others()).toEqual(['HARBOR\\paul', 'HARBOR\\nora']);
  expect(writes()).toEqual([documentOf(view('paul'), namesake, view('nora', 1))]);
  leave();
  expect(writes()).toEqual([documentOf(view('paul'), namesake)]);
  // Covers two renewal periods of 300 seconds, to show that leaving stops the renewal.
  await wait(600);
  expect(writes()).toEqual([]);
});

it('writes nothing if the user leaves before the viewers have loaded', () => {
  const { leave, writes } = open();
  leave();
  expect(writes()).toEqual([]);
});

it('adds the user again immediately after another client has removed them', async () => {
  const { deliver, writes } = open();
  await deliver();
  await deliver(view('nora'));
  expect(writes()).toHaveLength(1);
  await deliver(view('paul'));
  expect(writes()).toEqual([documentOf(view('paul'), view('nora'))]);
});

it('recognizes the entry of a user without a GUID', async () => {
  const { deliver, others, writes } = open({ guid: '' });
  await deliver();
  // Delivers the entry exactly as it was written, so the test doesn't depend on how a missing GUID
  // is stored.
  const [[, stored]] = writes();
  await deliver(...(stored as { views: string[] }).views);
  expect([others(), writes()]).toEqual([[], []]);
});

it('writes again only at the next renewal after a refused write', async () => {
  const { deliver, deliverSettings, wait, writes } = open({ isRefused: true });
  // The settings lack a threshold, which triggers a write of the default. Repeating the deliveries
  // shows that neither refused write is attempted again.
  for (let round = 0; round < 3; round++) {
    await deliverSettings({ note: 'kept' });
    await deliver();
  }
  expect(writes()).toEqual([
    [SETTINGS, { note: 'kept', viewTimeSecondsThreshold: 300 }],
    documentOf(view('nora')),
  ]);
  await wait(300);
  expect(writes()).toEqual([documentOf(view('nora', 300))]);
});

it.each([
  [20, 20],
  [0, 300],
])(
  'with a threshold of %i seconds, renews the entry every %i seconds',
  async (viewTimeSecondsThreshold, period) => {
    const { deliver, deliverSettings, wait, writes } = open();
    await deliverSettings({ viewTimeSecondsThreshold });
    await deliver();
    // With a threshold of 20, only the first entry has been written after 19 seconds. The renewal
    // follows in the 20th second. A threshold of 0 means that entries never expire, yet they are
    // renewed every 300 seconds.
    await wait(period - 1);
    expect(writes()).toHaveLength(1);
    await wait(1);
    expect(writes()).toHaveLength(1);
  },
);

it('removes the user at sign-out, and uses other documents for another company', async () => {
  const { auth, deliver, enter, writes } = open();
  await deliver();
  writes();
  // Changed before the sign-out, to show that the entry is still removed from the first company's
  // document.
  auth.baseUrl = 'https://other/vond';
  TestBed.inject(EventService).loggedOut();
  expect(writes()).toEqual([[REQUEST, undefined]]);
  enter();
  await deliver();
  expect(writes().map(([path]) => path)).toEqual(['approver-viewers/other/requestid/7']);
});
