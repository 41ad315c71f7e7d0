/*
 * Renders the decision dialog and checks whether confirming it closes it with a decision or shows
 * a message. The modal token and `ask` are replaced by mocks, so `dismiss` and `told` record the
 * two possible outcomes. `open` creates the dialog and returns helpers that work through the DOM,
 * as a user would. Requests go to Angular's testing backend, where a test answers them itself.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { provideIonicAngular } from '@ionic/angular/provide';
import { beforeEach, expect, it, vi } from 'vitest';
import { ApproverSettings } from '../../core/api/approver/approver-settings';
import { ApproverService } from '../../core/api/approver/approver.service';
import { UtilityService } from '../../core/feedback/utility.service';
import { RequestType } from '../../core/vocabulary/request-types';
import type { ActionLabel } from './action-labels';
import { ApproverActionModal } from './approver-action.modal';
import { eventually } from '../../core/testing/eventually.fixture';

/**
 * Shared by the providers and the tests, so both mocks have to be reset before a test counts
 * calls.
 */
const dismiss = vi.fn();
const told = vi.fn();

beforeEach(() => {
  dismiss.mockReset();
  told.mockReset();
  localStorage.setItem('baseUrl', 'https://main');
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(),
      provideHttpClientTesting(),
      provideIonicAngular(),
      { provide: IonModalToken, useValue: { dismiss } },
    ],
  });
  // Injecting creates the test module, so this must come after `configureTestingModule`. The
  // resolved "OK" lets the code that waits for the user to close the message go on.
  vi.spyOn(TestBed.inject(UtilityService), 'ask').mockImplementation(({ message }) => {
    told(message);
    return Promise.resolve('OK');
  });
  // Vitest runs a function returned from `beforeEach` as cleanup after the test.
  return () => localStorage.clear();
});

/**
 * The inputs are set before the first `detectChanges`, because that call runs `ngOnInit`, which
 * reads them, and `action` is required.
 */
function open(action: ActionLabel, inputs: Record<string, unknown> = {}) {
  const fixture = TestBed.createComponent(ApproverActionModal);
  for (const [name, value] of Object.entries({ action, ...inputs }))
    fixture.componentRef.setInput(name, value);
  fixture.detectChanges();
  const page = fixture.nativeElement as HTMLElement;
  return {
    fixture,
    page,
    // Ionic's fields report their text through `ionInput` with the value in `detail`, so this
    // event stands for typing.
    write: (text: string) =>
      page
        .querySelector('ion-textarea')!
        .dispatchEvent(new CustomEvent('ionInput', { detail: { value: text } })),
    // A file input accepts only a `FileList`, which has no constructor, so a `DataTransfer`
    // provides one. Assigning files from a script fires no event, hence the `change` by hand.
    attach: (file: File) => {
      const chooser = page.querySelector<HTMLInputElement>('input[type=file]')!;
      const files = new DataTransfer();
      files.items.add(file);
      chooser.files = files.files;
      chooser.dispatchEvent(new Event('change'));
    },
    confirm: () => page.querySelector<HTMLElement>('app-dialog-frame [fill=solid]')!.click(),
  };
}

// Covers the three ways to the answer: "Deny" and "Cancel Approver" have a rule whose setting is
// on, "Approve" and "Skip Approver" have one whose setting isn't given, and "Remind" has no rule.
it.each<[ActionLabel, boolean]>([
  ['Approve', false],
  ['Deny', true],
  ['Cancel Approver', true],
  ['Skip Approver', false],
  ['Remind', false],
])('asks for a comment as the settings say: %s', async (action, isRequired) => {
  TestBed.inject(ApproverService).approverSettings.set(
    new ApproverSettings({
      isDenyJustificationRequired: 'True',
      isWorkflowAdminCancelCommentRequired: 'True',
    }),
  );
  const form = open(action);
  form.confirm();
  // The sum must be 1, so confirming leads either to one message or to one dismissal, not to both.
  await eventually(() => expect(told.mock.calls.length + dismiss.mock.calls.length).toBe(1));
  expect(told.mock.calls[0]?.[0]).toBe(isRequired ? 'Comments are required.' : undefined);
  if (!isRequired) return;
  // A single space is enough to count as a comment.
  form.write(' ');
  // Clicks again on each attempt, because a click may have no effect while the first confirmation
  // is still finishing.
  await eventually(() => {
    form.confirm();
    expect(dismiss).toHaveBeenCalledOnce();
  });
});

it('reassigns to nobody but a chosen user', () => {
  open('Reassign').confirm();
  // Checked without waiting, so the message has to appear within the click itself.
  expect(told).toHaveBeenCalledWith('Select a user to reassign to confirm this action.');
  expect(dismiss).not.toHaveBeenCalled();
});

it('stays open when a file can not be read', async () => {
  const form = open('Approve');
  const file = new File(['x'], 'gone.txt');
  form.attach(file);
  // Fires the error on the reader itself, which needs `function`, since an arrow function would
  // not get the reader as `this`.
  vi.spyOn(FileReader.prototype, 'readAsDataURL').mockImplementation(function (this: FileReader) {
    this.dispatchEvent(new ProgressEvent('error'));
  });
  form.confirm();
  await eventually(() =>
    expect(told).toHaveBeenCalledWith('An error occurred while trying to upload evidences.'),
  );
  expect(dismiss).not.toHaveBeenCalled();
});

it('lets the name of a new group be changed where the server allows it', async () => {
  const form = open('Approve', {
    request: { id: 3, type: RequestType.ADD_GROUP },
    groupName: 'Crew',
  });
  // The name can't be edited before the server has answered.
  expect(form.page.querySelector('ion-input')).toBeNull();
  // `expectOne` also fails if the request was sent twice or not at all.
  TestBed.inject(HttpTestingController)
    .expectOne((each) => each.url.includes('group-provision-options?requestId=3&adminMode=true'))
    .flush({ canOverrideGroupName: true });
  // Draws the name field, which exists only once the answer has been rendered.
  form.fixture.detectChanges();
  form.page
    .querySelector('ion-input')!
    .dispatchEvent(new CustomEvent('ionInput', { detail: { value: '' } }));
  form.confirm();
  // An emptied name is passed on as an empty text and doesn't fall back to "Crew".
  await eventually(() =>
    expect(dismiss).toHaveBeenCalledWith(expect.objectContaining({ GroupName: '' })),
  );
});
