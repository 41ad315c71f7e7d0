import type {
  ApproverRequest,
  RequestChanges,
  RequestedExpiration,
} from '../../core/api/approver/request-record';
import { isNeverDate } from '../../core/formats/dates';
import { RequestType, RoutableItemType } from '../../core/constants/request-types';

type TypeAndItemType = Pick<ApproverRequest, 'type' | 'itemType'>;

export function isPrivilegeOrRole({ itemType }: TypeAndItemType) {
  return itemType === RoutableItemType.privilege || itemType === RoutableItemType.role;
}

/**
 * Returns the requested changes as displayed on the page. For a new expiration date of a privilege
 * or role, the server sends a date that is two weeks later than the one to display. So the function
 * subtracts two weeks.
 */
export function requestTypeDataOf(request: TypeAndItemType, changes: RequestChanges) {
  const { connectorsIds, guidsToChange, workflowParticipationRemoval } = changes;
  const showsTwoWeeksEarlier =
    isPrivilegeOrRole(request) && request.type === RequestType.CHANGE_ACCT_EXPIRATION;
  return {
    guidsToChange,
    workflowParticipationRemoval,
    connectorsIds: showsTwoWeeksEarlier ? connectorsIds?.map(twoWeeksEarlier) : connectorsIds,
    newUserData: { ...changes.newUserData, picture: changes.newUserPicture },
  };
}

/**
 * Subtracts two weeks in local time, so that a daylight saving change doesn't shift the time of
 * day.
 */
function twoWeeksEarlier(entry: RequestedExpiration): RequestedExpiration {
  const date = new Date(entry.expirationDate ?? '');
  if (isNeverDate(entry.expirationDate) || Number.isNaN(date.getTime())) return entry;
  date.setDate(date.getDate() - 14);
  return { ...entry, expirationDate: date.toISOString() };
}
