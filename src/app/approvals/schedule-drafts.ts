import { inject, linkedSignal } from '@angular/core';
import { decisionDraftKey } from '../core/api/approver/request-decisions';
import type { ApproverRequest } from '../core/api/approver/request-record';
import { DraftStore, savedDraft } from '../core/storage/draft-store';
import type { DecisionDates } from '../shared/requests/deciding/decision.service';
import { decisionDates, validateSchedule, scheduleText, type Schedule } from './detail/schedule';

type ScheduledRequest = Pick<ApproverRequest, 'id' | 'type'>;

/**
 * Returns the schedule shown on a request's page. It contains the requested dates until the
 * approver selects others, which are stored as a draft. Must be called in an injection context.
 */
export function scheduleDraft(
  request: () => ScheduledRequest | undefined,
  requestedSchedule: () => Schedule,
) {
  const draft = savedDraft(() => {
    const current = request();
    return current && decisionDraftKey(current);
  });
  const initialSchedule = linkedSignal(requestedSchedule);
  const schedule = draft.field('schedule', initialSchedule);
  return {
    schedule: schedule.asReadonly(),
    /**
     * Stores the dates that the approver selects. Dates that have the same effect as the requested
     * ones aren't stored, so that other pages don't report them as a change.
     */
    change(changes: Schedule) {
      const changed = { ...schedule(), ...changes };
      const [now, { type }] = [new Date(), request()!];
      if (scheduleText(changed, type, now) !== scheduleText(requestedSchedule(), type, now))
        return schedule.set(changed);
      initialSchedule.set(changed);
      draft.clear();
    },
  };
}

/**
 * Reads the dates that the approver selected on a request's page. They also apply if the approver
 * then decides the request in a list. Without them, an account due to be deleted next month would
 * be deleted immediately.
 *
 * Must be called in an injection context.
 */
export function savedSchedules() {
  const drafts = inject(DraftStore);
  const savedSchedule = (request: ScheduledRequest) =>
    drafts.get(decisionDraftKey(request), 'schedule')?.value as Schedule | undefined;
  return {
    /**
     * Returns the selected dates, or an error message if the request can't be approved with them.
     * Returns undefined if the approver hasn't selected any.
     */
    datesFor(request: ScheduledRequest, checksDates: boolean): DecisionDates | string | undefined {
      const schedule = savedSchedule(request);
      if (!schedule) return undefined;
      const now = new Date();
      const error = checksDates && validateSchedule(schedule, request.type, now);
      return error
        ? `Open the request to change the dates you chose. ${error}`
        : decisionDates(schedule, request.type, now);
    },
    /**
     * Describes the selected dates for the approval dialog, so that the approver notices dates that
     * were meant for another request.
     */
    textFor(request: ScheduledRequest) {
      const schedule = savedSchedule(request);
      return schedule && scheduleText(schedule, request.type, new Date());
    },
    /**
     * Deletes the dates of decided requests, because a request may return to the same approver at a
     * later workflow step.
     */
    discard(requests: readonly ApproverRequest[]) {
      for (const request of requests) drafts.delete(decisionDraftKey(request));
    },
  };
}
