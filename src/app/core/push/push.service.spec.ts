/*
 * Checks how PushService turns incoming push messages into dialogs, toasts, stored notifications
 * and decisions, on a phone and in a browser. The gateway, the device shell and the cloud store
 * are replaced by small objects, and HTTP calls wait in HttpTestingController. A test calls setUp,
 * lets setUpFCM pass its handlers to the gateway, and then calls these handlers directly, as if a
 * message had arrived. Results are read from the page, localStorage, the HTTP calls and the shared
 * registry array.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { provideIonicAngular } from '@ionic/angular/provide';
import { of } from 'rxjs';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { PhoneShell } from '../device/phone-shell';
import { decisionDraftKey } from '../api/approver/request-decisions';
import { CloudDocumentStore } from '../cloud-store/cloud-document-store';
import type { DocumentQuery, Fields } from '../cloud-store/document-query';
import { RecordChanges } from '../events/record-changes';
import { DraftStore } from '../storage/draft-store';
import { PushGateway } from './push-gateway';
import type { PushData, PushHandlers } from './push-provider';
import { PushService } from './push.service';
import { eventually } from '../testing/eventually.fixture';

const user = {
  UserId: 'nora',
  UserPrimaryDomain: 'HARBOR',
  UserGUID: 'g-1',
  UserEmail: 'N@x.test',
};
/**
 * decodeAccessToken reads only the part between the two dots and checks no signature, so the
 * header and the signature can stay empty.
 */
const accessToken = `.${btoa(JSON.stringify(user))}.`;

/**
 * Handlers of the latest listen call. On a phone, logout replaces them, so the same message takes
 * another path afterwards.
 */
let handlers: Partial<PushHandlers>;
let registry: Fields[];

function setUp(isPhone: boolean) {
  localStorage.clear();
  // afterEach closes only dialogs. A toast left by an earlier browser test has the same text and
  // would satisfy the next one.
  document.querySelectorAll('ion-toast').forEach((one) => one.remove());
  localStorage.setItem('baseUrl', 'https://main.test');
  localStorage.setItem('accessToken', accessToken);
  localStorage.setItem('loggedIn', 'true');
  registry = [];
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(),
      provideHttpClientTesting(),
      provideIonicAngular({ animated: false, useSetInputAPI: true }),
      provideRouter([]),
      {
        provide: PhoneShell,
        useValue: { isPhone, device: () => Promise.resolve({ identifier: 'phone-1' }) },
      },
      {
        provide: PushGateway,
        useValue: {
          getToken: () => Promise.resolve('token-1'),
          subscribeTo: () => Promise.resolve(),
          listen: (given: Partial<PushHandlers>) => Promise.resolve((handlers = given)),
          clearShown: () => Promise.resolve(),
        },
      },
      {
        provide: CloudDocumentStore,
        useValue: {
          // Treats each condition as an equality, whatever its operator. Reads the variable at
          // call time, so it also finds rows that a test assigns after setUp.
          collection: (_path: string, { where = [] }: DocumentQuery) =>
            of(registry.filter((one) => where.every(([field, , value]) => one[field] === value))),
          // The ID uses the length before the push, so the first row in an empty registry becomes
          // new-0.
          add: (_path: string, fields: Fields) =>
            Promise.resolve(registry.push({ ...fields, id: `new-${registry.length}` })),
          delete: (path: string) =>
            Promise.resolve(
              (registry = registry.filter(({ id }) => path !== `users/${String(id)}`)),
            ),
        },
      },
    ],
  });
  return TestBed.inject(PushService);
}

/**
 * Passes no notification part. That suits the phone's handler, but onReceiveMsg, which browsers
 * use, ignores such messages.
 */
const receive = (data: PushData) => handlers.received?.({ data });
const dialog = () =>
  eventually(() => {
    const texts = document.querySelectorAll('ion-modal :is(h2, p)');
    return texts.length ? [...texts].map((one) => one.textContent).join('. ') : expect.fail();
  });

