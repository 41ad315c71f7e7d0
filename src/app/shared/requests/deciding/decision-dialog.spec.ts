/*
 * Tests the decision dialogs through their rendered page, from opening a modal to the value that
 * it passes to `dismiss`. `open` creates a modal and returns helpers that type, attach files and
 * confirm as a user would. Outcomes are read from the page or from two shared mocks: `dismiss`
 * receives the answer of the dialog, and `told` collects the messages shown to the user. Server
 * replies come from the HTTP testing backend, so a test has to flush those it depends on.
 * Confirming is asynchronous, so the tests poll for its result with `eventually`.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { signal, type Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { provideIonicAngular } from '@ionic/angular/provide';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { ApproverSettings } from '../../../core/api/approver/approver-settings';
import { ApproverService } from '../../../core/api/approver/approver.service';
import { UtilityService } from '../../../core/feedback/utility.service';
import { RequestType } from '../../../core/constants/request-types';
import type { ActionLabel } from './action-labels';
import { ApproverActionModal } from './approver-action.modal';
import { ConfirmActionModal } from './confirm-action.modal';
import { eventually } from '../../../core/testing/eventually.fixture';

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
  // With the settings already present, the dialog knows at once that denying and cancelling an
  // approver need a comment. Tests that need settings still to be loaded clear them first.
  TestBed.inject(ApproverService).approverSettings.set(
    new ApproverSettings({
      isDenyJustificationRequired: 'True',
      isWorkflowAdminCancelCommentRequired: 'True',
    }),
  );
  const utility = TestBed.inject(UtilityService);
  // Both ways of showing a message resolve immediately, as if the user had closed it. Otherwise,
  // `confirmAction` would stay pending after a refusal.
  vi.spyOn(utility, 'ask').mockImplementation(({ message }) => {
    told(message);
    return Promise.resolve('OK');
  });
  vi.spyOn(utility, 'displayErrorAlert').mockImplementation((message) => {
    told(message);
    return Promise.resolve();
  });
  // Vitest runs the returned function after each test. It also restores `FileReader.prototype`,
  // which some tests replace and which would otherwise stay replaced for the tests that follow.
  return () => {
    vi.restoreAllMocks();
    localStorage.clear();
  };
});

/**
 * Inputs are set before the first `detectChanges`, because required inputs must have a value by
 * then and `ngOnInit` reads the action to decide what to load.
 */
function open(
  action: string,
  inputs: Record<string, unknown> = {},
  modal: Type<unknown> = ApproverActionModal,
) {
  const fixture = TestBed.createComponent(modal);
  for (const [name, value] of Object.entries({ action, ...inputs }))
    fixture.componentRef.setInput(name, value);
  fixture.detectChanges();
  const page = fixture.nativeElement as HTMLElement;
  return {
    fixture,
    page,
    write: (text: string) =>
      page
        .querySelector('ion-textarea')!
        .dispatchEvent(new CustomEvent('ionInput', { detail: { value: text } })),
    attach: (file: File) => {
      const chooser = page.querySelector<HTMLInputElement>('input[type=file]')!;
      // The `files` property of a file input accepts only a `FileList`, which has no public
      // constructor, so a `DataTransfer` is used to build one.
      const files = new DataTransfer();
      files.items.add(file);
      chooser.files = files.files;
      chooser.dispatchEvent(new Event('change'));
    },
    confirm: () => page.querySelector<HTMLElement>('app-dialog-frame [fill=solid]')!.click(),
    label: () => page.querySelector('ion-textarea')!.label,
    // Returns the label only while the field is marked invalid. The error message replaces the
    // label, so this is the error text, or undefined if there is no error.
    missing: () => page.querySelector<HTMLIonTextareaElement>('ion-textarea.ion-invalid')?.label,
  };
}

