import { computed, DestroyRef, inject, Injectable, signal } from '@angular/core';
import { firstValueFrom, race, switchMap, timer, type Subscription } from 'rxjs';
import type { PasswordRule } from '../../core/api/pm/password-records';
import { PmService } from '../../core/api/pm/pm.service';
import { isOneByte, NOT_ONE_BYTE } from '../../core/formats/one-byte-base64';

/** How long somebody pauses before what they typed is judged. */
const PAUSE = 500;
/** How long somebody who wants to go on is kept waiting for the verdict. */
const PATIENCE = 3000;

/** Whose rules apply, and on which system. */
interface Subject {
  connectorId: number;
  userGuid: string;
  /** Whether the rules show before anything was judged. */
  showsRulesAtOnce: boolean;
}

/** The system whose rules a person sees: the one that they sign in with, or else the first of all. */
export function mainConnectorId(
  connectors: { connectorId: number; connectorName: string }[],
  domain: string,
) {
  const isMain = ({ connectorName }: { connectorName: string }) =>
    connectorName?.toLowerCase() === domain.toLowerCase();
  return connectors.find(isMain)?.connectorId ?? 1;
}

/** A new password while it is being typed, and what the company's rules say of it. One for each page. */
@Injectable()
export class PasswordPolicy {
  private readonly pm = inject(PmService);

  /** Null until something was typed. */
  readonly newPassword = signal<string | null>(null);
  readonly confirmPassword = signal<string | null>(null);
  readonly passwordRules = signal<PasswordRule[]>([]);
  /** False when there are no rules to show; undefined until that is known. */
  readonly policyEnabled = signal<boolean | undefined>(undefined);
  readonly showSpinner = signal(false);
  readonly passwordStrength = computed(() => this.pm.getPasswordStrength(this.newPassword() ?? ''));
  readonly isConfirmed = computed(
    () => !!this.newPassword() && this.newPassword() === this.confirmPassword(),
  );

  private subject?: Subject;
  /** What goes to the server with the next password. */
  private rules: PasswordRule[] = [];
  private judged?: string | null;
  private judging?: { password: string | null; over: Promise<void> };
  private isLive = false;
  private request?: Subscription;
  private pause?: ReturnType<typeof setTimeout>;

  constructor() {
    inject(DestroyRef).onDestroy(() => this.clear());
  }

  /** Empties the fields, and everything that was known of them. */
  clear() {
    this.request?.unsubscribe();
    clearTimeout(this.pause);
    this.isLive = false;
    this.judged = this.judging = undefined;
    this.rules = [];
    this.newPassword.set(null);
    this.confirmPassword.set(null);
    this.passwordRules.set([]);
    this.policyEnabled.set(undefined);
    this.showSpinner.set(false);
  }

  setPasswordRules(subject: Subject) {
    this.subject = subject;
    this.showSpinner.set(true);
    const { connectorId, userGuid, showsRulesAtOnce } = subject;
    this.request = this.pm
      .getPolicyName(connectorId, userGuid)
      .pipe(switchMap((name) => this.pm.getPolicyDetails(connectorId, name)))
      .subscribe({
        next: (reply) => {
          this.rules = reply?.pbRuleList ?? [];
          this.policyEnabled.set(true);
          if (showsRulesAtOnce) this.passwordRules.set(this.rules);
          this.isLive = true;
          void this.getPasswordViolations();
        },
        error: () => {
          this.policyEnabled.set(false);
          this.showSpinner.set(false);
        },
      });
  }

  onNewPasswordChange(password: string) {
    this.newPassword.set(password);
    if (!this.isLive) return;
    this.showSpinner.set(true);
    clearTimeout(this.pause);
    this.pause = setTimeout(() => void this.getPasswordViolations(), PAUSE);
  }

  /** What is wrong with the two fields by themselves, if anything. Blanks count: only an empty field is trimmed. */
  problem() {
    const [password, confirmation] = [this.newPassword() ?? '', this.confirmPassword() ?? ''];
    if (!password.trim()) return 'Enter the new password.';
    if (!confirmation.trim()) return 'Enter the confirm password.';
    if (password !== confirmation) return 'The confirm password must match the new password.';
    // Even where a server would take it: the sign-in could never send it.
    return isOneByte(password) ? '' : NOT_ONE_BYTE;
  }

  /** False when a rule speaks against this very password. Without a verdict in time, the change itself will tell. */
  async isAllowed() {
    const password = this.newPassword();
    if (this.isLive && this.judged !== password) {
      const over =
        this.judging?.password === password ? this.judging.over : this.getPasswordViolations();
      await firstValueFrom(race(over, timer(PATIENCE)));
    }
    return this.judged !== password || this.passwordRules().every((rule) => rule.ruleSatisfied);
  }

  /** Has the password judged. Resolves when that is over, however it ended. */
  private getPasswordViolations() {
    const { connectorId = 1, userGuid = '' } = this.subject ?? {};
    const password = this.newPassword();
    clearTimeout(this.pause);
    // A late verdict on an older password must not replace this one.
    this.request?.unsubscribe();
    const request = (this.request = this.pm
      .getPasswordViolations(connectorId, password, userGuid, this.rules)
      .subscribe({
        next: (reply) => {
          const rules = reply?.pbRulesForEndUserDisplay ?? [];
          // An answer without rules must not keep the next password from being judged.
          if (rules.length) this.rules = rules;
          this.passwordRules.set(rules);
          this.judged = password;
          this.showSpinner.set(this.newPassword() !== password);
        },
        error: () => this.showSpinner.set(false),
      }));
    const over = new Promise<void>((resolve) => request.add(resolve));
    this.judging = { password, over };
    return over;
  }
}
