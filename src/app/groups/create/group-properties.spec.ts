/*
 * Checks the rules for the first step's input: which missing field is reported, which container
 * and type are selected, and which end date is allowed. The functions under test need no Angular
 * setup, so each table row is simply input and expected result.
 */
import { describe, expect, it } from 'vitest';
import { minDate, toIsoString } from '../../core/formats/dates';
import {
  placementOptions,
  emptyProperties,
  matchingPlacement,
  allowedExpirationDate,
  createLifespan,
  findMissingField,
} from './group-properties';

/**
 * The `OU=` prefix is three characters long, which `slice(3)` below relies on.
 */
const container = (name: string, isDefault = false) => ({
  distinguishedName: `OU=${name}`,
  canonicalName: `harbor/${name}`,
  isDefault,
});
const type = (groupType: number) => ({ groupType, groupTypeDesc: `Type ${groupType}` });

// Each of the first five rows lacks two fields that are neighbours in the required order and
// expects the message of the earlier one. Together they pin down the whole order. Text of only
// spaces or line breaks counts as missing.
it.each([
  [{ selectedConnector: undefined, groupName: '' }, 'Please select connector.'],
  [{ groupName: '  ', selectedOU: undefined }, 'Please add group name.'],
  [{ selectedOU: undefined, justification: '' }, 'Please select container.'],
  [{ justification: ' \n', selectedGroupType: undefined }, 'Please add justification.'],
  [{ selectedGroupType: undefined, expirationDateTime: '' }, 'Please select group type.'],
  [{ expirationDateTime: '' }, 'Please select an end date.'],
  [{}, undefined],
])('reports the first missing field: %j', (lacks, text) => {
  // `minDate()` means "never expires", so it counts as a filled-in end date.
  const whole = {
    ...emptyProperties(),
    selectedConnector: { connectorID: 4, connectorName: 'HARBOR' },
    selectedOU: container('Staff'),
    selectedGroupType: type(3),
    groupName: 'Crew',
    justification: 'Needed',
    expirationDateTime: minDate(),
  };
  expect(findMissingField({ ...whole, ...lacks })?.message).toBe(text);
});

describe('container and type after the lists of a connector have loaded', () => {
  // 'Builtin' is also a default and comes first, so it would win over 'Staff' if it weren't
  // filtered out. The lowercase 'builtin' stays, because the filter is case-sensitive.
  const containers = [container('Builtin', true), container('builtin'), container('Staff', true)];

  it.each([
    [
      'are the default container and the only type if nothing was selected',
      undefined,
      undefined,
      [3],
      'Staff',
      3,
    ],
    [
      'include no type if nothing was selected and there are several types',
      undefined,
      undefined,
      [3, 4],
      'Staff',
      undefined,
    ],
    ['stay as selected if the connector has them', 'builtin', 4, [3, 4], 'builtin', 4],
    ['are reset if the connector lacks them', 'Builtin', 5, [3, 4], 'Staff', undefined],
  ])('%s', (_, ou, groupType, types, fittedOu, fittedType) => {
    const chosen = {
      ...emptyProperties(),
      selectedOU: ou ? container(ou) : undefined,
      selectedGroupType: groupType ? type(groupType) : undefined,
    };
    // In the last row, 'Builtin' has been filtered out, so the default 'Staff' replaces it. Type 5
    // isn't in [3, 4], and with two types there is no automatic choice.
    const fitted = matchingPlacement(chosen, placementOptions(containers, types.map(type)));
    expect(fitted.selectedOU?.distinguishedName.slice(3)).toBe(fittedOu);
    expect(fitted.selectedGroupType?.groupType).toBe(fittedType);
  });
});

// March 10 plus 30 days is April 9, 14:00. That exact time is still allowed, while 15:00 is too
// late and falls back to the start of April 9.
describe('expiration date of a group that can exist for 30 days from March 10, 14:00', () => {
  // Months count from 0, so 3 is April.
  const april = (day: number, hour = 0) => toIsoString(new Date(2023, 3, day, hour));

  it.each([
    ['is the start of the last day by default', undefined, true, april(9)],
    ['stays as selected if it is allowed', april(9, 14), false, april(9, 14)],
    ['is the start of the last day if the selected date is too late', april(9, 15), true, april(9)],
    ['stays "never" if the connector allows it', minDate(), true, minDate()],
    ['is the start of the last day if "never" is not allowed', minDate(), false, april(9)],
  ])('%s', (_, chosen, mayNeverExpire, end) => {
    expect(
      allowedExpirationDate(chosen, createLifespan(30, mayNeverExpire, new Date(2023, 2, 10, 14))),
    ).toBe(end);
  });
});
