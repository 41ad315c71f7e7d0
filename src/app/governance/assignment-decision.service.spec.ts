/*
 * Checks how a decision on one assignment is sent and what follows from the server's answer: the
 * message, the returned outcome, the user's list and the published change. The dialog is replaced
 * by a prepared answer, so no component is opened. `start` installs the spies and the list before
 * it begins the decision, and returns the pending promise so that the test can answer the request
 * first.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';
import { beforeEach, expect, it, vi } from 'vitest';
import { AccessGovernanceService } from '../core/api/governance/access-governance.service';
import type { Assignment } from '../core/api/governance/assignment';
import { EventService } from '../core/events/event.service';
import { RecordChanges } from '../core/events/record-changes';
import { DialogService } from '../core/feedback/dialog.service';
import { UtilityService } from '../core/feedback/utility.service';
import { eventually } from '../core/testing/eventually.fixture';
import type { DecisionConfig } from '../core/constants/assignment-decisions';
import { AssignmentDecisionService } from './assignment-decision.service';

const entitlement = { name: 'Ledger Admin' };
/**
 * The two differ only in their ID, which shows that the right one leaves the list.
 */
const [assignment, other] = [
  { id: 801, entitlement },
  { id: 802, entitlement },
] as Assignment[];
const config = { decisionType: 1 } as DecisionConfig;
const decision = { idAssignment: 801, justification: 'Yes' };

beforeEach(() => {
  localStorage.setItem('agBaseUrl', 'https://governance');
  localStorage.setItem('baseUrl', 'https://main');
  TestBed.configureTestingModule({
    providers: [provideHttpClient(), provideHttpClientTesting(), provideIonicAngular()],
  });
  return () => localStorage.clear();
});

/**
 * Begins a decision whose dialog returns `answer`, where undefined means that the user cancelled.
 * The outcome must not be awaited before the request is answered, because it settles only
 * afterwards. Messages are recorded with their type, as in "warning: Closed."
 */
function start(answer: object | undefined) {
  const messages: string[] = [];
  const utility = TestBed.inject(UtilityService);
  vi.spyOn(utility, 'displayGenericAlert').mockImplementation(({ type, message }) => {
    messages.push(`${type}: ${message}`);
    return Promise.resolve();
  });
  vi.spyOn(utility, 'ask').mockImplementation(({ type, message }) => {
    messages.push(`${type}: ${message}`);
    return Promise.resolve('OK');
  });
  vi.spyOn(TestBed.inject(DialogService), 'ask').mockResolvedValue(answer);
  const governance = TestBed.inject(AccessGovernanceService);
  governance.assignments = [assignment, other];
  const outcome = TestBed.inject(AssignmentDecisionService).decide(assignment, config);
  return { messages, governance, outcome, http: TestBed.inject(HttpTestingController) };
}

// A 200 answer without a result is a refusal, with a general text if the server sends no message.
// An HTTP error gives undefined instead. Only "done" removes assignment 801 and leaves 802.
it.each([
  [
    { result: 5 },
    200,
    'done',
    'success: Access Review - Ledger Admin\nYour request was successfully executed.',
  ],
  [{ result: null, message: 'Closed.' }, 200, 'refused', 'warning: Closed.'],
  [{}, 200, 'refused', 'warning: Something went wrong. Please try again later.'],
  [{ message: 'Not yours.' }, 403, undefined, 'error: Not yours.'],
])('sends a decision and shows the result: %o', async (body, status, outcome, message) => {
  const { messages, governance, outcome: decided, http } = start({ decision });
  const sent = await eventually(() => http.expectOne('https://governance/Decision'));
  expect(sent.request.body).toEqual(decision);
  sent.flush(body, { status, statusText: 'Answer' });
  expect([await decided, messages]).toEqual([outcome, [message]]);
  expect(governance.assignments).toEqual(outcome === 'done' ? [other] : [assignment, other]);
});

// An answer with a `ticketId` means that the decision was queued, while one with a `result` means
// it was carried out.
it.each([
  [{ result: 5 }, false],
  [{ ticketId: 5 }, true],
])('reports whether the decision was queued: %o', async (body, isQueued) => {
  const { outcome, http } = start({ decision });
  const removed = vi.fn();
  // Subscribes before the answer is flushed, because the change is published before `decide`
  // returns.
  TestBed.inject(RecordChanges).changed.subscribe(removed);
  (await eventually(() => http.expectOne('https://governance/Decision'))).flush(body);
  await outcome;
  expect(removed).toHaveBeenCalledWith({ rows: [{ kind: 'review', id: 801 }], isQueued });
});

it('sends nothing if the user cancels the dialog or signs out', async () => {
  const cancelled = start(undefined);
  expect(await cancelled.outcome).toBeUndefined();
  // Starts again with the same injected services, where the new answer replaces the cancelled one.
  const { outcome, http } = start({ decision });
  // The dialog's answer is already prepared, but the sign-out comes before `decide` can read it,
  // so the decision is dropped.
  TestBed.inject(EventService).loggedOut();
  expect(await outcome).toBeUndefined();
  http.expectNone(() => true);
});
