/*
 * Drives the decision dialog through its rendered elements and checks what it hands back, with
 * HTTP and the surrounding modal replaced by test doubles. A test opens the dialog, acts on its
 * fields and button, answers the HTTP requests by hand, and then reads the decision from the
 * recorded `dismiss` call. Alerts and questions end up in one shared mock, so a test can check
 * their order and number. Both mocks live outside the tests and are reset before each one. Because
 * confirming is asynchronous, most checks poll until they hold, while checks that nothing happened
 * first let pending work run.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { provideIonicAngular } from '@ionic/angular/provide';
import { beforeEach, expect, it, vi } from 'vitest';
import type { Assignment } from '../core/api/governance/assignment';
import { UtilityService } from '../core/feedback/utility.service';
import { eventually } from '../core/testing/eventually.fixture';
import type {
  AssignmentDecisionType,
  DecisionConfig,
} from '../core/constants/assignment-decisions';
import { PeopleDialogs } from '../shared/people/people-dialogs.service';
import { emptyForm } from '../shared/requests/deciding/decision-forms';
import { AssignmentDecisionModal } from './assignment-decision.modal';

const dismiss = vi.fn();
const messageShown = vi.fn();
const EVIDENCE_FAILED = 'An error occurred while trying to upload evidences.';
const NOBODY_CHOSEN = 'Select a user to reassign to confirm this action.';
const owner = { userId: 'paul.quinn', domain: 'HARBOR' };

// Without the resets, calls from earlier tests would count, and checks such as
// `toHaveBeenCalledOnce` in `decided` would fail.
beforeEach(() => {
  dismiss.mockReset();
  messageShown.mockReset();
  // The URLs expected below start with these two addresses: evidence goes to the governance
  // server, and the owner's details come from the main one.
  localStorage.setItem('baseUrl', 'https://main');
  localStorage.setItem('agBaseUrl', 'https://governance');
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(),
      provideHttpClientTesting(),
      provideIonicAngular(),
      { provide: IonModalToken, useValue: { dismiss } },
    ],
  });
  const utility = TestBed.inject(UtilityService);
  vi.spyOn(utility, 'ask').mockImplementation(({ message }) => {
    messageShown(message);
    return Promise.resolve('OK');
  });
  // Closes the alert at once by calling `onClosed`, so code that continues after the alert doesn't
  // wait for a user.
  vi.spyOn(utility, 'displayErrorAlert').mockImplementation((message, onClosed) => {
    messageShown(message);
    onClosed?.();
    return Promise.resolve();
  });
  // Vitest runs a function returned by `beforeEach` as cleanup after the test.
  return () => localStorage.clear();
});

/**
 * Renders the dialog and returns functions that act like its user. Unless `config` says otherwise,
 * the comment and evidence flags are undefined, so neither is required. Entries in `inputs` are
 * applied over the defaults.
 */
function open(
  decisionType: AssignmentDecisionType,
  config: Partial<DecisionConfig> = {},
  inputs: Record<string, unknown> = {},
  assignment: Partial<Assignment> = { isAuditorDecision: true },
) {
  const fixture = TestBed.createComponent(AssignmentDecisionModal);
  const decisionConfig = { decisionType, ...config };
  const all = { assignment: { id: 801, campaign: { owner }, ...assignment }, decisionConfig };
  // The required inputs must be set before the first `detectChanges`, because reading a required
  // input without a value throws.
  for (const [name, value] of Object.entries({ ...all, ...inputs }))
    fixture.componentRef.setInput(name, value);
  fixture.detectChanges();
  const page = fixture.nativeElement as HTMLElement;
  return {
    // Destroys the component without calling `backPage`, so only its `onDestroy` callback can
    // cancel a running confirmation.
    close: () => fixture.destroy(),
    // Renders pending changes before reading, so the text matches the current state. Returns
    // undefined if no element matches.
    text: (selector: string) => {
      fixture.detectChanges();
      return page.querySelector(selector)?.textContent.trim();
    },
    isMissing: () => !!page.querySelector('ion-textarea.ion-invalid'),
    write: (value: string) =>
      page
        .querySelector('ion-textarea')!
        .dispatchEvent(new CustomEvent('ionInput', { detail: { value } })),
    // Sends one `change` event per file, as if the user opened the chooser several times. Each
    // file contains its own name, which lets tests predict the uploaded data, such as
    // `btoa('a.txt')`.
    attach: (...names: string[]) => {
      const chooser = page.querySelector<HTMLInputElement>('input[type=file]')!;
      for (const name of names) {
        // A file input accepts only a `FileList`, which has no constructor. `DataTransfer` is the
        // way to build one.
        const files = new DataTransfer();
        files.items.add(new File([name], name, { type: 'text/plain' }));
        chooser.files = files.files;
        chooser.dispatchEvent(new Event('change'));
      }
    },
    confirm: () => page.querySelector<HTMLElement>('app-dialog-frame [fill=solid]')!.click(),
    canConfirm: () =>
      !page.querySelector<HTMLIonButtonElement>('app-dialog-frame [fill=solid]')!.disabled,
    chooseUser: () =>
      page.querySelector<HTMLElement>('app-decision-fields [expand=block]')!.click(),
  };
}

