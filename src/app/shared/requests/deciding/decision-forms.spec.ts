/*
 * Checks which input `DecisionForms` hands to the next decision dialog, and when it withholds an
 * answer. The service, router and events are real, but `DialogService.ask` is replaced by a spy,
 * so no dialog is rendered. The tests read and fill the form that the service passes to the spy,
 * and the spy's result stands for confirming or canceling.
 */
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

/**
 * The title is the same for all IDs, because stored input is matched by heading and `rows` only.
 */
const about = (...ids: number[]): DecisionSubject => ({
  title: 'VPN Access',
  lines: [],
  rows: ids.map((id) => ({ kind: 'request', id })),
});
const request = about(1);

/**
 * Next dialog to open. `then` is the comment that the first dialog restores after the next one was
 * canceled.
 */
type Next = { heading?: string; subject?: DecisionSubject; then?: string };
// `meanwhile` runs between the first and the second dialog. With `about(1, 2)`, the stored rows
// cover request 1 but not 2, so the form starts empty. Opening it also deletes the input for
// request 1, because one shared row is enough for `forget`. With `about(2)` no row is shared, so
// the input for request 1 survives until the third dialog.
it.each<[string, string, (forms: DecisionForms) => unknown, Next?]>([
  ['the previous comment', 'As discussed', () => undefined],
  ['an empty comment after a success', '', (forms) => forms.forget(request)],
  ['an empty comment on another page', '', () => TestBed.inject(Router).navigateByUrl('/other')],
  ['an empty comment after a sign-out', '', () => TestBed.inject(EventService).loggedOut()],
  [
    'an empty comment for another request',
    '',
    () => undefined,
    { subject: about(2), then: 'As discussed' },
  ],
  ['an empty comment if another request was added', '', () => undefined, { subject: about(1, 2) }],
  ['an empty comment for another decision', '', () => undefined, { heading: 'Approve Action' }],
])('the next dialog starts with %s', async (_, comment, meanwhile, next = {}) => {
  const { heading = 'Deny Action', subject = request, then = '' } = next;
  TestBed.configureTestingModule({
    providers: [provideIonicAngular(), provideRouter([{ path: '**', children: [] }])],
  });
  const forms = TestBed.inject(DecisionForms);
  const dialog = vi.spyOn(TestBed.inject(DialogService), 'ask');
  const load = () => Promise.reject(new Error('Not opened here'));
  // Reads the latest call each time, so it also works inside the mock, where it gives the form of
  // the dialog being opened.
  const shown = () => (dialog.mock.lastCall![2] as { form: DecisionForm }).form;

  // The dialog has to be confirmed here. A cancel on the same page would delete the input at once,
  // and nothing would be left to restore.
  dialog.mockImplementationOnce(() => {
    shown().comment.set('As discussed');
    return Promise.resolve({ isConfirmed: true });
  });
  await forms.ask('Deny Action', request, load, {});
  await meanwhile(forms);

  // From here on, every dialog is canceled.
  dialog.mockResolvedValue(undefined);
  await forms.ask(heading, subject, load, {});
  expect(shown().comment()).toBe(comment);
  // Shows whether the input for the first request outlived the second dialog and its cancel.
  await forms.ask('Deny Action', request, load, {});
  expect(shown().comment()).toBe(then);
});

it('restores the input if the user left the page without canceling, but not for the next user', async () => {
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
      // Leaves before the dialog returns, so `ask` still listens for the page change and doesn't
      // treat the undefined result as a cancel.
      await leave();
      return undefined;
    });
    return forms.ask('Deny Action', request, load, {});
  };
  await open(() => router.navigateByUrl('/message'));
  // A further page change keeps the input too, because the dialog was never confirmed.
  await router.navigateByUrl('/inbox');
  await open(() => {
    events.loggedOut();
    return router.navigateByUrl('/login');
  });
  // `found` was set when the second dialog opened, before the sign-out inside it.
  expect(found).toBe('As discussed');
  await open(() => undefined);
  expect(found).toBe('');
});

// The number is the count of warnings. A count of 1 also means that the answer is withheld.
it.each<[string, RecordChange, number]>([
  [
    'discards the decision if another tab has already decided on the request',
    { rows: [{ kind: 'request', id: 1 }] },
    1,
  ],
  [
    'returns the decision if another tab has decided on a different request',
    { rows: [{ kind: 'request', id: 2 }] },
    0,
  ],
  [
    'returns the decision if another tab has only marked the request as read',
    { rows: [{ kind: 'request', id: 1 }], change: { read: true } },
    0,
  ],
])('%s', async (_, news, warnings) => {
  TestBed.configureTestingModule({ providers: [provideIonicAngular(), provideRouter([])] });
  const warn = vi.spyOn(TestBed.inject(UtilityService), 'ask').mockResolvedValue(undefined);
  // Publishes while the dialog is open, since `ask` only listens during that time. The dialog is
  // still confirmed, so a missing answer can only result from the news.
  vi.spyOn(TestBed.inject(DialogService), 'ask').mockImplementation(() => {
    TestBed.inject(RecordChanges).publish(news);
    return Promise.resolve({ isConfirmed: true });
  });
  const load = () => Promise.reject(new Error('Not opened here'));
  const subject = { ...request, rows: [{ kind: 'request', id: 1 }] } satisfies DecisionSubject;
  const answer = await TestBed.inject(DecisionForms).ask('Deny Action', subject, load, {});
  expect([!answer, warn.mock.calls.length]).toEqual([!!warnings, warnings]);
});