// A message that is already displayed isn't shown again, so close all dialogs.
afterEach(() =>
  Promise.all(Array.from(document.querySelectorAll('ion-modal'), (modal) => modal.dismiss())),
);

describe('a phone', () => {
  it.each([
    ['3', 'You have 3 new requests. Do you want to see the requests now?'],
    ['1', 'You have 1 new request. Do you want to see the request now?'],
    ['{"id":7}', 'You have 1 new request. Do you want to see the request now?'],
  ])('offers to open new requests: %s', async (data, text) => {
    // Must be awaited, because the handlers are only set once setUpFCM has called listen.
    await setUp(true).setUpFCM(true);
    receive({ notificationType: 'request', data });
    expect(await dialog()).toContain(text);
  });

  it('announces further requests in the open dialog, which then opens the inbox', async () => {
    await setUp(true).setUpFCM(true);
    // The router has no routes, so a real navigation to the inbox would fail.
    const open = vi.spyOn(TestBed.inject(Router), 'navigateByUrl').mockResolvedValue(true);
    receive({ notificationType: 'request', data: '{"id":7}' });
    expect(await dialog()).toContain('You have 1 new request.');
    receive({ notificationType: 'request', data: '{"id":8}' });
    // The counts add up in the open dialog: 1 for request 7, 1 for request 8 and 3 here make 5.
    // The update also drops the reference to request 7, so "Yes" opens the inbox instead of that
    // request.
    receive({ notificationType: 'request', data: '3' });
    await eventually(async () => expect(await dialog()).toContain('You have 5 new requests.'));
    expect(document.querySelectorAll('ion-modal')).toHaveLength(1);
    document.querySelector<HTMLElement>('ion-modal ion-button:last-child')!.click();
    await eventually(() => expect(open).toHaveBeenCalledWith('/approver/requests'));

    // The count starts again at 1 instead of reaching 6, because announceRequests discards its
    // signal once the dialog has been answered.
    receive({ notificationType: 'request', data: '{"id":9}' });
    await eventually(async () => expect(await dialog()).toContain('You have 1 new request.'));
  });

  it('stores a request for the next sign-in if nobody is signed in', async () => {
    // The phone's handlers follow this argument, not the stored loggedIn flag, which setUp has set
    // to true.
    await setUp(true).setUpFCM(false);
    receive({ notificationType: 'request', data: '3' });
    expect(localStorage).toMatchObject({
      redirectForNotification: 'approver/requests',
      notificationType: 'request',
      notificationData: '3',
    });
    expect(document.querySelector('ion-modal')).toBeNull();
  });

  it('after a logout, reports that a decision was not sent, and stores new requests for their user', async () => {
    const push = setUp(true);
    await push.setUpFCM(true);
    // Swaps in the handlers for a signed-out phone. It leaves the access token in localStorage, so
    // only the swapped handlers keep the decision from being sent.
    await push.logout();
    receive({ action: 'approve', textInput: 'Fine', data: '{"id":7}' });
    TestBed.inject(HttpTestingController).expectNone(({ url }) => url.includes('requestdecision'));
    expect(await dialog()).toContain("Request 7. This request wasn't decided");
    // The person is the domain and user ID in lower case. It lets the next sign-in tell whether
    // the stored request belongs to that user.
    receive({ notificationType: 'request', data: '{"id":7}' });
    expect(localStorage).toMatchObject({
      notificationData: '{"id":7}',
      notificationPerson: 'harbor/nora',
    });
  });

  it.each([
    [{ responseCode: 0 }, 'Denied. Request 7\nYour request was successfully executed.'],
    [{ responseCode: -1 }, 'Something went wrong.'],
    [{ responseCode: -5, ticketId: 12 }, 'Your request was successfully executed.'],
    [null, 'Something went wrong.'],
  ])('sends a decision from the notification, with the response %j', async (reply, text) => {
    await setUp(true).setUpFCM(true);
    const http = TestBed.inject(HttpTestingController);
    const left = vi.fn();
    TestBed.inject(RecordChanges).changed.subscribe(left);
    // An action other than approve or deny is dropped, even with a text. If it were sent too,
    // expectOne below would find two calls and fail.
    receive({ action: 'snooze', textInput: 'Later', data: '{"id":7}' });
    receive({ action: 'deny', textInput: 'Not needed', data: '{"id":7}' });
    const sent = http.expectOne(({ url }) => url.includes('/7/requestdecision'));
    expect(sent.request.body).toMatchObject({
      requestId: 7,
      decision: 'deny',
      comment: 'Not needed',
    });
    sent.flush(reply);
    expect(await dialog()).toContain(text);
    const isDone = text.includes('success');
    // The reply with code -5 and a ticketId counts as a success, but the change is reported as
    // queued. Code 0 has no ticketId, so isQueued is false. Failures report no change at all.
    const isQueued = !!reply && 'ticketId' in reply;
    const removed = { rows: [{ kind: 'request', id: 7 }], isQueued };
    expect(left.mock.calls).toEqual(isDone ? [[removed]] : []);
  });

  it("does not approve from the notification if the user has set dates on the request's page", async () => {
    await setUp(true).setUpFCM(true);
    TestBed.inject(DraftStore).set(decisionDraftKey({ id: 7 }), 'schedule', {}, false);
    receive({ action: 'approve', textInput: 'Fine', data: '{"id":7}' });
    expect(await dialog()).toContain('with the dates you chose');
    const http = TestBed.inject(HttpTestingController);
    http.expectNone((sent) => sent.url.includes('requestdecision'));
    // The draft belongs to request 7 only, so the approval of request 8 is sent at once, without a
    // dialog.
    receive({ action: 'approve', textInput: 'Fine', data: '{"id":8}' });
    http.expectOne((sent) => sent.url.includes('/8/requestdecision'));
  });
});

