import type { RequestStatusRow } from '../../core/api/approver/request-record';
import { toLocalText } from '../../core/formats/dates';
import type { PersonId } from '../../core/people/user.service';
import type { StatusType } from '../../shared/requests/lists/history-choice.component';

const statusTypeLabels: Record<StatusType, string> = {
  inProcess: 'In-Process Requests',
  reqHistory: 'Request History',
  accessHistory: 'Access History',
};

/** Result of the filter dialog. The page's query parameters use the same names. */
export interface StatusFilterResult extends Partial<PersonId> {
  isRequestHistory?: boolean;
  statusType?: string;
  userType?: string;
}

/** Selected list, and the user whose requests it contains. */
export interface StatusFilter extends PersonId {
  statusType: StatusType;
  isSubmitter: boolean;
}

/**
 * Converts the dialog result or query parameters to a filter. If the list type is missing or
 * unknown, returns the history of requests submitted by the signed-in user.
 */
export function statusFilterOf(result: StatusFilterResult, me: PersonId): StatusFilter {
  const statusType = (Object.keys(statusTypeLabels) as StatusType[]).find(
    (each) => each === result.statusType,
  );
  if (!statusType) return { statusType: 'reqHistory', isSubmitter: true, ...me };
  return {
    statusType,
    isSubmitter: result.userType === 'submitter',
    domain: result.domain || me.domain,
    userId: result.userId || me.userId,
  };
}

export function headerLabel({ statusType, isSubmitter, domain, userId }: StatusFilter) {
  return `${statusTypeLabels[statusType]} ${isSubmitter ? 'By' : 'For'} ${domain}/${userId}`;
}

export function emptyText({ statusType, isSubmitter, domain, userId }: StatusFilter) {
  const relation = isSubmitter ? 'submitted by' : 'for';
  return `There are no ${statusTypeLabels[statusType]} ${relation} ${domain}/${userId}.`;
}

export const sortTypeArray = [
  { text: 'Id', key: 'requestId' },
  { text: 'Request Name', key: 'objectName' },
  { text: 'Status', key: 'statusDisplayText' },
  { text: 'Type', key: 'typeText' },
  { text: 'Action', key: 'actionDisplayText' },
] as const;
export type SortType = (typeof sortTypeArray)[number];

/**
 * Returns the rows that match the search, in ascending order. Sorting is case-sensitive, with
 * capital letters first. Rows with equal values keep their order.
 */
export function requestStatusFilter(
  rows: readonly RequestStatusRow[],
  search: string,
  key: SortType['key'],
) {
  const searchText = search.toLowerCase();
  const isFound = (row: RequestStatusRow) =>
    [
      row.actionDisplayText,
      row.statusDisplayText,
      row.objectName,
      row.targetDomain,
      row.targetUser,
      row.requestId,
    ].some((text) =>
      String(text ?? '')
        .toLowerCase()
        .includes(searchText),
    );
  return rows.filter(isFound).sort((one, other) => {
    const [first, second] = [one[key] ?? '', other[key] ?? ''];
    return Number(first > second) - Number(first < second);
  });
}

/**
 * Returns "Never" for a missing date or one in 1969 or 1970. Unlike `isNeverDate`, this function
 * treats the year 1 as a normal date.
 */
export function rowDateText(date: string | null | undefined) {
  return !date || /1970|1969/.test(date.replace(/\.\d+/, '')) ? 'Never' : toLocalText(date);
}
