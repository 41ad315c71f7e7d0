import { computed, DestroyRef, inject, Injectable, signal } from '@angular/core';
import { firstValueFrom, race, switchMap, timer, type Subscription } from 'rxjs';
import type { PasswordRule } from '../../core/api/pm/password-records';
import { PmService } from '../../core/api/pm/pm.service';
import { isOneByte, NOT_ONE_BYTE } from '../../core/formats/one-byte-base64';

/** Milliseconds after the last keystroke before the password is checked. */
const PAUSE = 500;
/** Maximum time in milliseconds to wait for the check after the user has submitted the password. */
const MAX_WAIT = 3000;

/** The user and the system whose password rules apply. */
interface Subject {
  connectorId: number;
  userGuid: string;
  /** Whether the rules are displayed before the first check is done. */
  showsRulesAtOnce: boolean;
}

/**
 * Returns the ID of the system whose password rules are displayed. This is the system that the user
 * signs in to, or else the system with the ID 1.
 */
export function mainSystemId(
  connectors: { connectorId: number; connectorName: string }[],
  domain: string,
) {
  const isMain = ({ connectorName }: { connectorName: string }) =>
    connectorName?.toLowerCase() === domain.toLowerCase();
  return connectors.find(isMain)?.connectorId ?? 1;
}

/**
 * Stores a new password while the user types it, and checks it against the company's password
 * policy. Each page provides its own instance.
 */
@Injectable()
export class PasswordPolicy {
  private readonly pm = inject(PmService);

  /** Null until the user has typed something. */
  readonly newPassword = signal<string | null>(null);
  readonly confirmPassword = signal<string | null>(null);
  readonly passwordRules = signal<PasswordRule[]>([]);
  /** False if there are no rules to show. Undefined until this is known. */
  readonly policyEnabled = signal<boolean | undefined>(undefined);
  readonly showSpinner = signal(false);
  readonly passwordStrength = computed(() => this.pm.getPasswordStrength(this.newPassword() ?? ''));
  readonly isConfirmed = computed(
    () => !!this.newPassword() && this.newPassword() === this.confirmPassword(),
  );

  private subject?: Subject;
  /** Rules from an earlier response. The server needs them to check the next password. */
  private rules: PasswordRule[] = [];
  private checkedPassword?: string | null;
  private currentCheck?: { password: string | null; over: Promise<void> };
  private hasPolicy = false;
  private request?: Subscription;
  private pause?: ReturnType<typeof setTimeout>;

  constructor() {
    inject(DestroyRef).onDestroy(() => this.clear());
  }

  clear() {
    this.request?.unsubscribe();
    clearTimeout(this.pause);
    this.hasPolicy = false;
    this.checkedPassword = this.currentCheck = undefined;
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
          this.hasPolicy = true;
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
    if (!this.hasPolicy) return;
    this.showSpinner.set(true);
    clearTimeout(this.pause);
    this.pause = setTimeout(() => void this.getPasswordViolations(), PAUSE);
  }

  /**
   * Returns what is wrong with the password or its confirmation, or an empty string. Spaces count
   * as characters, but a password of spaces alone counts as empty.
   */
  problem() {
    const [password, confirmation] = [this.newPassword() ?? '', this.confirmPassword() ?? ''];
    if (!password.trim()) return 'Enter the new password.';
    if (!confirmation.trim()) return 'Enter the confirm password.';
    if (password !== confirmation) return 'The confirm password must match the new password.';
    // Reject characters that need more than one byte, even if the server would accept them. The
    // user couldn't sign in with such a password, because the sign-in can't send these characters.
    return isOneByte(password) ? '' : NOT_ONE_BYTE;
  }

  /**
   * Returns false if the current password violates a rule. If the check doesn't finish in time,
   * returns true, because the server checks the password again when it's changed.
   */
  async isAllowed() {
    const password = this.newPassword();
    if (this.hasPolicy && this.checkedPassword !== password) {
      const over =
        this.currentCheck?.password === password
          ? this.currentCheck.over
          : this.getPasswordViolations();
      await firstValueFrom(race(over, timer(MAX_WAIT)));
    }
    return (
      this.checkedPassword !== password || this.passwordRules().every((rule) => rule.ruleSatisfied)
    );
  }

  /**
   * Checks the password on the server. The promise resolves when the check is finished, even if it
   * failed.
   */
  private getPasswordViolations() {
    const { connectorId = 1, userGuid = '' } = this.subject ?? {};
    const password = this.newPassword();
    clearTimeout(this.pause);
    // Cancels the previous check, so that a late result for an older password doesn't replace this
    // one.
    this.request?.unsubscribe();
    const request = (this.request = this.pm
      .getPasswordViolations(connectorId, password, userGuid, this.rules)
      .subscribe({
        next: (reply) => {
          const rules = reply?.pbRulesForEndUserDisplay ?? [];
          // If the response contains no rules, the next password is checked against the previous
          // rules.
          if (rules.length) this.rules = rules;
          this.passwordRules.set(rules);
          this.checkedPassword = password;
          this.showSpinner.set(this.newPassword() !== password);
        },
        error: () => this.showSpinner.set(false),
      }));
    const over = new Promise<void>((resolve) => request.add(resolve));
    this.currentCheck = { password, over };
    return over;
  }
}
