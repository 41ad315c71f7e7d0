import { groupReference, type ManagedGroup } from '../../core/api/groups/group-record';
import type { GssService } from '../../core/api/groups/gss.service';
import { userReference, type UserRow } from '../../core/api/users/user-record';
import { minDate } from '../../core/formats/dates';
import { MessageConstants } from '../../core/constants/message-constants';
import { MIN_OWNERS } from '../people/owner-limits';
import { isPrimary } from '../people/primary-owner';
import type { CompleteGroupProperties } from './group-properties';

export interface GroupSelection {
  owners: UserRow[];
  members: UserRow[];
  memberships: ManagedGroup[];
}

/**
 * Returns an error message if the group has too few members or owners. The steps check this too,
 * but users can skip steps with the wizard's tabs.
 */
export function missingPeopleError({ owners, members }: GroupSelection) {
  if (!members.length) return 'Group must have at least one member.';
  return owners.length < MIN_OWNERS ? MessageConstants.OWNERS_RESTRICTION : undefined;
}

/**
 * Returns the arguments for `submitCreateRequestGroup`. Lists the primary owner first, because the
 * server makes the first owner the primary one.
 */
export function createGroupArguments(
  properties: CompleteGroupProperties,
  { owners, members, memberships }: GroupSelection,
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
  const primaryOwnerFirst = [
    ...owners.filter(isPrimary),
    ...owners.filter((owner) => !isPrimary(owner)),
  ];
  return [
    properties.selectedConnector.connectorID,
    general,
    { listOwnerGuids: primaryOwnerFirst.map(userReference) },
    startDateTime,
    end === minDate() ? null : end,
    members.map(userReference),
    memberships.map(groupReference),
    asAdmin,
    true,
  ];
}
