import type { AuditLogPage } from '../../core/api/users/hd.service';
import { toIsoString } from '../../core/formats/dates';
import { requireSuccessfulResponse, requireResponse } from '../../core/http/outcome';
import { withoutNullEntries } from '../../core/http/without-null-entries';
import { accountOf } from '../../shared/people/person-name';

/** First and last day of the displayed period, as YYYY-MM-DD. */
export interface AuditLogRange {
  startDate: string;
  endDate: string;
}

export type AuditRow = ReturnType<typeof auditRows>[number];

export function defaultRange(now = new Date()): AuditLogRange {
  return { startDate: `${now.getFullYear() - 1}-01-01`, endDate: toIsoString(now).slice(0, 10) };
}

/**
 * Returns the first and the last minute of the period, converted from the agent's local time to
 * UTC. The server expects UTC times without the "Z" at the end.
 */
export function minutesInUtc({ startDate, endDate }: AuditLogRange) {
  return [`${startDate}T00:00`, `${endDate}T23:59`].map((minute) =>
    new Date(minute).toISOString().slice(0, 16),
  );
}

/**
 * Returns the rows of the log. If the response contains entries, its return code is ignored.
 * Entries have no ID, so they are identified by their position.
 */
export function auditRows(reply: AuditLogPage, pageNumber: number) {
  const { results } = requireResponse(reply);
  if (!results?.length) requireSuccessfulResponse(reply);
  return withoutNullEntries(results ?? []).map((entry, at) => ({
    id: `${pageNumber}/${at}`,
    date: localTime(entry.actionOccurred),
    initiator: accountOf({ domain: entry.adminDomain, userId: entry.adminName }),
    target: accountOf({ domain: entry.userDomain, userId: entry.userName }),
    description: entry.description,
    isExpanded: false,
  }));
}

function localTime(text: string | null) {
  const time = new Date(text ?? '');
  return Number.isNaN(time.getTime()) ? text : time.toLocaleString();
}
