import { groupReference, type ManagedGroup } from '../../core/api/groups/group-record';
import type { GssService } from '../../core/api/groups/gss.service';
import { userReference, type UserRow } from '../../core/api/users/user-record';
import { minDate } from '../../core/formats/dates';
import { MessageConstants } from '../../core/constants/message-constants';
import { FEWEST_OWNERS } from '../people/owner-limits';
import { isPrimary } from '../people/primary-owner';
import type { CheckedProperties } from './group-properties';

export interface Chosen {
  owners: UserRow[];
  members: UserRow[];
  memberships: ManagedGroup[];
}

/** The tabs lead around the steps in which people are chosen. */
export function missingPeople({ owners, members }: Chosen) {
  if (!members.length) return 'Group must have at least one member.';
  return owners.length < FEWEST_OWNERS ? MessageConstants.OWNERS_RESTRICTION : undefined;
}

/** What `submitCreateRequestGroup` takes. The server makes the first owner the primary one. */
export function groupCreation(
  properties: CheckedProperties,
  { owners, members, memberships }: Chosen,
  asAdmin: boolean,
): Parameters<GssService['submitCreateRequestGroup']> {
  const { startDateTime, expirationDateTime: end } = properties;
  const general = {
    exchangeGroupType: properties.selectedGroupType.groupType,
    groupName: properties.groupNameWithPrefix,
    description: properties.groupDescription,
    justification: properties.justification,
    ouDN: properties.selectedOU.distinguishedName,
  };
  const inOrder = [...owners.filter(isPrimary), ...owners.filter((owner) => !isPrimary(owner))];
  return [
    properties.selectedConnector.connectorID,
    general,
    { listOwnerGuids: inOrder.map(userReference) },
    startDateTime,
    end === minDate() ? null : end,
    members.map(userReference),
    memberships.map(groupReference),
    asAdmin,
    true,
  ];
}
