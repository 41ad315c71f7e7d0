/*
 * Checks when a decision dialog starts with the earlier input and when it starts empty. Each case
 * confirms a dialog with a comment, lets something happen in between, and opens a second and a
 * third dialog. The dialog service is replaced by a spy, so no dialog component is loaded and the
 * form is read from the arguments of the call.
 */
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { provideRouter } from '@angular/router';
import { provideIonicAngular } from '@ionic/angular/provide';
import { expect, it, vi } from 'vitest';
import { EventService } from '../../core/events/event.service';
import { DialogService } from '../../core/feedback/dialog.service';
import { DecisionForms, type DecisionForm } from './decision-forms';
import type { DecisionSubject } from './decision-subject';

const request: DecisionSubject = { id: 'request 1', title: 'VPN Access', lines: [] };

// Each row holds the test name, the comment expected in the second dialog, what happens in
// between, and optionally another heading or request id for that dialog.
it.each<[string, string, (forms: DecisionForms) => unknown, { heading?: string; id?: string }?]>([
  ['what was entered', 'As discussed', () => undefined],
  ['nothing after a success', '', (forms) => forms.forget(request)],
  ['nothing on another page', '', () => TestBed.inject(Router).navigateByUrl('/other')],
  ['nothing after a sign-out', '', () => TestBed.inject(EventService).loggedOut()],
  ['nothing for another request', '', () => undefined, { id: 'request 2' }],
  ['nothing for another decision', '', () => undefined, { heading: 'Approve Action' }],
])('begins again with %s', async (_, comment, meanwhile, { heading = 'Deny Action', id } = {}) => {
  TestBed.configureTestingModule({
    providers: [provideIonicAngular(), provideRouter([{ path: '**', children: [] }])],
  });
  const forms = TestBed.inject(DecisionForms);
  const dialog = vi.spyOn(TestBed.inject(DialogService), 'ask');
  const load = () => Promise.reject(new Error('Not opened here'));
  // The form is in the third argument of the dialog call. It must be read anew after each call,
  // since a new form may have been created.
  const shown = () => (dialog.mock.lastCall![2] as { form: DecisionForm }).form;

  // Only the first dialog is confirmed. The comment is set while it is open, as a person would do.
  dialog.mockImplementationOnce(() => {
    shown().comment.set('As discussed');
    return Promise.resolve({ isConfirmed: true });
  });
  await forms.ask('Deny Action', request, load, {});
  await meanwhile(forms);

  dialog.mockResolvedValue(undefined);
  await forms.ask(heading, { ...request, id: id ?? request.id }, load, {});
  expect(shown().comment()).toBe(comment);
  // That one was cancelled.
  await forms.ask(heading, request, load, {});
  // Cancelling the second dialog dropped the entry of its own request. In the case with "request
  // 2", the entry of "request 1" was untouched, so its comment is still there.
  expect(shown().comment()).toBe(id ? 'As discussed' : '');
});
