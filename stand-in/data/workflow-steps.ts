import type { WorkflowParticipationItem } from '../../src/app/core/api/users/wp.service.ts';
import { RoutableItemType } from '../../src/app/core/constants/request-types.ts';
import { stateOfEach } from './people.ts';
import type { Person } from './person.ts';
import { portraitOf } from './portraits.ts';

export interface WorkflowStep extends WorkflowParticipationItem {
  workflowDetailID: number;
}

const { privilege, role, group } = RoutableItemType;
const kinds = { [privilege]: 'Privilege', [role]: 'Role', [group]: 'Group' };

const samples = [
  ['Tug Dispatch', privilege, 'Sends the tugs out', 'Harbor/Operations', 1, 2],
  ['berth planner', privilege, 'Plans who lies where', 'Harbor/Operations', 2, 3],
  ['Fuel Depot', privilege, '', 'Harbor/Supplies', 0, 1],
  ['Tug Mate', role, 'Second in command on a tug', 'Crews', 1, 1],
  ['Écluse Keeper', role, 'Works the locks of the R&D basin', 'Crews', 3, 3],
  ['Tug Crews', group, 'Everybody who sails on a tug', '', 1, 2],
] as const;

/**
 * Returns all workflow steps that ever had the user as an approver, with IDs from 1. Tina Vale has
 * six steps, her direct reports have two, and all other users have none.
 */
export const stepsOf = stateOfEach((person): WorkflowStep[] => {
  const count = person.userId === 'tina.vale' ? 6 : person.manager === 'tina.vale' ? 2 : 0;
  return samples
    .slice(0, count)
    .map(([name, itemType, description, resourceName, routeOrder, numberOfApprovers], at) => ({
      workflowDetailID: at + 1,
      name,
      approverDomain: person.domain,
      approverUser: person.userId,
      itemType,
      itemTypeText: kinds[itemType],
      description,
      resourceName,
      routeOrder,
      numberOfApprovers,
      image: at === 2 ? undefined : pictureOf(person, at === 1 ? 45_000 : 0),
    }));
});

/** Returns the IDs of the steps from which the user was removed. */
export const removedStepsOf = stateOfEach(() => new Set<number>());

export function removeFromSteps(person: Person, steps: { workflowDetailID: number }[]) {
  for (const { workflowDetailID } of steps) removedStepsOf(person).add(workflowDetailID);
}

/**
 * Returns the user's picture, extended to `size` bytes. A large picture doesn't fit into a
 * spreadsheet cell.
 */
function pictureOf({ number }: Person, size: number) {
  const picture = portraitOf(number);
  const filled = Buffer.concat([picture], Math.max(size, picture.length));
  return `data:image/png;base64,${filled.toString('base64')}`;
}
