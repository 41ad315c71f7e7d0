import { ENROLLMENT_TYPES, EnrollmentProviderLabels } from './enrollment-types';
import { PICK_LIST_ITEMS } from './pick-list-items';

/** Proving who one is: its methods, their enrollment, and texts that the servers send or screens show. */
export const MfaConstants = {
  PICK_LIST_ITEMS,
  EnrollmentProviderLabels,
  ENROLLMENT_TYPES,
  /** In a 403: the token lacks the rights of the proof. */
  CREDENTIAL_NOT_HAVE_PERM:
    'Credentials provided do not have required client permissions to perform this action.',
  /** In a list of methods: a new session is needed. */
  SESSION_COMPLETED: 'session is completed',
  AUTH_NOT_EXIST: 'Authentication session does not exist',
  SOMETHING_WENT_WRONG: 'Oops... Something went wrong. Please try again later.',
};
