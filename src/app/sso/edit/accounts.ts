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
  /** They were sent, and nobody has heard that they were saved: the server may have them. */
  isSent?: boolean;
}

/** The credentials on the edit page. What was read and what was typed are kept apart: neither overwrites the other. */
@Injectable()
export class AppCredentials {
  private readonly edits = inject(SsoEditService);
  private readonly accounts = signal<ReadonlyMap<AppId, CredentialState>>(new Map());
  /** Answers to a visit that is over are dropped. */
  private visitNumber = 0;

  /** What the fields show. Without a user name no password is kept, unless it was typed for that. */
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

  /** Whether the fields show something else than what the server surely has. */
  isChanged(app: SsoApp) {
    const [before, now] = [this.storedCredentials(app), this.of(app)];
    return (
      !!this.accounts().get(app.Id)?.isSent ||
      now.username !== before.username ||
      now.password !== before.password
    );
  }

  /** False when nothing was typed. */
  async save(app: SsoApp) {
    if (!this.isChanged(app)) return false;
    await this.createSave(app)();
    return true;
  }

  /**
   * What saves the fields as they are now, also after the page has forgotten them. What nobody has typed goes out as it
   * is stored by then, for another tab may have changed it. So does a password that was emptied beside a user name.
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

  /** Takes back what was typed, so that the fields show what is stored. */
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
