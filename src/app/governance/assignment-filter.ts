import type { Assignment } from '../core/api/governance/assignment';
import { decisionLabel } from '../core/constants/assignment-decisions';
import { toMediumDate } from '../core/formats/dates';
import { localDay } from '../shared/dates/local-day';
import { assignmentTitle } from '../shared/requests/deciding/decision-subject';
import type { RowFilter } from '../shared/requests/lists/row-filter.component';

/** Filter of the assignment list. Empty arrays match all assignments. */
export interface AssignmentFilter<Action = Assignment['lastDecisionType']> {
  /** "All", "Auditor" or "Reviewer". */
  agTypeFilter: string;
  /** Types of the latest decision. Null matches assignments without a decision. */
  agActionFilter: Action[];
  filterCampaigns: string[];
  onlyFlagged: boolean;
  hasPeriod: boolean;
  /** If `hasPeriod` is set, only campaigns that end between these two days match. */
  fromFilterDate: string;
  toFilterDate: string;
}

export const noFilter: Readonly<AssignmentFilter> = {
  agTypeFilter: 'All',
  agActionFilter: [],
  filterCampaigns: [],
  onlyFlagged: false,
  hasPeriod: false,
  fromFilterDate: '',
  toFilterDate: '',
};

/** Returns whether any filter is active. A period with only one date is ignored. */
export function isDataFiltered(filter: AssignmentFilter) {
  const { hasPeriod, fromFilterDate, toFilterDate } = filter;
  const unfiltered = { ...noFilter, hasPeriod, fromFilterDate, toFilterDate };
  return !!createPeriodCheck(filter) || JSON.stringify(filter) !== JSON.stringify(unfiltered);
}

export function filterAssignments(assignments: readonly Assignment[], filter: AssignmentFilter) {
  const { agTypeFilter, agActionFilter, filterCampaigns, onlyFlagged } = filter;
  const period = createPeriodCheck(filter);
  // Compare the displayed names, because the same decision has one type for auditors and another
  // for reviewers.
  const actions = agActionFilter.map(decisionLabel);
  return assignments.filter(
    ({ campaign, lastDecisionType, isAuditorDecision, flags }) =>
      (!filterCampaigns.length || filterCampaigns.includes(campaign.campaignTemplate.name)) &&
      (!actions.length || actions.includes(decisionLabel(lastDecisionType))) &&
      (agTypeFilter === 'All' || (agTypeFilter === 'Auditor') === !!isAuditorDecision) &&
      (!period || period(Date.parse(campaign.endDate))) &&
      (!onlyFlagged || !!flags?.flagged),
  );
}

/** Returns a description of the active filters for the bulk-decision page. */
export function activeFiltersText(filter: AssignmentFilter, searchInput: string) {
  return filterWords({
    ...filter,
    ...(!createPeriodCheck(filter) && { fromFilterDate: '', toFilterDate: '' }),
    searchInput: searchInput.trim(),
    agActionFilter: filter.agActionFilter.map(decisionLabel),
  });
}

type NamedFilters = AssignmentFilter<string> & RowFilter & { searchInput: string };

/**
 * Returns a description of the active filters, with the labels of the filter dialog. Also used by
 * the legacy access reviews.
 */
export function filterWords(filter: Partial<NamedFilters>) {
  const { searchInput, agTypeFilter, fromFilterDate, toFilterDate } = filter;
  const words: Record<keyof NamedFilters, string | false | undefined> = {
    searchInput: searchInput && `"${searchInput}"`,
    agTypeFilter: agTypeFilter !== 'All' && agTypeFilter,
    agActionFilter: filter.agActionFilter?.join(', '),
    // The page displays the campaigns as its heading.
    filterCampaigns: '',
    onlyFlagged: filter.onlyFlagged && 'Only Flagged',
    // The two dates describe the period.
    hasPeriod: '',
    fromFilterDate: fromFilterDate && `Start: ${toMediumDate(fromFilterDate)}`,
    toFilterDate: toFilterDate && `End: ${toMediumDate(toFilterDate)}`,
  };
  return Object.values(words).filter(Boolean).join(', ');
}

/**
 * Returns a function that checks whether a time is within the filter's period. The two dates can be
 * in either order. Returns undefined if the filter has no period or a date is missing.
 */
function createPeriodCheck({ hasPeriod, fromFilterDate, toFilterDate }: AssignmentFilter) {
  if (!hasPeriod || !fromFilterDate || !toFilterDate) return undefined;
  const [first, last] = [localDay(fromFilterDate), localDay(toFilterDate)].sort();
  const [start, end] = [Date.parse(`${first}T00:00`), Date.parse(`${last}T23:59`)];
  return (time: number) => time >= start && time <= end;
}

export function searchAssignments(assignments: readonly Assignment[], text: string) {
  if (!text.trim()) return [...assignments];
  const searchText = text.toLowerCase();
  return assignments.filter((assignment) => {
    const { campaign, user, request } = assignment;
    return [
      assignmentTitle(assignment),
      campaign.campaignTemplate.name,
      user?.userId,
      user?.name,
      user?.title,
      user?.department,
      user?.city,
      user?.state,
      request?.requestingUserAccount,
      request?.requestingUserDisplayName,
    ].some((each) => each?.toLowerCase().includes(searchText));
  });
}

/** Sorts the assignments by the end dates of their campaigns. Invalid dates come last. */
export function sortByEnd(assignments: readonly Assignment[]) {
  const timeOf = ({ campaign }: Assignment) => Date.parse(campaign.endDate) || Infinity;
  const times = new Map(assignments.map((assignment) => [assignment, timeOf(assignment)]));
  return assignments.toSorted((one, other) => {
    const [first, second] = [times.get(one)!, times.get(other)!];
    return first === second ? 0 : first - second;
  });
}

/**
 * Returns the campaigns and decisions that occur in the assignments, as options for the filter
 * dialog.
 */
export function filterOptionsOf(assignments: readonly Assignment[]) {
  const names = new Set(assignments.map(({ campaign }) => campaign.campaignTemplate.name));
  const allActions = [...new Set(assignments.map(({ lastDecisionType }) => lastDecisionType))];
  const userCampaigns = [...names]
    .filter(Boolean)
    .sort((one, other) => one.localeCompare(other, undefined, { sensitivity: 'accent' }));
  return { userCampaigns, allActions };
}
export type FilterOptions = ReturnType<typeof filterOptionsOf>;
