import { effect, inject, untracked } from '@angular/core';
import { UserService, type PersonId } from '../../core/people/user.service';

/**
 * Loads the pictures of users. Returns a function that the template calls to get a user's picture.
 * If there is none, the template shows the user's initials. Call `picturesFor` in an injection
 * context.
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
