import { Component, inject } from '@angular/core';
import { AnonymousSession } from '../../core/session/anonymous-session';
import { AuthService } from '../../core/session/auth.service';
import { StorageService } from '../../core/storage/storage.service';
import { StorageKeys } from '../../core/constants/storage-keys';

/**
 * Identifies the user to password managers. Otherwise, browsers may save the user's password under a
 * colleague's name. Place this component before the first password field, because Firefox ignores
 * names after it.
 *
 * Add this component only after the user starts typing a password. Otherwise, browsers fill in the
 * saved password, even for someone else at an unlocked computer.
 *
 * Password managers compare names letter by letter, so the field contains the username from the
 * sign-in form. If that is unknown, for example after signing in with a link, there is no field.
 */
@Component({
  selector: 'app-login-name',
  template: `
    @if (name) {
      <input type="text" autocomplete="username" readonly [value]="name" />
    }
  `,
  host: { hidden: '' },
})
export class LoginNameComponent {
  private readonly lockedOutUser = inject(AnonymousSession).user;
  protected readonly name = inject(AuthService).loggedIn()
    ? inject(StorageService).localGet(StorageKeys.LOGIN_NAME, false)
    : (this.lockedOutUser?.email ?? this.lockedOutUser?.userId);
}
