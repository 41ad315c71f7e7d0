import { ENROLLMENT_TYPES, EnrollmentProviderLabels } from './enrollment-types';
import { PICK_LIST_ITEMS } from './pick-list-items';

/** Authentication methods, their enrollment, and texts that servers return or pages display. */
export const MfaConstants = {
  PICK_LIST_ITEMS,
  EnrollmentProviderLabels,
  ENROLLMENT_TYPES,
  /** Part of the server's response (status 403) if the user's identity verification has expired. */
  CREDENTIAL_NOT_HAVE_PERM:
    'Credentials provided do not have required client permissions to perform this action.',
  /**
   * Part of the server's response to a request for authentication methods, if the MFA session is
   * over and a new one must start.
   */
  SESSION_COMPLETED: 'session is completed',
  AUTH_NOT_EXIST: 'Authentication session does not exist',
  SOMETHING_WENT_WRONG: 'Oops... Something went wrong. Please try again later.',
};
