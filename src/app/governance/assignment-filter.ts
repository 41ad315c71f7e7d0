import type { Assignment } from '../core/api/governance/assignment';
import { decisionWord } from '../core/constants/assignment-decisions';
import { localDay } from '../shared/dates/local-day';
import { assignmentTitle } from '../shared/requests/deciding/decision-subject';
import { filterWords } from './filter-words';

/** Which of the loaded assignments are listed. Empty lists let all of them pass. */
export interface AssignmentFilter {
  /** "All", "Auditor" or "Reviewer". */
  agTypeFilter: string;
  /** The latest decisions; null is undecided. */
  agActionFilter: Assignment['lastDecisionType'][];
  /** By the campaigns' names. */
  filterCampaigns: string[];
  isFlagView: boolean;
  hasPeriod: boolean;
  /** The first and the last day on which a campaign may end, as the date picker gives them. */
  fromFilterDate: string;
  toFilterDate: string;
}

export const noFilter: Readonly<AssignmentFilter> = {
  agTypeFilter: 'All',
  agActionFilter: [],
  filterCampaigns: [],
  isFlagView: false,
  hasPeriod: false,
  fromFilterDate: '',
  toFilterDate: '',
};

/** Half a period counts as none. */
export function isDataFiltered(filter: AssignmentFilter) {
  return (
    !!createPeriodCheck(filter) ||
    filter.agTypeFilter !== 'All' ||
    filter.filterCampaigns.length > 0 ||
    filter.agActionFilter.length > 0 ||
    filter.isFlagView
  );
}

export function filterAssignments(assignments: readonly Assignment[], filter: AssignmentFilter) {
  const { agTypeFilter, agActionFilter, filterCampaigns, isFlagView } = filter;
  const period = createPeriodCheck(filter);
  // Auditors and reviewers decide alike in one word, by types of their own.
  const actions = agActionFilter.map(decisionWord);
  return assignments.filter(
    ({ campaign, lastDecisionType, isAuditorDecision, flags }) =>
      (!filterCampaigns.length || filterCampaigns.includes(campaign.campaignTemplate.name)) &&
      (!actions.length || actions.includes(decisionWord(lastDecisionType))) &&
      (agTypeFilter === 'All' || (agTypeFilter === 'Auditor') === !!isAuditorDecision) &&
      (!period || period(Date.parse(campaign.endDate))) &&
      (!isFlagView || !!flags?.flagged),
  );
}

/** Lists the active filters other than the campaign, for the page that they were passed to. */
export function activeFiltersText(filter: AssignmentFilter, searchInput: string) {
  const [fromFilterDate, toFilterDate] = createPeriodCheck(filter)
    ? [filter.fromFilterDate, filter.toFilterDate]
    : ['', ''];
  return filterWords({
    searchInput: searchInput.trim(),
    agTypeFilter: filter.agTypeFilter,
    agActionFilter: filter.agActionFilter.map(decisionWord),
    onlyFlagged: filter.isFlagView,
    fromFilterDate,
    toFilterDate,
  });
}

/** Whether a moment lies in the filter's days, whichever of them was given first. */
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

/** The campaign that ends first comes first. One whose end can't be read is last. */
export function sortByEnd(assignments: readonly Assignment[]) {
  const timeOf = ({ campaign }: Assignment) => Date.parse(campaign.endDate) || Infinity;
  const times = new Map(assignments.map((assignment) => [assignment, timeOf(assignment)]));
  return assignments.toSorted((one, other) => {
    const [first, second] = [times.get(one)!, times.get(other)!];
    return first === second ? 0 : first - second;
  });
}

/** What the loaded assignments give to choose from. */
export function filterOptionsOf(assignments: readonly Assignment[]) {
  const names = new Set(assignments.map(({ campaign }) => campaign.campaignTemplate.name));
  const allActions = [...new Set(assignments.map(({ lastDecisionType }) => lastDecisionType))];
  const userCampaigns = [...names]
    .filter(Boolean)
    .sort((one, other) => one.localeCompare(other, undefined, { sensitivity: 'accent' }));
  return { userCampaigns, allActions };
}
export type FilterOptions = ReturnType<typeof filterOptionsOf>;
