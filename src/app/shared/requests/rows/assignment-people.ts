import type { Assignment } from '../../../core/api/governance/assignment';
import type { PersonId } from '../../../core/people/user.service';
import { accountOf } from '../../people/person-name';

export interface AssignmentPerson extends PersonId {
  displayName: string;
  email: string;
}

/** Returns the user who has the reviewed access, or undefined if nobody has it. */
export function holderOf({ user }: Assignment): AssignmentPerson | undefined {
  return user ? personOf(user.domain, user.userId, user.name, user.email) : undefined;
}

/** Returns the user who requested the reviewed access, or undefined if nobody requested it. */
export function requesterOf({ request }: Assignment): AssignmentPerson | undefined {
  return request
    ? personOf(
        request.requestingUserDomain,
        request.requestingUserAccount,
        request.requestingUserDisplayName,
        request.requestingUserEmail,
      )
    : undefined;
}

export type MappedProperties = NonNullable<Assignment['connectorAttributes']>;

/**
 * Finds the properties by which users can distinguish similar assignments: those about the same
 * access and the same account. Returns a function that accepts an assignment, and returns the
 * properties whose values differ from those of a similar assignment.
 */
export function createDifferenceFinder(assignments: readonly Assignment[]) {
  const assignmentsByKey = new Map<string, Assignment[]>();
  const similarAssignments = (assignment: Assignment) => {
    const { entitlement, user } = assignment;
    const key = JSON.stringify([entitlement.name, accountOf(holderOf(assignment)), user?.name]);
    if (!assignmentsByKey.has(key)) assignmentsByKey.set(key, []);
    return assignmentsByKey.get(key)!;
  };
  for (const assignment of assignments) similarAssignments(assignment).push(assignment);
  const valueIn = ({ connectorAttributes }: Assignment, name: string) =>
    connectorAttributes?.find(({ attributeName }) => attributeName === name)?.attributeValue;
  return (assignment: Assignment): MappedProperties =>
    (assignment.connectorAttributes ?? []).filter(
      ({ attributeName, attributeValue }) =>
        attributeValue &&
        similarAssignments(assignment).some(
          (twin) => valueIn(twin, attributeName) !== attributeValue,
        ),
    );
}

function personOf(...[domain, userId, displayName, email]: (string | null | undefined)[]) {
  return {
    domain: domain ?? '',
    userId: userId ?? '',
    displayName: displayName ?? '',
    email: email ?? '',
  };
}
