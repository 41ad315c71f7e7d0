import { Component, inject, signal } from '@angular/core';
import { onScreenChange } from '../../core/events/on-screen';
import { AnonymousSession } from '../../core/session/anonymous-session';
import { AuthService } from '../../core/session/auth.service';
import { StorageService } from '../../core/storage/storage.service';
import { StorageKeys } from '../../core/constants/storage-keys';

/**
 * Identifies the user to password managers. Otherwise, browsers may save the user's password under a
 * colleague's name. Place this component before the first password field, because Firefox ignores
 * names after it.
 *
 * Password managers compare names letter by letter, so the field contains the username from the
 * sign-in form. If that is unknown, for example after signing in with a link, there is no field.
 */
@Component({
  selector: 'app-login-name',
  template: `
    @if (name(); as name) {
      <input type="text" autocomplete="username" readonly [value]="name" />
    }
  `,
  host: { hidden: '' },
})
export class LoginNameComponent {
  private readonly anonymousSession = inject(AnonymousSession);
  private readonly auth = inject(AuthService);
  private readonly storage = inject(StorageService);
  protected readonly name = signal(this.readName());

  constructor() {
    // The page may have stayed in memory since another user left it.
    onScreenChange(() => this.name.set(this.readName()));
  }

  private readName() {
    if (this.auth.loggedIn()) return this.storage.localGet(StorageKeys.LOGIN_NAME, false);
    const { email, userId } = this.anonymousSession.user ?? {};
    return email ?? userId;
  }
}
