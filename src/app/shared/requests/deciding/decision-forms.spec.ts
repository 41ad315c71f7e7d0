import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { provideRouter } from '@angular/router';
import { provideIonicAngular } from '@ionic/angular/provide';
import { expect, it, vi } from 'vitest';
import { EventService } from '../../../core/events/event.service';
import { RecordChanges, type RecordChange } from '../../../core/events/record-changes';
import { DialogService } from '../../../core/feedback/dialog.service';
import { UtilityService } from '../../../core/feedback/utility.service';
import { DecisionForms, type DecisionForm } from './decision-forms';
import type { DecisionSubject } from './decision-subject';

const about = (...ids: number[]): DecisionSubject => ({
  title: 'VPN Access',
  lines: [],
  rows: ids.map((id) => ({ kind: 'request', id })),
});
const request = about(1);

/** The next dialog, and what the request's own begins with after that was cancelled. */
type Next = { heading?: string; subject?: DecisionSubject; then?: string };
it.each<[string, string, (forms: DecisionForms) => unknown, Next?]>([
  ['what was entered', 'As discussed', () => undefined],
  ['nothing after a success', '', (forms) => forms.forget(request)],
  ['nothing on another page', '', () => TestBed.inject(Router).navigateByUrl('/other')],
  ['nothing after a sign-out', '', () => TestBed.inject(EventService).loggedOut()],
  ['nothing for another request', '', () => undefined, { subject: about(2), then: 'As discussed' }],
  ['nothing where another request has joined', '', () => undefined, { subject: about(1, 2) }],
  ['nothing for another decision', '', () => undefined, { heading: 'Approve Action' }],
])('begins again with %s', async (_, comment, meanwhile, next = {}) => {
  const { heading = 'Deny Action', subject = request, then = '' } = next;
  TestBed.configureTestingModule({
    providers: [provideIonicAngular(), provideRouter([{ path: '**', children: [] }])],
  });
  const forms = TestBed.inject(DecisionForms);
  const dialog = vi.spyOn(TestBed.inject(DialogService), 'ask');
  const load = () => Promise.reject(new Error('Not opened here'));
  const shown = () => (dialog.mock.lastCall![2] as { form: DecisionForm }).form;

  dialog.mockImplementationOnce(() => {
    shown().comment.set('As discussed');
    return Promise.resolve({ isConfirmed: true });
  });
  await forms.ask('Deny Action', request, load, {});
  await meanwhile(forms);

  dialog.mockResolvedValue(undefined);
  await forms.ask(heading, subject, load, {});
  expect(shown().comment()).toBe(comment);
  await forms.ask('Deny Action', request, load, {});
  expect(shown().comment()).toBe(then);
});

it('keeps what was entered for whoever was called away, but not for the next person', async () => {
  TestBed.configureTestingModule({
    providers: [provideIonicAngular(), provideRouter([{ path: '**', children: [] }])],
  });
  const forms = TestBed.inject(DecisionForms);
  const [events, router] = [TestBed.inject(EventService), TestBed.inject(Router)];
  const load = () => Promise.reject(new Error('Not opened here'));
  let found: string | undefined;
  const open = (leave: () => unknown) => {
    vi.spyOn(TestBed.inject(DialogService), 'ask').mockImplementation(async (...dialog) => {
      const { comment } = (dialog[2] as { form: DecisionForm }).form;
      found = comment();
      comment.set('As discussed');
      await leave();
      return undefined;
    });
    return forms.ask('Deny Action', request, load, {});
  };
  await open(() => router.navigateByUrl('/message'));
  await router.navigateByUrl('/inbox');
  await open(() => {
    events.loggedOut();
    return router.navigateByUrl('/login');
  });
  expect(found).toBe('As discussed');
  await open(() => undefined);
  expect(found).toBe('');
});

it.each<[string, RecordChange, number]>([
  ['drops the decision on what another tab has decided', { rows: [{ kind: 'request', id: 1 }] }, 1],
  ['keeps it when another request was decided', { rows: [{ kind: 'request', id: 2 }] }, 0],
  [
    'keeps it when the request was only marked',
    { rows: [{ kind: 'request', id: 1 }], change: { read: true } },
    0,
  ],
])('%s', async (_, news, warnings) => {
  TestBed.configureTestingModule({ providers: [provideIonicAngular(), provideRouter([])] });
  const warn = vi.spyOn(TestBed.inject(UtilityService), 'ask').mockResolvedValue(undefined);
  vi.spyOn(TestBed.inject(DialogService), 'ask').mockImplementation(() => {
    TestBed.inject(RecordChanges).publish(news);
    return Promise.resolve({ isConfirmed: true });
  });
  const load = () => Promise.reject(new Error('Not opened here'));
  const subject = { ...request, rows: [{ kind: 'request', id: 1 }] } satisfies DecisionSubject;
  const answer = await TestBed.inject(DecisionForms).ask('Deny Action', subject, load, {});
  expect([!answer, warn.mock.calls.length]).toEqual([!!warnings, warnings]);
});
