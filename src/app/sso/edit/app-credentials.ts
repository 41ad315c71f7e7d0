import { inject, Injectable, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import type { AppId, SsoApp } from '../sso-app';
import { SsoEditService } from './sso-edit.service';

interface Credentials {
  username: string;
  password: string;
}
interface CredentialState {
  stored?: Credentials;
  typed?: Partial<Credentials>;
  /**
   * Whether the credentials were sent without a successful response. The server may have saved them
   * anyway.
   */
  isSent?: boolean;
}

/**
 * Manages the credentials on the edit page. Loaded and entered values are stored separately, so
 * that neither overwrites the other.
 */
@Injectable()
export class AppCredentials {
  private readonly edits = inject(SsoEditService);
  private readonly accounts = signal<ReadonlyMap<AppId, CredentialState>>(new Map());
  /** Changes when the user leaves the page, so that responses to earlier requests are ignored. */
  private visitNumber = 0;

  /**
   * Returns the values to display in the fields. If the user clears the user name, the stored
   * password disappears too. A password that the user has entered is kept.
   */
  of(app: SsoApp): Credentials {
    const typed = this.accounts().get(app.Id)?.typed;
    const isEmptied = typed?.username?.trim() === '';
    return { ...this.storedCredentials(app), ...(isEmptied && { password: '' }), ...typed };
  }

  private storedCredentials({ Id, TargetUser }: SsoApp): Credentials {
    return this.accounts().get(Id)?.stored ?? { username: TargetUser ?? '', password: '' };
  }

  type(app: SsoApp, typed: Partial<Credentials>) {
    this.change(app, (account) => ({ ...account, typed: { ...account.typed, ...typed } }));
  }

  async read(app: SsoApp) {
    const { visitNumber } = this;
    const stored = await firstValueFrom(this.edits.getCredentials(app.AccessKey));
    if (visitNumber === this.visitNumber) this.change(app, (account) => ({ ...account, stored }));
    return stored;
  }

  /** Returns whether the fields may differ from the credentials on the server. */
  isChanged(app: SsoApp) {
    const [before, now] = [this.storedCredentials(app), this.of(app)];
    return (
      !!this.accounts().get(app.Id)?.isSent ||
      now.username !== before.username ||
      now.password !== before.password
    );
  }

  async save(app: SsoApp) {
    if (!this.isChanged(app)) return false;
    await this.createSave(app)();
    return true;
  }

  /**
   * Remembers the entered values, and returns a function that saves them. The function also works
   * after the page has cleared its fields.
   *
   * If the user has changed only one of the two fields, the function first loads the other one
   * again, because it may have changed in another tab. If the user has cleared only the password
   * field, the stored password is kept.
   */
  createSave(app: SsoApp) {
    const [typed, before] = [this.accounts().get(app.Id)?.typed, this.storedCredentials(app)];
    const username = typed?.username?.trim();
    const keepsStoredPassword = !typed?.password && username !== '';
    const isCompletelyEntered = username !== undefined && !keepsStoredPassword;
    return async () => {
      const stored =
        app.CredentialsPopulated && !isCompletelyEntered ? await this.read(app) : before;
      const saved = {
        username: username ?? stored.username,
        password: keepsStoredPassword ? stored.password : (typed?.password ?? ''),
      };
      const { username: TargetUser, password: Password } = saved;
      this.change(app, (account) => ({ ...account, isSent: true }));
      await firstValueFrom(this.edits.updateApplications({ ...app, TargetUser, Password }));
      this.change(app, () => ({ stored: saved }));
    };
  }

  /** Discards the entered values, so that the fields show the stored ones. */
  undo({ Id }: SsoApp) {
    this.accounts.update((accounts) => {
      const stored = accounts.get(Id)?.stored;
      return new Map(accounts).set(Id, stored ? { stored } : {});
    });
  }

  clear() {
    this.visitNumber++;
    this.accounts.set(new Map());
  }

  private change({ Id }: SsoApp, change: (account: CredentialState) => CredentialState) {
    this.accounts.update((accounts) => new Map(accounts).set(Id, change(accounts.get(Id) ?? {})));
  }
}
