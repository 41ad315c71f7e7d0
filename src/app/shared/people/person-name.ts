import type { PersonId } from '../../core/people/user.service';

/** "DOMAIN/id", or as much of it as is known. */
export function accountOf(person: Partial<PersonId> | null | undefined) {
  return [person?.domain, person?.userId].filter(Boolean).join('/');
}

/** Within a text: what turns the direction of writing in a name ends with it. */
export function isolateDirection(name: string) {
  return /\p{Bidi_Control}/u.test(name) ? `\u2068${name}\u2069` : name;
}

/** What people are called on screen: some, such as service accounts, have no name of their own. */
export function nameOf(person: PersonId & { displayName?: string }) {
  return person.displayName || accountOf(person);
}

/** With their account, which tells people of one name apart, and somebody's accounts too. */
export function nameAndAccount(person: PersonId & { displayName?: string }) {
  const account = accountOf(person);
  return person.displayName && account
    ? `${isolateDirection(person.displayName)} (${account})`
    : nameOf(person);
}
