/*
 * Turns a request row into a copy ready for display, filling in user names and, for assignments
 * only, the deadline wording and its color.
 */
import type { FulfilmentRequest, RequestUser } from '../../core/api/approver/request-record';
import {
  certifConvertToDateToGo,
  deadlineColor,
  type DeadlineVariant,
} from '../../shared/dates/deadline';
import { withAction } from '../../shared/requests/work-item-name';
import { isAssignment } from './old-assignment';

const colors = { success: 1, warning: 2, danger: 3 } as const;

/** A row with its names and its date in words: an assignment's is the end of its campaign. */
export function shownAssignment(
  row: FulfilmentRequest,
  variant: DeadlineVariant,
  now = Date.now(),
): FulfilmentRequest {
  return {
    ...withAction(row),
    submittingUser: named(row.submittingUser) ?? { domain: '', userId: '', displayName: 'NA' },
    targetUser: named(row.targetUser),
    ...dateOf(row, variant, now),
  };
}

/**
 * An empty display name also falls back to the user ID. A missing user gives undefined, which lets
 * the caller substitute "NA" for the submitter.
 */
function named(user: RequestUser | null | undefined) {
  return user ? { ...user, displayName: user.displayName || user.userId } : undefined;
}

function dateOf(row: FulfilmentRequest, variant: DeadlineVariant, now: number) {
  if (!isAssignment(row)) return {};
  const displayDate = certifConvertToDateToGo(row.agData.projectEndDate, variant, now);
  // The color follows from the worded deadline, not the raw date. Without wording, the empty
  // object leaves the row's existing fields untouched.
  return displayDate ? { displayDate, color: colors[deadlineColor(displayDate)] } : {};
}
