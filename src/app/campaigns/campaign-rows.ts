/*
 * Turns campaigns from the server into rows for a list, and filters and sorts these rows. `toRow`
 * computes the texts, colors and timestamps once, so that `filterAndSort` needs only the row's
 * name and one of its timestamps. The sort orders are objects that combine a display text with a
 * function returning the number to sort by.
 */
import { toDateString } from '../core/formats/dates';
import { certifConvertToDateToGo, deadlineColor } from '../shared/dates/deadline';
import type { Campaign } from './campaign';

/** A campaign with the texts that its row in the campaign list displays. */
export interface CampaignRow {
  id: number;
  name: string;
  snapshotMessage: string;
  owner: string;
  /** Start date with its label. */
  start: string;
  /**
   * The color is derived from this text rather than from the end date, so both have to fit
   * together.
   */
  timeLeft: string;
  timeColor: string;
  /** Undefined if the campaign has no assignments. */
  progress?: { completed: number; total: number; percent: number; open: number; color: string };
  /**
   * Milliseconds since 1970, or 0 if the date is missing or can't be parsed. The end time follows
   * the same rule.
   */
  startTime: number;
  endTime: number;
}

export function toRow(campaign: Campaign): CampaignRow {
  const { id, startDate, endDate, snapshotDate, snapshotMessage } = campaign;
  const timeLeft = certifConvertToDateToGo(endDate, 'left');
  const startTime = timeOf(startDate);
  return {
    id,
    name: campaign.campaignTemplate?.name || `Campaign ${id}`,
    snapshotMessage: (snapshotDate && snapshotMessage) || '',
    owner: campaign.owner?.name ?? '',
    start: `${startTime > Date.now() ? 'Starts on' : 'Created on'}: ${toDateString(startDate)}`,
    timeLeft,
    timeColor: deadlineColor(timeLeft),
    progress: progressOf(campaign),
    startTime,
    endTime: timeOf(endDate),
  };
}

function progressOf({ assignmentsCompleted, totalAssignments: total }: Campaign) {
  // Also prevents a division by zero in the share below.
  if (!total) return undefined;
  const completed = assignmentsCompleted ?? 0;
  const completedShare = completed / total;
  // Uses the exact share, not the rounded percentage. 329 of 1000 is displayed as 33% but is still
  // "danger", because 0.329 is less than 0.33.
  const color = completedShare < 0.33 ? 'danger' : completedShare <= 0.75 ? 'warning' : 'success';
  return {
    completed,
    total,
    percent: Math.round(completedShare * 100),
    open: total - completed,
    color,
  };
}

/**
 * Converts a date to a timestamp, because date strings with different UTC offsets can't be sorted
 * as text.
 */
function timeOf(date: string | null | undefined) {
  // `Date.parse` returns NaN for an empty or invalid date. NaN would make the comparisons in
  // `filterAndSort` meaningless, so it's replaced by 0. Such rows therefore count as the oldest.
  return Date.parse(date ?? '') || 0;
}

/**
 * Sorting is ascending by the returned number, so a minus sign puts the latest date first.
 */
export const campaignSorts = [
  { text: 'Most Recent Start Date', by: (row: CampaignRow) => -row.startTime },
  { text: 'Oldest Start Date', by: (row: CampaignRow) => row.startTime },
  { text: 'Most Recent End Date', by: (row: CampaignRow) => -row.endTime },
  { text: 'Oldest End Date', by: (row: CampaignRow) => row.endTime },
];
export type CampaignSort = (typeof campaignSorts)[number];

/**
 * An empty text matches each name. `filter` returns a new array, so sorting it leaves the caller's
 * `rows` in their order.
 */
export function filterAndSort(
  rows: readonly CampaignRow[],
  text: string,
  { by: sortValue }: CampaignSort,
) {
  const wanted = text.toLowerCase();
  return rows
    .filter(({ name }) => name.toLowerCase().includes(wanted))
    .sort((one, other) => sortValue(one) - sortValue(other));
}
