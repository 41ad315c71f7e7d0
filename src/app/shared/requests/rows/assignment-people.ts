import type { Assignment } from '../../../core/api/governance/assignment';
import type { PersonId } from '../../../core/people/user.service';

export interface AssignmentPerson extends PersonId {
  displayName: string;
  email: string;
}

/** Who has what is reviewed. Undefined when that is nobody. */
export function holderOf({ user }: Assignment): AssignmentPerson | undefined {
  return user ? personOf(user.domain, user.userId, user.name, user.email) : undefined;
}

/** Who once asked for it. Undefined when nobody did. */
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

/** For `picturesFor`. */
export function peopleOfAssignment(assignment: Assignment) {
  return [holderOf(assignment), requesterOf(assignment)];
}

function personOf(...[domain, userId, displayName, email]: (string | null | undefined)[]) {
  return {
    domain: domain ?? '',
    userId: userId ?? '',
    displayName: displayName ?? '',
    email: email ?? '',
  };
}
