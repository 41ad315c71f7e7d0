/** What a person has told so far while signing in. Each step takes it over and hands it on. */
export class LoginUserForm {
  username = '';
  password = '';
  companyName = '';
  domain = '';
  errorMessage = '';
  /** The server insists on signing in without a password. */
  forceMfa = false;
  /** The server offers to sign in without a password. */
  mfaAllowed = true;
  /** What somebody who can't sign in wants to do. */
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

/** How the person reads who is signing in. */
export function displayedLogin({ domain, username }: LoginUserForm) {
  return domain ? `${domain}/${username}` : username;
}

/** By this name a phone signs the person in next time, without asking for the company again. */
export function deviceLoginName({ isEmail, companyName, domain, username }: LoginUserForm) {
  return isEmail ? username : [companyName, domain, username].join('\\');
}