it.each<[ActionLabel, boolean]>([
  ['Approve', false],
  ['Deny', true],
  ['Cancel Approver', true],
  ['Skip Approver', false],
  ['Remind', false],
])('requires a comment only if the settings say so: %s', async (action, isRequired) => {
  const form = open(action);
  expect(form.label()).toBe(isRequired ? 'Comments (required)' : 'Comments');
  form.confirm();
  // Waits until exactly one of two things has happened: the field shows an error, or the dialog
  // was dismissed. Before confirming takes effect neither is true, so the comparison fails and is
  // retried.
  await eventually(() => expect(!!form.missing()).toBe(!dismiss.mock.calls.length));
  expect(form.missing()).toBe(isRequired ? 'Comments are required.' : undefined);
  if (!isRequired) return;
  expect(told).not.toHaveBeenCalled();
  // Leading line breaks are removed before the comment is stored, so "\n" becomes an empty comment
  // and the error remains. A single space is kept and counts as a comment.
  form.write('\n');
  form.fixture.detectChanges();
  expect(form.missing()).toBe('Comments are required.');
  form.write(' ');
  await eventually(() => {
    form.confirm();
    expect(dismiss).toHaveBeenCalledOnce();
  });
});

it.each([
  [
    'require a comment',
    { settings: { isDenyJustificationRequired: 'True' } },
    'Comments are required.',
  ],
  ['fail to load', null, undefined],
])('waits for settings that %s', async (_, reply, refusal) => {
  // Without stored settings, opening the dialog for "Deny" requests them. The click on confirm
  // comes before the reply, so an empty comment has to wait for it. After a null reply no comment
  // is required, and the dialog closes.
  TestBed.inject(ApproverService).clearApproverData();
  const form = open('Deny');
  form.confirm();
  const asked = await eventually(() =>
    TestBed.inject(HttpTestingController).expectOne(({ url }) => url.includes('configurations')),
  );
  expect(dismiss).not.toHaveBeenCalled();
  asked.flush(reply);
  await eventually(() => expect(!!form.missing()).toBe(!dismiss.mock.calls.length));
  expect(form.missing()).toBe(refusal);
});

it('requires a selected user to reassign a request', async () => {
  open('Reassign').confirm();
  await eventually(() =>
    expect(told).toHaveBeenCalledWith('Select a user to reassign to confirm this action.'),
  );
  expect(dismiss).not.toHaveBeenCalled();
});

it('stays open if a file cannot be read', async () => {
  const form = open('Approve');
  const file = new File(['x'], 'gone.txt');
  form.attach(file);
  // Reports an error instead of reading the file. The dialog is dismissed only after all files
  // have been read, so the failure must leave it open and tell the user which file was affected.
  vi.spyOn(FileReader.prototype, 'readAsDataURL').mockImplementation(function (this: FileReader) {
    this.dispatchEvent(new ProgressEvent('error'));
  });
  form.confirm();
  await eventually(() =>
    expect(told).toHaveBeenCalledWith(expect.stringContaining('read "gone.txt"')),
  );
  expect(dismiss).not.toHaveBeenCalled();
});

it('lets the approver change the name of a new group if the server allows it', async () => {
  const form = open('Approve', {
    request: { id: 3, type: RequestType.ADD_GROUP },
    groupName: 'Crew',
  });
  expect(form.page.querySelector('ion-input')).toBeNull();
  TestBed.inject(HttpTestingController)
    .expectOne((each) => each.url.includes('group-provision-options?requestId=3&adminMode=true'))
    .flush({ canOverrideGroupName: true });
  form.fixture.detectChanges();
  // Clearing the field stores an empty string, which differs from undefined and is therefore shown
  // as typed. Only on confirming does the dialog fall back to the requested name, "Crew".
  form.page
    .querySelector('ion-input')!
    .dispatchEvent(new CustomEvent('ionInput', { detail: { value: '' } }));
  form.confirm();
  await eventually(() =>
    expect(dismiss).toHaveBeenCalledWith(expect.objectContaining({ GroupName: 'Crew' })),
  );
});

