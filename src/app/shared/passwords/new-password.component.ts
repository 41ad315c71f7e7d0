import { Component, computed, inject, input, output } from '@angular/core';
import { IonInput } from '@ionic/angular/ion-input';
import { ShowPasswordComponent } from '../forms/show-password.component';
import { PasswordPolicy } from './password-policy';
import { PasswordRulesComponent } from './password-rules.component';

/**
 * Fields for a new password and its confirmation. While the user types, shows the password's
 * strength and which rules it meets.
 */
@Component({
  selector: 'app-new-password',
  imports: [IonInput, PasswordRulesComponent, ShowPasswordComponent],
  templateUrl: './new-password.component.html',
  styles: `
    :host {
      display: grid;
      gap: var(--space-4);
    }
  `,
})
export class NewPasswordComponent {
  protected readonly policy = inject(PasswordPolicy);
  /** True while the password is being sent. */
  readonly readonly = input(false);
  /**
   * With `new-password`, browsers offer to save the password as the user's own. For another user's
   * password, use `one-time-code` to prevent this.
   */
  readonly autocomplete = input<'new-password' | 'one-time-code'>('new-password');
  readonly edited = output();

  protected readonly rules = computed(() => {
    const { passwordRules, policyEnabled, isConfirmed } = this.policy;
    if (!passwordRules().length && policyEnabled() !== false) return [];
    const confirmation = {
      ruleText: 'Password confirmation matches',
      ruleSatisfied: isConfirmed(),
    };
    return [...passwordRules(), confirmation];
  });

  protected onNewPasswordChange(password: string) {
    this.policy.onNewPasswordChange(password);
    this.edited.emit();
  }

  protected onConfirmChange(password: string) {
    this.policy.confirmPassword.set(password);
    this.edited.emit();
  }
}
