import { effect, inject, untracked } from '@angular/core';
import { UserService, type PersonId } from '../../core/people/user.service';

/**
 * Fetches the pictures of these people, and gives what a template asks for one. Whoever has none keeps their
 * initials. Call it while the component is being constructed.
 */
export function picturesFor(people: () => readonly (Partial<PersonId> | undefined)[]) {
  const pictures = inject(UserService);
  effect(() => {
    for (const person of people()) {
      const { domain = '', userId = '' } = person ?? {};
      untracked(() => pictures.checkAndUpdateUserCachePicture(domain, userId)).catch(
        () => undefined,
      );
    }
  });
  return ({ domain, userId }: Partial<PersonId>) => pictures.pictureOf(domain, userId);
}
