/*
 * Checks how long the input of a page is kept, and what is known about it after a failed or
 * interrupted request. Calling `open` twice with one key acts like leaving a page and returning,
 * since both pages share one `DraftStore`. Calling `start` acts like a reload: it discards the
 * services and their memory, but leaves the storage as it is.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { beforeEach, expect, it, vi } from 'vitest';
import { lastValueFrom, NEVER, throwError } from 'rxjs';
import { EventService } from '../events/event.service';
import { UtilityService } from '../feedback/utility.service';
import { NoResponse, Refusal } from '../http/refusal';
import { resetStorage } from '../testing/device.fixture';
import { DraftStore, savedDraft } from './draft-store';
import { storageFor } from './storage.service';

const displayErrorAlert = vi.fn();

beforeEach(() => {
  displayErrorAlert.mockClear();
  // The storage is emptied before a new store can read it.
  resetStorage();
  start();
});

function start() {
  TestBed.resetTestingModule();
  // The wildcard route lets any navigation succeed. The store reads the storage again when one
  // starts.
  TestBed.configureTestingModule({
    providers: [
      provideRouter([{ path: '**', children: [] }]),
      { provide: UtilityService, useValue: { displayErrorAlert } },
    ],
  });
}

/**
 * Opens a page about a user's accounts. By default, all systems are selected once they have loaded.
 */
function open(key?: string, systems = signal<string[]>([])) {
  // `savedDraft` injects services and creates an effect, so it needs an injection context. Without
  // a key, the function returns undefined, which turns storing off instead of choosing the page's
  // address.
  const draft = TestBed.runInInjectionContext(() => savedDraft(() => key));
  return {
    draft,
    systems: draft.field('systems', systems),
    reason: draft.field<string | undefined>('reason', () => 'Termination'),
    password: draft.field('password', () => '', { memoryOnly: true }),
    loaded: systems,
  };
}

it('a field shows its default until the user changes the value, and then keeps that value', () => {
  const page = open('tina');
  page.loaded.set(['Oracle', 'Mail']);
  expect(page.systems()).toEqual(['Oracle', 'Mail']);

  page.systems.update((all) => all.slice(1));
  // Undefined counts as an entered value. JSON reduces `{ value: undefined }` to `{}`, which is
  // still an entry, so 'Termination' doesn't come back after the reload.
  page.reason.set(undefined);
  // A user may fill in the drafts of a whole list before sending the first one.
  for (let one = 0; one < 60; one++) open(`${one}`).systems.set([]);
  for (const isReloaded of [false, true]) {
    if (isReloaded) start();
    const next = open('tina');
    // 'Chat' is new among the defaults, but the field keeps the entered ['Mail'].
    next.loaded.set(['Oracle', 'Mail', 'Chat']);
    expect([next.systems(), next.reason()]).toEqual([['Mail'], undefined]);
    expect(open('victor').reason()).toBe('Termination');
  }
});

it.each([
  ['the action was carried out', () => open('tina').draft.clear()],
  ['the user has started from scratch', () => TestBed.inject(DraftStore).startNewDraft('tina')],
  ['the session has ended', () => resetStorage()],
])(
  'a field shows its default again once %s, even on a page that was kept alive',
  async (_, end) => {
    const page = open('tina');
    page.reason.set('Layoff');
    end();
    // After `resetStorage`, the store still holds the draft in memory. It notices the change when
    // the navigation starts.
    await TestBed.inject(Router).navigateByUrl('/');
    expect([page.reason(), open('tina').reason()]).toEqual(['Termination', 'Termination']);
  },
);

it('after a request without a response, a new record opens with the entered values once, and an edited record reports them as unconfirmed', async () => {
  const send = async (page: ReturnType<typeof open>, error: Error, isNew = false) => {
    page.reason.set('Layoff');
    // `trackResponse` passes the error on, so it is caught here.
    await lastValueFrom(throwError(() => error).pipe(page.draft.trackResponse(isNew))).catch(
      () => 0,
    );
  };
  const begin = (key: string) => {
    TestBed.inject(DraftStore).startNewDraft(key);
    return open(key).reason();
  };
  await send(open('a group'), new NoResponse('Look before you try again.'), true);
  // The first start keeps the values and empties the list of unanswered requests. The second finds
  // that list empty and clears the values.
  expect([begin('a group'), begin('a group')]).toEqual(['Layoff', 'Termination']);

  const change = open('tina');
  await send(change, new NoResponse('Look before you try again.'));
  // The refusal removes its own request from the list but leaves the earlier unanswered one. So
  // 'Layoff' is reported once, not twice.
  await send(change, new Refusal('She has left already.'));
  expect(begin('tina')).toBe('Termination');
  expect(change.draft.unconfirmedValues('reason')).toEqual(['Layoff']);
});

it('a request that a reload has interrupted counts as unconfirmed, and its secrets are not stored', () => {
  const page = open('tina');
  page.reason.set('Layoff');
  page.password.set('Harbor!2023');
  // `NEVER` sends no response, so the draft stays marked as sent. Subscribing is what sets the
  // mark.
  NEVER.pipe(page.draft.trackResponse()).subscribe();
  expect(JSON.stringify({ ...sessionStorage })).not.toContain('Harbor!2023');

  // Both starts run in one process with the same `timeOrigin`. Another value makes the mark look
  // like that of an earlier page load.
  vi.spyOn(performance, 'timeOrigin', 'get').mockReturnValue(1);
  start();
  const next = open('tina').draft;
  expect(next.unconfirmedValues('reason')).toEqual(['Layoff']);
  // Two pages now watch the same draft. The first effect to run removes the mark, so the message
  // appears once.
  open('tina');
  TestBed.tick();
  expect(displayErrorAlert).toHaveBeenCalledOnce();
});

it('a secret is kept only in memory, and reported as lost after a reload', () => {
  const page = open('tina');
  page.password.set('Harbor!2023');
  page.reason.set('Layoff');
  expect([open('tina').password(), page.draft.wasLostOnReload('password')]).toEqual([
    'Harbor!2023',
    false,
  ]);
  expect(JSON.stringify({ ...sessionStorage, ...localStorage })).not.toContain('Harbor!2023');

  start();
  const next = open('tina');
  // The storage still has the key of the password, but the new store has no secret for it. That
  // difference is what `wasLostOnReload` reports.
  expect([next.password(), next.reason()]).toEqual(['', 'Layoff']);
  expect([next.draft.wasLostOnReload('password'), next.draft.wasLostOnReload('reason')]).toEqual([
    true,
    false,
  ]);
});

it('a secret is not available to the next user', async () => {
  open('tina').password.set('Harbor!2023');
  const stored = storageFor('drafts').getItem('drafts')!;
  TestBed.inject(EventService).loggedOut();
  // Puts the draft back together with the key of its secret. The field can then be empty only
  // because the logout cleared the secrets from memory.
  resetStorage({ drafts: stored });
  await TestBed.inject(Router).navigateByUrl('/');
  expect(open('tina').password()).toBe('');
});

it('a value that is entered before the user or record is known stays on its page', () => {
  const page = open();
  // Without a key, the value is set on the field's own signal and doesn't reach the store.
  page.reason.set('Layoff');
  expect([page.reason(), open().reason()]).toEqual(['Layoff', 'Termination']);
});
