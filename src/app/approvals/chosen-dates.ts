import { inject } from '@angular/core';
import { decisionOn } from '../core/api/approver/request-decisions';
import type { ApproverRequest } from '../core/api/approver/request-record';
import { Choices } from '../core/storage/choices';
import type { DecisionDates } from '../shared/requests/deciding/decision.service';
import { datesOf, objectionTo, type Schedule } from './detail/schedule';

/**
 * The dates that somebody has chosen on a request's own page. They count also for a decision that is then taken in a
 * list: an account that was to be deleted next month must not be deleted now. Call it while being constructed.
 */
export function chosenDates() {
  const choices = inject(Choices);
  return {
    /** Or why the request can't be approved with them. Undefined where none were chosen. */
    of(request: ApproverRequest, isApproval: boolean): DecisionDates | string | undefined {
      const chosen = <Value>(name: string) =>
        choices.made(decisionOn(request), name)?.value as Value | undefined;
      const schedule = chosen<Schedule>('schedule');
      const effectiveDate = chosen<string>('effectiveDate');
      if (!schedule) return effectiveDate ? { effectiveDate } : undefined;
      const now = new Date();
      const { type } = request;
      const objection = isApproval && objectionTo(schedule, type, now);
      return objection
        ? `Open this request to see the dates that you have chosen for it. ${objection}`
        : datesOf(schedule, type, now);
    },
    /** For those that are decided: at a later step, the same request may come back to the person. */
    forget(requests: readonly ApproverRequest[]) {
      for (const request of requests) choices.end(decisionOn(request));
    },
  };
}
