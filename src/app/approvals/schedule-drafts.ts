import { inject, linkedSignal } from '@angular/core';
import { decisionOn } from '../core/api/approver/request-decisions';
import type { ApproverRequest } from '../core/api/approver/request-record';
import { DraftStore, savedDraft } from '../core/storage/draft-store';
import type { DecisionDates } from '../shared/requests/deciding/decision.service';
import { decisionDates, validateSchedule, scheduleText, type Schedule } from './detail/schedule';

type ScheduledRequest = Pick<ApproverRequest, 'id' | 'type'>;

/**
 * The dates of a request for its own page: as they were `requestedSchedule` for, until somebody chooses others. Call it while being
 * constructed.
 */
export function scheduleDraft(
  request: () => ScheduledRequest | undefined,
  requestedSchedule: () => Schedule,
) {
  const draft = savedDraft(() => {
    const current = request();
    return current && decisionOn(current);
  });
  const initialSchedule = linkedSignal(requestedSchedule);
  const schedule = draft.field('schedule', initialSchedule);
  return {
    schedule: schedule.asReadonly(),
    /** What comes to the same as was asked for is no choice: nothing has to be said of it anywhere. */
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
 * The dates that somebody has chosen on a request's own page. They count also for a decision that is then taken in a
 * list: an account that was to be deleted next month must not be deleted now. Call it while being constructed.
 */
export function savedSchedules() {
  const drafts = inject(DraftStore);
  const savedSchedule = (request: ScheduledRequest) =>
    drafts.get(decisionOn(request), 'schedule')?.value as Schedule | undefined;
  return {
    /** Or why the request can't be approved with them. Undefined where none were chosen. */
    datesFor(request: ScheduledRequest, isApproval: boolean): DecisionDates | string | undefined {
      const schedule = savedSchedule(request);
      if (!schedule) return undefined;
      const now = new Date();
      const error = isApproval && validateSchedule(schedule, request.type, now);
      return error
        ? `Open this request to see the dates that you have chosen for it. ${error}`
        : decisionDates(schedule, request.type, now);
    },
    /** In words, for whoever approves: they may have been meant for another request. */
    textFor(request: ScheduledRequest) {
      const schedule = savedSchedule(request);
      return schedule && scheduleText(schedule, request.type, new Date());
    },
    /** For those that are decided: at a later step, the same request may come back to the person. */
    discard(requests: readonly ApproverRequest[]) {
      for (const request of requests) drafts.delete(decisionOn(request));
    },
  };
}