/**
 * `match` also removes the requests it returns from the controller's open list, so each upload is
 * seen once. A later call therefore finds only newer uploads, which tests with a second attempt
 * depend on.
 */
const uploads = () => TestBed.inject(HttpTestingController).match('https://governance/Evidence');
const evidence = () => eventually(() => uploads().at(0) ?? expect.fail('Nothing is uploaded.'));
async function refuses(form: { confirm: () => void }, message: string) {
  form.confirm();
  await eventually(() => expect(messageShown).toHaveBeenLastCalledWith(message));
  // The button ignores presses until the previous one has been handled.
  await new Promise((resolve) => setTimeout(resolve));
}
/**
 * Waits for the dialog to close and returns its decision. A test that closes two dialogs must
 * reset `dismiss` in between, because a second call would break the "once" check.
 */
const decided = () =>
  eventually(() => {
    expect(dismiss).toHaveBeenCalledOnce();
    return (dismiss.mock.lastCall as [{ decision: object }])[0].decision;
  });

// A boolean `isAuditorDecision` takes precedence: true gives 1 even though the assignment says 0,
// and false gives 0 although it says 1. Without the flag, the assignment's own value 2 is passed
// on.
it.each<[Partial<Assignment>, number]>([
  [{ isAuditorDecision: true, decisionMakerType: 0 }, 1],
  [{ isAuditorDecision: false, decisionMakerType: 1 }, 0],
  [{ decisionMakerType: 2 }, 2],
])(
  'returns the decision with the type of its decision maker: %o',
  async (assignment, decisionMakerType) => {
    const form = open(8, {}, {}, assignment);
    expect([form.text('h1'), form.text('[fill=solid]')]).toEqual(['Owner Reject', 'Owner Reject']);
    form.confirm();
    expect(await decided()).toEqual({
      idAssignment: 801,
      decisionType: 8,
      decisionMakerType,
      isSensitive: false,
      justification: '',
      evidencesIds: [],
    });
  },
);

it('asks for a missing user, comment and evidence, in this order', async () => {
  const form = open(6, { areCommentsRequired: true, isEvidenceRequired: true });
  await refuses(form, NOBODY_CHOSEN);
  const chosen = { domain: 'HARBOR', userId: 'ben.cole', displayName: 'Ben Cole' };
  vi.spyOn(TestBed.inject(PeopleDialogs), 'chooseUser').mockResolvedValue(chosen);
  form.chooseUser();
  await eventually(() => expect(form.text('.person b')).toBe('Ben Cole'));
  form.confirm();
  // A missing comment marks the field instead of showing a message, so `refuses` can't be used
  // here and the wait for the button is repeated below.
  await eventually(() => expect(form.isMissing()).toBe(true));
  await new Promise((resolve) => setTimeout(resolve));
  // A single space is enough for a required comment, and it is sent untrimmed.
  form.write(' ');
  await refuses(form, 'Evidences are required.');
  expect(uploads()).toEqual([]);
  form.attach('a.txt');
  form.confirm();
  (await evidence()).flush({ result: 7 });
  // `reassignToName` receives the user ID, not the display name "Ben Cole".
  expect(await decided()).toMatchObject({
    justification: ' ',
    evidencesIds: [7],
    reassignToDomain: 'HARBOR',
    reassignToUserId: 'ben.cole',
    reassignToName: 'ben.cole',
  });
});

it("can return an assignment when the owner's details have loaded", async () => {
  const form = open(7, {}, { isReturnToOwner: true });
  expect(form.text('h1')).toBe('Reviewer Return to Owner');
  expect(form.canConfirm()).toBe(false);
  // The answer has neither domain nor user ID. The dialog fills in both from the campaign's owner,
  // so the decision below still names the right user.
  TestBed.inject(HttpTestingController)
    .expectOne('https://main/api/v2/requests/user/paul.quinn/domain/HARBOR')
    .flush({ domain: null, userId: null, displayName: 'Paul Quinn' });
  await eventually(() => expect(form.text('.person b')).toBe('Paul Quinn'));
  form.confirm();
  expect(await decided()).toMatchObject({
    decisionType: 7,
    reassignToDomain: 'HARBOR',
    reassignToUserId: 'paul.quinn',
  });
});

