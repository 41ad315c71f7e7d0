import type { FulfilmentRequest } from '../../core/api/approver/request-record';
import {
  certifConvertToDateToGo,
  deadlineColor,
  type DeadlineVariant,
} from '../../shared/dates/deadline';
import { withDisplayValues } from '../../shared/requests/rows/item-display-values';
import { isAssignment } from './legacy-assignment';

const colors = { success: 1, warning: 2, danger: 3 } as const;

/**
 * Returns the row with the texts that the list displays, and the color of the deadline. The
 * deadline of an assignment is the end of its campaign.
 */
export function withDeadline(
  row: FulfilmentRequest,
  variant: DeadlineVariant,
  now = Date.now(),
): FulfilmentRequest {
  const shown = withDisplayValues(row, now);
  if (!isAssignment(row)) return shown;
  const displayDate = certifConvertToDateToGo(row.agData.projectEndDate, variant, now);
  return { ...shown, displayDate, color: colors[deadlineColor(displayDate)] };
}
