/*
 * Checks that membership passes through nested groups, that a circle of groups doesn't trap the
 * search, and that owning a group isn't membership.
 */
import { expect, it } from 'vitest';
import { addGroup, deleteGroup, groupsOf } from './groups.ts';
import { knownPerson } from './people.ts';

it('a user belongs to the groups that contain their groups, even if groups contain each other', () => {
  const names = () => groupsOf(knownPerson('vera.west')).map(({ name }) => name);
  const desk = addGroup({ name: 'Desk', members: ['vera.west'] });
  const hall = addGroup({ name: 'Hall', nested: [desk.groupId] });
  const house = addGroup({ name: 'House', nested: [hall.groupId] });
  addGroup({ name: 'Only owned', owners: ['vera.west'] });
  // Closes the circle: House contains Hall, Hall contains Desk, and Desk contains House.
  desk.nested.add(house);
  expect(names()).toEqual(['Desk', 'Hall', 'House']);

  // Hall was the only link from Desk to House, and must also vanish from House's nested groups.
  deleteGroup(hall);
  expect(names()).toEqual(['Desk']);
  expect(house.nested.size).toBe(0);
});
