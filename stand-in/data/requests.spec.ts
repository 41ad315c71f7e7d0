/*
 * Tests a request from filing through decisions to its effect: who sees it, who may decide, when
 * the change is made and what a refusal leaves behind. Most tests file their own request with
 * `file` and pass decisions to `decide`. They then check the inboxes, the history and the
 * `onApproved` mock, which stands for the requested change.
 */
import { beforeEach, expect, it, onTestFinished, vi } from 'vitest';
import { makeDueChanges } from '../planned-changes.ts';
import { resetToSamples } from '../samples.ts';
import { groupsOf } from './groups.ts';
import { knownPerson } from './people.ts';
import { decide, fileRequest, findRequest, inboxOf, requestUser, type Filing } from './requests.ts';
import { workItemsOf } from './work-items.ts';

// Requests are shared state, and expected IDs such as 9001 hold only if each test starts from the
// samples.
beforeEach(resetToSamples);

const idsBefore = (userId: string) => inboxOf(userId).map(({ id }) => id);

/**
 * Properties in `more` replace whole defaults: a `row` would have to be complete. The returned
 * mock only sees calls if `more` has no `onApproved` of its own.
 */
function file(more: Partial<Filing> = {}) {
  const onApproved = vi.fn();
  const request = fileRequest({
    row: {
      ...{ type: 0, itemType: 0, typeFriendlyName: 'Add Privilege', vondRequestType: 'privilege' },
      submittingUser: requestUser('anna.reed'),
    },
    approvers: ['nora.park', 'otto.quinn'],
    onApproved,
    ...more,
  });
  return { request, id: request.row.id, onApproved };
}

it('a new request is first in the inboxes of its approvers, and a reset removes it', () => {
  const { length } = inboxOf('nora.park');
  // The length comes from the inbox itself, so this checks the IDs and their order, not how many
  // samples there are.
  const samples = Array.from({ length }, (_, at) => 1001 + at);
  file();
  expect(idsBefore('nora.park')).toEqual([9001, ...samples]);
  expect(idsBefore('otto.quinn')).toEqual([9001, ...samples.slice(0, 40)]);
  expect(idsBefore('pia.ross')).toEqual([]);

  resetToSamples();
  expect(idsBefore('nora.park')).toEqual(samples);
  expect(file().id).toBe(9001);
});

// The columns are the decision, the user, the final `Status` and the number of calls of
// `onApproved`. Cancelling gives 5 for an approver, but 2 for anna.reed, who submitted the
// request.
it.each([
  ['approve', 'otto.quinn', 1, 1],
  ['deny', 'otto.quinn', 3, 0],
  ['cancel', 'nora.park', 5, 0],
  ['cancel', 'anna.reed', 2, 0],
])(
  '"%s" by %s ends a request with status %i, and further decisions are refused',
  (decision, by, status, changes) => {
    const { id, onApproved } = file();
    // A reminder is recorded but leaves the request in progress, so the next decision is still
    // accepted.
    expect(decide(id, 'nora.park', { decision: 'remind' })).toBe(true);
    expect(decide(id, by, { decision, comment: 'Asked twice' })).toBe(true);
    expect(decide(id, 'nora.park', { decision: 'approve' })).toBe(false);

    expect([...idsBefore('nora.park'), ...idsBefore('otto.quinn')]).not.toContain(id);
    expect(onApproved).toHaveBeenCalledTimes(changes);
    // `toMatchObject` compares the length of arrays, so this also proves that the refused third
    // decision wasn't recorded.
    expect(findRequest(id)).toMatchObject({
      row: { status },
      history: [{ decision: 'remind' }, { decision, by, comment: 'Asked twice' }],
    });
  },
);

const [JANUARY, MARCH, APRIL] = ['2031-01-01', '2031-03-01', '2031-04-01'];

// The columns after the title are the requested date, the date sent with the approval and the
// expected day. An empty or undefined date falls back to the requested one, while null means
// immediately.
it.each([
  ['the requested date', MARCH, '', MARCH],
  ['the date that the approver selected', MARCH, APRIL, APRIL],
  ['the day of the approval if the approver selected "now"', MARCH, null, JANUARY],
  ['the day of the approval if the requested date has passed', '2030-12-31', undefined, JANUARY],
])('an approved request takes effect on %s', (_, requested, effectiveDate, expected) => {
  vi.useFakeTimers({ now: Date.parse(JANUARY) });
  onTestFinished(() => void vi.useRealTimers());
  const { request, id, onApproved } = file();
  request.row.effectiveDate = requested;
  decide(id, 'nora.park', { decision: 'approve', effectiveDate });
  // Moves the clock forward day by day and stops at the first day with a call, since 0 calls count
  // as false. With March requested and April selected, January and March give 0 and April gives 1.
  // If the change is never made, `day` is undefined and the test fails.
  const day = [JANUARY, MARCH, APRIL].find((today) => {
    vi.setSystemTime(today);
    makeDueChanges();
    return onApproved.mock.calls.length;
  });
  expect(day).toBe(expected);
});

it('approving a request for a privilege creates a work item', () => {
  const { id } = file();
  const { request } = file();
  decide(id, 'nora.park', { decision: 'approve' });
  decide(request.row.id, 'nora.park', { decision: 'deny' });
  // IDs above 9000 belong to requests filed here, which leaves out work items of the samples.
  const made = workItemsOf('olga.park', false).filter(({ row }) => row.requestId > 9000);
  expect(made.map(({ row }) => row.requestId)).toEqual([id]);
});

it('a refused decision leaves the request unchanged', () => {
  // nora.park is an approver, so the refusal comes from the request itself and not from missing
  // rights.
  const { request, id, onApproved } = file({ refusal: { status: 403 } });
  expect(decide(id, 'nora.park', { decision: 'approve' })).toBe(false);
  expect(idsBefore('nora.park')).toContain(id);
  expect(request.history).toEqual([]);
  expect(onApproved).not.toHaveBeenCalled();
});

it('only approvers of the request and workflow administrators can approve it', () => {
  const { id } = file();
  expect(decide(id, 'pia.ross', { decision: 'approve' })).toBe(false);
  expect(decide(id, 'anna.reed', { decision: 'approve' })).toBe(false);
  // paul.quinn isn't an approver, so this passes only through `isWorkflowAdmin`. It must come
  // last, because an approval ends the request.
  expect(decide(id, 'paul.quinn', { decision: 'approve' })).toBe(true);
});

it('approving a request for a group creates it with the name that the approver entered', () => {
  // `decide` hands the whole decision to `onApproved`, which is how the entered name reaches the
  // new group.
  decide(1003, 'nora.park', { decision: 'approve', GroupName: 'Deck Crew' });
  expect(groupsOf(knownPerson('tina.vale')).map(({ name }) => name)).toContain('Deck Crew');
});
