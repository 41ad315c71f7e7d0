import { isNeverDate, toFirstMinuteIsoString, toIsoString } from '../../core/formats/dates';
import { MessageConstants } from '../../core/constants/message-constants';

export interface GroupSystem {
  connectorID: number;
  connectorName: string;
  /** Path of the connector's picture, without the server's URL. */
  imagePath?: string;
}

export interface Container {
  distinguishedName: string;
  canonicalName: string;
  isDefault?: boolean;
}

export interface GroupTypeEntry {
  groupType: number;
  groupTypeDesc: string;
}

/** Input of the first step of the wizard for a new group. */
export interface GroupProperties {
  selectedConnector?: GroupSystem;
  selectedOU?: Container;
  selectedGroupType?: GroupTypeEntry;
  groupName: string;
  groupDescription: string;
  justification: string;
  /**
   * Final name of the group, which may contain a prefix. The server returns it when it checks the
   * entered name.
   */
  groupNameWithPrefix: string;
  startDateTime: string;
  /** `minDate()` if the group never expires. Empty until there is a default value. */
  expirationDateTime: string;
  showDateTime: boolean;
}

export type CompleteGroupProperties = Required<GroupProperties>;

export function emptyProperties(now = new Date()): GroupProperties {
  return {
    groupName: '',
    groupDescription: '',
    justification: '',
    groupNameWithPrefix: '',
    startDateTime: toIsoString(now),
    expirationDateTime: '',
    showDateTime: false,
  };
}

const requiredFields = [
  { field: 'selectedConnector', message: MessageConstants.CONNECTOR_REQUIRED },
  { field: 'groupName', message: MessageConstants.GROUP_NAME_REQUIRED },
  { field: 'selectedOU', message: MessageConstants.CONTAINER_REQUIRED },
  { field: 'justification', message: MessageConstants.JUSTIFICATION_REQUIRED },
  { field: 'selectedGroupType', message: MessageConstants.GROUP_REQUIRED },
  { field: 'expirationDateTime', message: 'Please select an end date.' },
] as const;
export type RequiredField = (typeof requiredFields)[number];

/** Returns the first missing field with its error message, or undefined if none is missing. */
export function findMissingField(properties: GroupProperties): RequiredField | undefined {
  return requiredFields.find(({ field }) => {
    const value = properties[field];
    return typeof value === 'string' ? !value.trim() : !value;
  });
}

export interface PlacementOptions {
  containers: Container[];
  types: GroupTypeEntry[];
}

export function placementOptions(ouList: Container[], types: GroupTypeEntry[]): PlacementOptions {
  const containers = ouList.filter(({ canonicalName }) => !canonicalName.includes('Builtin'));
  return { containers, types: [...types] };
}

/**
 * Returns the container and group type to select. If the connector offers what the user selected,
 * it stays selected. Otherwise, the default container is selected, and the group type only if there
 * is just one.
 */
export function matchingPlacement(
  { selectedOU, selectedGroupType }: Partial<GroupProperties>,
  { containers, types }: PlacementOptions,
) {
  const container = containers.find(
    ({ distinguishedName }) => distinguishedName === selectedOU?.distinguishedName,
  );
  const type = types.find(({ groupType }) => groupType === selectedGroupType?.groupType);
  return {
    selectedOU: container ?? containers.find(({ isDefault }) => isDefault),
    selectedGroupType: types.length === 1 ? types[0] : type,
  };
}

export interface Lifespan {
  maxExpirationDate: string;
  allowNeverExpire: boolean;
}

export function createLifespan(
  maxDays: number,
  allowNeverExpire: boolean,
  now = new Date(),
): Lifespan {
  const latest = new Date(now);
  latest.setDate(latest.getDate() + maxDays);
  if (Number.isNaN(latest.getTime())) throw new Error('The response has no number of days.');
  return { maxExpirationDate: toIsoString(latest), allowNeverExpire };
}

/**
 * Returns the selected expiration date if the connector allows it. Otherwise, returns the start of
 * the last allowed day.
 */
export function allowedExpirationDate(chosen: string | undefined, lifespan: Lifespan) {
  const latest = Date.parse(lifespan.maxExpirationDate);
  if (chosen && (isNeverDate(chosen) ? lifespan.allowNeverExpire : Date.parse(chosen) <= latest)) {
    return chosen;
  }
  return toFirstMinuteIsoString(new Date(latest - 1000));
}