describe('the dialog for an assignment or a work item', () => {
  const confirm = (action: string, inputs: Record<string, unknown>) =>
    open(action, inputs, ConfirmActionModal);
  const request = { requestId: 601, vondRequestType: 'grantoritems', name: 'Locker' };

  it('returns the record with the input, or only the input for several items', async () => {
    for (const inputs of [{ request }, { isMultiple: true }]) {
      const form = confirm('Done', inputs);
      form.write('At the gate');
      form.attach(new File(['x'], 'receipt.txt', { type: 'text/plain' }));
      form.confirm();
      await eventually(() => expect(dismiss).toHaveBeenCalledOnce());
      const files = [
        {
          fileName: 'receipt.txt',
          base64Data: 'data:text/plain;base64,eA==',
          ContentType: 'text/plain',
        },
      ];
      const given = { comments: 'At the gate', files, isSensitive: false };
      expect(dismiss.mock.calls[0][0]).toEqual(
        inputs.request
          ? { ...request, ...given, groupName: null, canOverrideGroupName: false }
          : { ...given, userToReassign: '' },
      );
      // The mock is shared by both passes of the loop, and each pass expects exactly one call.
      dismiss.mockReset();
    }
  });

  it.each([
    ['Quay Crew', 'Quay Crew'],
    ['  ', 'Dock Crew'],
    [undefined, 'Dock Crew'],
  ])('sends a name for a new group, even if the user types %j', async (typed, name) => {
    const form = confirm('Approve', {
      request: {
        requestId: 8,
        vondRequestType: 'creategroup',
        targetGroup: { groupName: 'Dock Crew' },
      },
    });
    TestBed.inject(HttpTestingController)
      .expectOne((each) => each.url.includes('group-provision-options'))
      .flush({ canOverrideGroupName: true });
    form.fixture.detectChanges();
    const field = form.page.querySelector('ion-input')!;
    expect(field.value).toBe('Dock Crew');
    // Two spaces are a truthy string, so they are typed and then trimmed to nothing, which gives
    // "Dock Crew". For undefined nothing is typed, and the requested name is used unchanged.
    if (typed) field.dispatchEvent(new CustomEvent('ionInput', { detail: { value: typed } }));
    form.confirm();
    await eventually(() =>
      expect(dismiss).toHaveBeenCalledWith(expect.objectContaining({ groupName: name })),
    );
  });

  it('returns the validated comment, not text that is typed while a file is being read', async () => {
    const form = confirm('Reject', { request });
    form.write('Not in stock');
    form.attach(new File(['x'], 'stock.txt'));
    vi.spyOn(FileReader.prototype, 'readAsDataURL').mockImplementation(function (this: FileReader) {
      // Empties the comment in the middle of reading, after the check has passed. The answer must
      // still contain "Not in stock", because `confirmAction` copies the comment before it reads
      // the files.
      form.write('');
      this.dispatchEvent(new ProgressEvent('load'));
    });
    form.confirm();
    await eventually(() =>
      expect(dismiss).toHaveBeenCalledWith(expect.objectContaining({ comments: 'Not in stock' })),
    );
  });

  it('shows the notes field once the options and the stored notes have loaded', async () => {
    const grantorRecipientOptions = signal<object | undefined>(undefined);
    const notes = signal<string | undefined>(undefined);
    // The signals themselves are passed as inputs, so the test can change what they return later
    // without setting the inputs again.
    const form = confirm('Done', { request, grantorRecipientOptions, notes });
    const field = () => form.page.querySelector<HTMLIonTextareaElement>('[label^=Notes]');
    grantorRecipientOptions.set({ isNormal: true, notesAreRequired: true });
    form.fixture.detectChanges();
    expect(field()).toBeNull();
    notes.set('Locker 12');
    await eventually(() => expect(field()?.value).toBe('Locker 12'));
    field()!.dispatchEvent(new CustomEvent('ionInput', { detail: { value: 'Locker 14' } }));
    form.confirm();
    await eventually(() =>
      expect(dismiss).toHaveBeenCalledWith(expect.objectContaining({ notes: 'Locker 14' })),
    );
  });

  it('shows the owner who gets an assignment back, even without a photo', async () => {
    const form = confirm('Return to Owner', {
      request: { ...request, agData: { assignmentTaskId: 7 } },
    });
    const http = TestBed.inject(HttpTestingController);
    // `expectOne` throws if no matching request is pending, so the order of these replies matters:
    // the user can be looked up only once the role reply has named the owner.
    const answer = (path: string) =>
      http.expectOne(({ urlWithParams }) => urlWithParams.includes(path));
    answer('role-privilege-data?assignmentTaskId=7').flush({
      role: { OwnerDomain: 'HARBOR', OwnerUser: 'rita.shaw' },
    });
    answer('/user/rita.shaw/domain/HARBOR').flush({ displayName: 'Rita Shaw' });
    answer('/photo').flush(null, { status: 404, statusText: 'Not Found' });
    await eventually(() => expect(form.page.innerText).toContain('Rita Shaw'));
  });
});
