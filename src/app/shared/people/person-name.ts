import type { PersonId } from '../../core/people/user.service';

/** Returns the account as "DOMAIN/id", or only the part that is known. */
export function accountOf(person: Partial<PersonId> | null | undefined) {
  return [person?.domain, person?.userId].filter(Boolean).join('/');
}

/**
 * Some names contain invisible characters that change the text direction. Adds isolation characters
 * to such a name, so that the text around it keeps its direction.
 */
export function isolateDirection(name: string) {
  return /\p{Bidi_Control}/u.test(name) ? `\u2068${name}\u2069` : name;
}

/** Returns the display name. If there is none, as for service accounts, returns the account. */
export function nameOf(person: Partial<PersonId> & { displayName?: string }) {
  return person.displayName || accountOf(person);
}

/**
 * Returns the display name and the account, because several users can have the same name, and one
 * user can have several accounts.
 */
export function nameAndAccount(person: Partial<PersonId> & { displayName?: string }) {
  const account = accountOf(person);
  return person.displayName && account
    ? `${isolateDirection(person.displayName)} (${account})`
    : nameOf(person);
}
