import { describe, expect, it } from 'vitest';
import { minDate, toIsoString } from '../../core/formats/dates';
import {
  placementOptions,
  emptyProperties,
  matchingPlacement,
  allowedExpirationDate,
  createLifespan,
  verifyGroupInfo,
} from './group-properties';

const container = (name: string, isDefault = false) => ({
  distinguishedName: `OU=${name}`,
  canonicalName: `harbor/${name}`,
  isDefault,
});
const type = (groupType: number) => ({ groupType, groupTypeDesc: `Type ${groupType}` });

it.each([
  [{ selectedConnector: undefined, groupName: '' }, 'Please select connector.'],
  [{ groupName: '  ', selectedOU: undefined }, 'Please add group name.'],
  [{ selectedOU: undefined, justification: '' }, 'Please select container.'],
  [{ justification: ' \n', selectedGroupType: undefined }, 'Please add justification.'],
  [{ selectedGroupType: undefined }, 'Please select group type.'],
  [{}, undefined],
])('asks for the first thing that is missing: %j', (lacks, text) => {
  const whole = {
    ...emptyProperties(),
    selectedConnector: { connectorID: 4, connectorName: 'HARBOR' },
    selectedOU: container('Staff'),
    selectedGroupType: type(3),
    groupName: 'Crew',
    justification: 'Needed',
  };
  expect(verifyGroupInfo({ ...whole, ...lacks })).toBe(text);
});

describe("a connector's lists", () => {
  const containers = [container('Builtin', true), container('builtin'), container('Staff', true)];

  it.each([
    ['propose the default container and a single type', undefined, undefined, [3], 'Staff', 3],
    ['propose no type of several', undefined, undefined, [3, 4], 'Staff', undefined],
    ['keep what was selected', 'builtin', 4, [3, 4], 'builtin', 4],
    ['replace what they lack', 'Builtin', 5, [3, 4], 'Staff', undefined],
  ])('%s', (_, ou, groupType, types, fittedOu, fittedType) => {
    const chosen = {
      ...emptyProperties(),
      selectedOU: ou ? container(ou) : undefined,
      selectedGroupType: groupType ? type(groupType) : undefined,
    };
    const fitted = matchingPlacement(chosen, placementOptions(containers, types.map(type)));
    expect(fitted.selectedOU?.distinguishedName.slice(3)).toBe(fittedOu);
    expect(fitted.selectedGroupType?.groupType).toBe(fittedType);
  });
});

describe('the end of a group that may live 30 days from 10 March, 14:00', () => {
  const april = (day: number, hour = 0) => toIsoString(new Date(2023, 3, day, hour));

  it.each([
    ['is preset to the start of the last day', undefined, true, april(9)],
    ['stays as chosen', april(9, 14), false, april(9, 14)],
    ['is preset where it lies too far', april(9, 15), true, april(9)],
    ['stays away where it may', minDate(), true, minDate()],
    ['is preset where there must be one', minDate(), false, april(9)],
  ])('%s', (_, chosen, mayNeverExpire, end) => {
    expect(
      allowedExpirationDate(chosen, createLifespan(30, mayNeverExpire, new Date(2023, 2, 10, 14))),
    ).toBe(end);
  });
});