describe('a browser', () => {
  const notification = { title: 'Passgate', body: 'Something happened' };

  // The argument has no effect in a browser, where onReceiveMsg checks the sign-in state for each
  // message instead.
  beforeEach(() => setUp(false).setUpFCM(true));

  it.each<[string, PushData]>([
    ['an unknown kind', { notificationType: 'party', data: '{"id":1}' }],
    ['data that is not JSON', { notificationType: 'report', data: '{' }],
    ['no record', { notificationType: 'request', data: 'null' }],
    ['the result of a request', { notificationType: 'request-history', data: '{"id":1}' }],
  ])('only shows the text of a message with %s', async (_kind, data) => {
    handlers.received?.({ notification, data });
    const toast = await eventually(() => document.querySelector('ion-toast') ?? expect.fail());
    // promptToast shows only the body, so the title "Passgate" doesn't appear.
    expect(toast.message).toBe('Something happened');
    expect(document.querySelector('ion-modal')).toBeNull();
  });
});

it('a device is registered for the user who signed in last, until they sign out', async () => {
  const push = setUp(false);
  // Assigned after setUp, which empties the registry. The row gives this device's token to another
  // user.
  registry = [{ id: 'old', firebaseToken: 'token-1', userGUID: 'g-0' }];
  await push.setUpFCM(true);
  // setUpFCM has already registered the new token, so this repeats the registration. There must
  // still be exactly one row, and the other user's row must be gone.
  await push.checkFirebaseToken('token-1', user);
  expect(registry).toMatchObject([{ userGUID: 'g-1', userEmail: 'n@x.test', platform: 'Desktop' }]);
  await push.clearFirebaseToken();
  expect(registry).toEqual([]);
  // The token itself stays stored. As takeToken then sees no new token, the next registration has
  // to come from a call of checkFirebaseToken.
  expect(localStorage.getItem('firebaseToken')).toBe('token-1');
});
