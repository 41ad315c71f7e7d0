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

/** What a request would change, as its sections show it. */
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

/** By the person's calendar, so that a change of the clocks doesn't move the time of day. */
function twoWeeksEarlier(entry: RequestedExpiration): RequestedExpiration {
  const date = new Date(entry.expirationDate ?? '');
  if (isNeverDate(entry.expirationDate) || Number.isNaN(date.getTime())) return entry;
  date.setDate(date.getDate() - 14);
  return { ...entry, expirationDate: date.toISOString() };
}
