/*
 * Checks that `pageAction` runs one task at a time and blocks repeated presses until the follow-up
 * of an action, a message or the next page, has opened. Each test creates the action in an
 * injection context, passes tasks to `run`, and reads the result: the task's value, or undefined
 * if it was ignored, failed or canceled. Real dialogs and navigations are used where their opening
 * time matters.
 */
import type { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { provideIonicAngular } from '@ionic/angular/provide';
import { of, Subject } from 'rxjs';
import { expect, it, vi } from 'vitest';
import { UtilityService } from '../feedback/utility.service';
import { pageAction } from './page-action';

it('a second press is ignored, a failure is reported, and the next press works', async () => {
  TestBed.configureTestingModule({ providers: [provideIonicAngular()] });
  // The mock opens no dialog, so no opening message blocks the last press of this test.
  const told = vi.spyOn(TestBed.inject(UtilityService), 'displayErrorAlert').mockResolvedValue();
  const send = TestBed.runInInjectionContext(pageAction);
  const answer = new Subject<string>();
  const call = vi.fn(() => answer);

  // Not awaited, because the answer is still open. `run` sets its busy flag before it first waits,
  // so the second press is turned away without calling the task.
  const first = send.run(call);
  expect(await send.run(call)).toBeUndefined();
  expect([send.isBusy(), call.mock.calls.length]).toEqual([true, 1]);

  answer.error(new Error('cut'));
  expect(await first).toBeUndefined();
  expect(told).toHaveBeenCalledOnce();
  expect(await send.run(() => Promise.resolve('saved'))).toBe('saved');
});

it('work that is canceled ends without a message, and the next task works', async () => {
  TestBed.configureTestingModule({ providers: [provideIonicAngular()] });
  const sender = TestBed.runInInjectionContext(pageAction);
  const call = new Subject<string>();
  const onFailure = vi.fn();

  const result = sender.run(() => call, onFailure);
  // Canceling completes the stream before it has a value, so `firstValueFrom` rejects. `run` must
  // tell this rejection from a real failure, or the user would get an error message after leaving.
  sender.cancel();

  expect(call.observed).toBe(false);
  expect(await result).toBeUndefined();
  expect(onFailure).not.toHaveBeenCalled();
  expect(await sender.run(() => of('next'))).toBe('next');
});

it('nothing is sent again while the message about the outcome is opening', async () => {
  TestBed.configureTestingModule({
    providers: [provideIonicAngular({ animated: false, useSetInputAPI: true })],
  });
  const sender = TestBed.runInInjectionContext(pageAction);
  const call = vi.fn(() => of('done'));

  await sender.run(call);
  // Opened after the action ended, so it counts as the message about this action and blocks `run`
  // until it's open.
  const shown = TestBed.inject(UtilityService).displaySuccessAlert('Saved.', false);
  expect(await sender.run(call)).toBeUndefined();
  await shown;
  expect(await sender.run(call)).toBe('done');
});

it("the next step isn't delayed by a message about something else", async () => {
  TestBed.configureTestingModule({
    providers: [provideIonicAngular({ animated: false, useSetInputAPI: true })],
  });
  const sender = TestBed.runInInjectionContext(pageAction);

  // Opened before the action ends, so the check that `run` creates at its end ignores it. The
  // second `run` would return undefined otherwise.
  const shown = TestBed.inject(UtilityService).displaySuccessAlert('Approved.', false);
  expect(await sender.run(() => of('looked up'))).toBe('looked up');
  expect(await sender.run(() => of('sent'))).toBe('sent');
  await shown;
});

it('nothing is sent again while the next page is opening', async () => {
  // The route's component stays pending until `resolve` is called, which keeps the navigation
  // running for as long as the test needs.
  const { promise, resolve } = Promise.withResolvers<Type<unknown>>();
  const routes = [{ path: 'results', loadComponent: () => promise }];
  TestBed.configureTestingModule({ providers: [provideIonicAngular(), provideRouter(routes)] });
  const sender = TestBed.runInInjectionContext(pageAction);
  const call = vi.fn(() => of('done'));

  await sender.run(call);
  expect(sender.isBusy()).toBe(false);
  const results = TestBed.inject(Router).navigateByUrl('/results');
  expect(await sender.run(call)).toBeUndefined();
  expect([sender.isBusy(), call.mock.calls.length]).toEqual([true, 1]);

  resolve(class {});
  // Whether the navigation succeeds doesn't matter here. Once it's over, the action is no longer
  // busy.
  await results.catch(() => undefined);
  expect(sender.isBusy()).toBe(false);
});

it('a user who has left the page reads a refusal as plain text instead of markup', async () => {
  const providers = [provideIonicAngular(), provideRouter([{ path: '**', children: [] }])];
  TestBed.configureTestingModule({ providers });
  const told = vi.spyOn(TestBed.inject(UtilityService), 'displayErrorAlert').mockResolvedValue();
  const sender = TestBed.runInInjectionContext(pageAction);
  await sender.run(() => TestBed.inject(Router).navigateByUrl('/elsewhere'));
  // The context of the last action belongs to the page before the navigation, so a dialog replaces
  // the callback. Text and details are joined with line breaks, `<br/>` becomes another one, and
  // the bold tags are dropped.
  sender.showRefusal(vi.fn(), 'The account<br/>is sealed.', { details: ['Ask <b>us</b>.'] });
  expect(told.mock.lastCall?.[0]).toBe('The account\nis sealed.\nAsk us.');
});
