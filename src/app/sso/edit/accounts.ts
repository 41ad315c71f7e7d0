import { inject, Injectable, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import type { AppId, SsoApp } from '../sso-app';
import { SsoEditService } from './sso-edit.service';

interface Credentials {
  username: string;
  password: string;
}
interface Account {
  stored?: Credentials;
  typed?: Partial<Credentials>;
}

/** The credentials on the edit page. What was read and what was typed are kept apart: neither overwrites the other. */
@Injectable()
export class Accounts {
  private readonly edits = inject(SsoEditService);
  private readonly accounts = signal<ReadonlyMap<AppId, Account>>(new Map());
  /** Answers to a visit that is over are dropped. */
  private visit = 0;

  /** What the fields show. */
  of(app: SsoApp): Credentials {
    return { ...this.before(app), ...this.accounts().get(app.Id)?.typed };
  }

  private before({ Id, TargetUser }: SsoApp): Credentials {
    return this.accounts().get(Id)?.stored ?? { username: TargetUser ?? '', password: '' };
  }

  type(app: SsoApp, typed: Partial<Credentials>) {
    this.change(app, (account) => ({ ...account, typed: { ...account.typed, ...typed } }));
  }

  async read(app: SsoApp) {
    const { visit } = this;
    const stored = await firstValueFrom(this.edits.getCredentials(app.AccessKey));
    if (visit === this.visit) this.change(app, (account) => ({ ...account, stored }));
    return stored;
  }

  /** False when nothing was typed. A stored password is never replaced by one that nobody has seen or typed. */
  async save(app: SsoApp) {
    const before = this.before(app);
    const { username, password } = this.of(app);
    if (username === before.username && password === before.password) return false;
    // A new user name goes with the password that is stored.
    const isKept = app.CredentialsPopulated && !this.accounts().get(app.Id)?.stored && !password;
    const Password = isKept ? (await this.read(app)).password : password;
    await firstValueFrom(this.edits.updateApplications({ ...app, TargetUser: username, Password }));
    return true;
  }

  forget() {
    this.visit++;
    this.accounts.set(new Map());
  }

  private change({ Id }: SsoApp, change: (account: Account) => Account) {
    this.accounts.update((accounts) => new Map(accounts).set(Id, change(accounts.get(Id) ?? {})));
  }
}
