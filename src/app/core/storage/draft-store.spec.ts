import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { beforeEach, expect, it, vi } from 'vitest';
import { lastValueFrom, NEVER, throwError } from 'rxjs';
import { EventService } from '../events/event.service';
import { UtilityService } from '../feedback/utility.service';
import { NoResponse, Refusal } from '../http/refusal';
import { keepOnly } from '../testing/device.fixture';
import { DraftStore, savedDraft } from './draft-store';
import { storageFor } from './storage.service';

const displayErrorAlert = vi.fn();

beforeEach(() => {
  displayErrorAlert.mockClear();
  keepOnly();
  start();
});

function start() {
  TestBed.resetTestingModule();
  TestBed.configureTestingModule({
    providers: [
      provideRouter([{ path: '**', children: [] }]),
      { provide: UtilityService, useValue: { displayErrorAlert } },
    ],
  });
}

/** A page about somebody's accounts: all systems are proposed, once they are there. */
function open(about?: string, systems = signal<string[]>([])) {
  const choices = TestBed.runInInjectionContext(() => savedDraft(() => about));
  return {
    choices,
    systems: choices.field('systems', systems),
    reason: choices.field<string | undefined>('reason', () => 'Termination'),
    password: choices.field('password', () => '', { memoryOnly: true }),
    loaded: systems,
  };
}

it('shows what is proposed until somebody chooses, and then that, whatever comes late', () => {
  const page = open('tina');
  page.loaded.set(['Oracle', 'Mail']);
  expect(page.systems()).toEqual(['Oracle', 'Mail']);

  page.systems.update((all) => all.slice(1));
  page.reason.set(undefined);
  // A whole list may be gone through before the first is sent.
  for (let one = 0; one < 60; one++) open(`${one}`).systems.set([]);
  for (const isReloaded of [false, true]) {
    if (isReloaded) start();
    const next = open('tina');
    next.loaded.set(['Oracle', 'Mail', 'Chat']);
    expect([next.systems(), next.reason()]).toEqual([['Mail'], undefined]);
    expect(open('victor').reason()).toBe('Termination');
  }
});

it.each([
  ['it was carried out', () => open('tina').choices.clear()],
  ['it was begun anew', () => TestBed.inject(DraftStore).startNewDraft('tina')],
  ['the session ended', () => keepOnly()],
])('proposes again once %s, also on a page that stayed alive', async (_, end) => {
  const page = open('tina');
  page.reason.set('Layoff');
  end();
  await TestBed.inject(Router).navigateByUrl('/');
  expect([page.reason(), open('tina').reason()]).toEqual(['Termination', 'Termination']);
});

it('opens what is to be created once more after a lost answer, and remembers what a change may have done', async () => {
  const send = async (page: ReturnType<typeof open>, error: Error, isNew = false) => {
    page.reason.set('Layoff');
    await lastValueFrom(throwError(() => error).pipe(page.choices.trackResponse(isNew))).catch(
      () => 0,
    );
  };
  const begin = (about: string) => {
    TestBed.inject(DraftStore).startNewDraft(about);
    return open(about).reason();
  };
  await send(open('a group'), new NoResponse('Look before you try again.'), true);
  expect([begin('a group'), begin('a group')]).toEqual(['Layoff', 'Termination']);

  const change = open('tina');
  await send(change, new NoResponse('Look before you try again.'));
  await send(change, new Refusal('She has left already.'));
  expect(begin('tina')).toBe('Termination');
  expect(change.choices.unconfirmedValues('reason')).toEqual(['Layoff']);
});

it('takes an answer that a reload has cut off for a lost one, and stores no secret with it', () => {
  const page = open('tina');
  page.reason.set('Layoff');
  page.password.set('Harbor!2023');
  NEVER.pipe(page.choices.trackResponse()).subscribe();
  expect(JSON.stringify({ ...sessionStorage })).not.toContain('Harbor!2023');

  vi.spyOn(performance, 'timeOrigin', 'get').mockReturnValue(1);
  start();
  const next = open('tina').choices;
  expect(next.unconfirmedValues('reason')).toEqual(['Layoff']);
  open('tina');
  TestBed.tick();
  expect(displayErrorAlert).toHaveBeenCalledOnce();
});

it('keeps a secret in memory alone, and says when a reload has taken it', () => {
  const page = open('tina');
  page.password.set('Harbor!2023');
  page.reason.set('Layoff');
  expect([open('tina').password(), page.choices.wasLostOnReload('password')]).toEqual([
    'Harbor!2023',
    false,
  ]);
  expect(JSON.stringify({ ...sessionStorage, ...localStorage })).not.toContain('Harbor!2023');

  start();
  const next = open('tina');
  expect([next.password(), next.reason()]).toEqual(['', 'Layoff']);
  expect([
    next.choices.wasLostOnReload('password'),
    next.choices.wasLostOnReload('reason'),
  ]).toEqual([true, false]);
});

it('leaves no secret to whoever signs in next', async () => {
  open('tina').password.set('Harbor!2023');
  const stored = storageFor('choices').getItem('choices')!;
  TestBed.inject(EventService).loggedOut();
  keepOnly({ choices: stored });
  await TestBed.inject(Router).navigateByUrl('/');
  expect(open('tina').password()).toBe('');
});

it('holds what is chosen before it is known for whom on its page only', () => {
  const page = open();
  page.reason.set('Layoff');
  expect([page.reason(), open().reason()]).toEqual(['Layoff', 'Termination']);
});
