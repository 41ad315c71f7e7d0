/**
 * Data that the user has entered while signing in. Each step receives this data and passes it on to
 * the next step.
 */
export class LoginUserForm {
  username = '';
  password = '';
  companyName = '';
  domain = '';
  errorMessage = '';
  /** Whether the server requires the user to sign in without a password. */
  forceMfa = false;
  /** Whether the user can sign in without a password. */
  mfaAllowed = true;
  /** Whether a user who can't sign in wants to reset their password or unlock their account. */
  pmType?: 'forgot' | 'unlock';
  isEmail = true;
  memoUsername: boolean;

  constructor(memoUsername = true) {
    this.memoUsername = memoUsername;
  }
}

export function validateEmail(username: string) {
  return /\S+@\S+\.\S+/.test(username);
}

/** Returns the name that is displayed while the user signs in. */
export function displayedLogin({ domain, username }: LoginUserForm) {
  return domain ? `${domain}/${username}` : username;
}

/**
 * Returns the name under which the phone signs the user in next time. It includes the company, so
 * that the user doesn't have to enter the company again.
 */
export function deviceLoginName({ isEmail, companyName, domain, username }: LoginUserForm) {
  return isEmail ? username : [companyName, domain, username].join('\\');
}