it("loads the owner's details again if the first request failed", async () => {
  const form = open(6, {}, { isReturnToOwner: true });
  const ask = () =>
    eventually(() =>
      TestBed.inject(HttpTestingController).expectOne(({ url }) => url.includes('paul.quinn')),
    );
  (await ask()).flush(null, { status: 500, statusText: 'Answer' });
  await eventually(() => expect(messageShown).toHaveBeenCalledOnce());
  // After a failed load, this press requests the owner again and doesn't confirm. The final check
  // therefore expects the one message of the failed load and no `dismiss` call.
  form.confirm();
  (await ask()).flush({ ...owner, displayName: 'Paul Quinn' });
  await eventually(() => expect(form.text('.person b')).toBe('Paul Quinn'));
  expect([messageShown.mock.calls.length, dismiss.mock.calls]).toEqual([1, []]);
});

// With `isMultiple`, no owner is requested even for a return to the owner, so nobody is set and
// the confirmation stops at the missing user.
it("doesn't load an owner for several assignments", async () => {
  await refuses(open(6, {}, { isReturnToOwner: true, isMultiple: true }), NOBODY_CHOSEN);
  TestBed.inject(HttpTestingController).expectNone(() => true);
});

it("uploads nothing if one of the files can't be read", async () => {
  const form = open(1);
  form.attach('a.txt', 'gone.txt');
  const read = vi.spyOn(FileReader.prototype, 'readAsDataURL');
  // A regular function is needed so that `this` is the reader in use. It makes every read fail,
  // and the message must name the first file.
  read.mockImplementation(function (this: FileReader) {
    this.dispatchEvent(new ProgressEvent('error'));
  });
  form.confirm();
  await eventually(() =>
    expect(messageShown).toHaveBeenCalledWith(expect.stringContaining('a.txt')),
  );
  expect([uploads(), dismiss.mock.calls]).toEqual([[], []]);
  // The spy sits on the prototype shared by all readers, so leaving it could break reads in later
  // tests.
  read.mockRestore();
});

// A 200 answer whose `result` is null also counts as a failure. The server's message is shown if
// there is one, otherwise the general text.
it.each([
  [{ result: null, message: 'Too large.' }, 200, 'Too large.'],
  [{ result: null }, 200, EVIDENCE_FAILED],
  [{ message: 'The disk is full.' }, 500, 'The disk is full.'],
  [null, 500, EVIDENCE_FAILED],
])('keeps the attached file if its upload fails: %o', async (body, status, message) => {
  const form = open(1);
  form.attach('a.txt');
  form.confirm();
  const upload = await evidence();
  expect(upload.request.body).toEqual({ data: btoa('a.txt'), contentType: 'text/plain' });
  upload.flush(body, { status, statusText: 'Answer' });
  await eventually(() => expect(messageShown.mock.calls).toEqual([[message]]));
  expect(dismiss).not.toHaveBeenCalled();
  // Confirms again without attaching anything. The failed file never got an ID, so it is uploaded
  // once more and receives 9.
  form.confirm();
  (await evidence()).flush({ result: 9 });
  expect(await decided()).toMatchObject({ evidencesIds: [9] });
});

it("doesn't upload a file again after an unsuccessful attempt", async () => {
  // Both dialogs share this form, which remembers the ID of each uploaded file. The second one
  // thus uploads just `b.txt` and returns 7 and 8 in the order the files were attached.
  const form = emptyForm();
  const first = open(1, {}, { form });
  first.attach('a.txt');
  first.confirm();
  (await evidence()).flush({ result: 7 });
  await decided();
  first.close();
  dismiss.mockReset();

  const next = open(1, {}, { form });
  next.attach('b.txt');
  next.confirm();
  const upload = await evidence();
  expect(upload.request.body).toMatchObject({ data: btoa('b.txt') });
  upload.flush({ result: 8 });
  expect(await decided()).toMatchObject({ evidencesIds: [7, 8] });
});

it('sends the comment that was validated, not changes made during the upload', async () => {
  const form = open(1, { areCommentsRequired: true });
  form.write('Still needed');
  form.attach('a.txt');
  form.confirm();
  const upload = await evidence();
  // Clears the comment while the upload is pending. The decision was read before the upload began,
  // so it keeps the validated text.
  form.write('');
  upload.flush({ result: 7 });
  expect(await decided()).toMatchObject({ justification: 'Still needed', evidencesIds: [7] });
});

it('shows no error if an upload fails after the dialog was closed', async () => {
  const form = open(1);
  form.attach('a.txt');
  form.confirm();
  const upload = await evidence();
  form.close();
  upload.flush(null, { status: 500, statusText: 'Answer' });
  // Gives the failure time to be handled. Otherwise the check could pass before a message had a
  // chance to appear.
  await new Promise((resolve) => setTimeout(resolve));
  expect([messageShown.mock.calls, dismiss.mock.calls]).toEqual([[], []]);
});
