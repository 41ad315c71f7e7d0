/*
 * Checks how `pageResource` loads data for a page: which requests it sends, which state, value and
 * failure text it exposes, and when it reports an error. A small component holds two resources
 * whose parameters are signals. The tests change these signals, answer the requests through the
 * testing backend, and raise Ionic's page events by hand.
 */
import { HttpClient, provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { Component, inject, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';
import { beforeEach, expect, it, vi } from 'vitest';
import { UtilityService } from '../feedback/utility.service';
import { AppMessages } from '../constants/app-messages';
import { pageResource } from './page-resource';

@Component({ selector: 'app-person', template: '' })
class PersonPage {
  private readonly http = inject(HttpClient);
  /**
   * Starts undefined, so `own` has no ID to load until a test sets one.
   */
  readonly self = signal<{ id: string } | undefined>(undefined);
  readonly own = pageResource({
    params: this.self,
    load: ({ id }) => this.http.get<{ name: string }>(`/own/${id}`),
    hidesErrorDialog: true,
  });
  readonly id = signal<string | undefined>('anna');
  readonly person = pageResource({
    params: this.id,
    load: (id) => this.http.get<{ name: string }>(`/${id}`),
  });
}

let told: string[];
beforeEach(() => {
  TestBed.configureTestingModule({
    providers: [provideHttpClient(), provideHttpClientTesting(), provideIonicAngular()],
  });
  told = [];
  // Records each message and calls `onClosed` at once, as if the user had closed the dialog
  // immediately.
  vi.spyOn(TestBed.inject(UtilityService), 'displayErrorAlert').mockImplementation(
    async (text, onClosed) => {
      told.push(text);
      await onClosed?.();
    },
  );
});

function open() {
  const fixture = TestBed.createComponent(PersonPage);
  const server = TestBed.inject(HttpTestingController);
  const { id, person, self, own } = fixture.componentInstance;
  return {
    id,
    person,
    self,
    own,
    server,
    // Signal changes lead to a request when effects run, so tick first. `expectOne` also fails if
    // the same path was requested twice.
    asked: (path: string) => (TestBed.tick(), server.expectOne(path)),
    raise: (type: string) => (fixture.nativeElement as HTMLElement).dispatchEvent(new Event(type)),
  };
}

it("one user's record is never shown for another, however late it arrives", () => {
  const { id, person, asked } = open();
  asked('/anna').flush({ name: 'Anna' });
  expect(person.value()).toEqual({ name: 'Anna' });

  id.set('ben');
  // Checked without a tick: the old record must be gone as soon as the ID changes, not when the
  // next request starts.
  expect([person.state(), person.value()]).toEqual(['loading', undefined]);
  const late = asked('/ben');
  // No tick follows, so the request for Ben is still open and can be answered although the page
  // already wants Cora.
  id.set('cora');
  late.flush({ name: 'Ben' });
  expect(person.value()).toBeUndefined();
  asked('/cora').flush({ name: 'Cora' });
  expect(person.value()).toEqual({ name: 'Cora' });
});

it.each([
  [null, 200, AppMessages.SOMETHING_WENT_WRONG],
  ['<html>', 200, AppMessages.SOMETHING_WENT_WRONG],
  [{}, 403, AppMessages.YOU_DO_NOT_HAVE_PERMISSION_TO_PERFORM],
])(
  'the response %j with status %i is a failure, is reported once, and can be retried',
  (body, status, text) => {
    const { person, asked } = open();
    asked('/anna').flush(body, { status, statusText: '-' });
    TestBed.tick();
    expect([person.state(), person.failure(), told]).toEqual(['failed', text, [text]]);

    person.reload();
    expect(person.state()).toBe('loading');
    // An empty list is a valid response, unlike the null and HTML bodies above.
    asked('/anna').flush([]);
    expect([person.state(), person.failure()]).toEqual(['ready', '']);
  },
);

it('data is loaded once per visit, and not for a page that the user has left', () => {
  const { id, asked, raise, server } = open();
  const first = asked('/anna');
  // The first request is already running when the page enters, so entering must neither cancel nor
  // repeat it.
  raise('ionViewWillEnter');
  TestBed.tick();
  expect(first.cancelled).toBe(false);

  raise('ionViewWillLeave');
  expect(first.cancelled).toBe(true);
  // A change while the page is left sends nothing. The request for Ben follows when the user
  // returns.
  id.set('ben');
  TestBed.tick();
  server.expectNone('/ben');
  raise('ionViewWillEnter');
  asked('/ben');
});

it("equal parameters don't load the data again, because each refusal that renews them would start another request", () => {
  const { own, self, asked, server } = open();
  self.set({ id: 'anna' });
  asked('/own/anna').flush({}, { status: 401, statusText: '-' });
  // A new object with the same content. Signals compare objects by identity, so this counts as a
  // change unless the contents are compared.
  self.set({ id: 'anna' });
  TestBed.tick();
  server.expectNone('/own/anna');
  expect(own.state()).toBe('failed');

  self.set({ id: 'ben' });
  asked('/own/ben').flush({ name: 'Ben' });
  expect(own.value()).toEqual({ name: 'Ben' });
});
