import { ENROLLMENT_TYPES, EnrollmentProviderLabels } from './enrollment-types';
import { PICK_LIST_ITEMS } from './pick-list-items';

/** Authentication methods, their enrollment, and texts that servers return or pages display. */
export const MfaConstants = {
  PICK_LIST_ITEMS,
  EnrollmentProviderLabels,
  ENROLLMENT_TYPES,
  /** Contained in a 403 response if the user's identity verification has expired. */
  CREDENTIAL_NOT_HAVE_PERM:
    'Credentials provided do not have required client permissions to perform this action.',
  /**
   * Contained in the response to a request for authentication methods if a new MFA session is
   * needed.
   */
  SESSION_COMPLETED: 'session is completed',
  AUTH_NOT_EXIST: 'Authentication session does not exist',
  SOMETHING_WENT_WRONG: 'Oops... Something went wrong. Please try again later.',
};
