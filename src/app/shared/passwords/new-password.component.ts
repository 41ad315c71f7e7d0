import { Component, computed, inject, input, output } from '@angular/core';
import { IonInput } from '@ionic/angular/ion-input';
import { ShowPasswordComponent } from '../forms/show-password.component';
import { PasswordPolicy } from './password-policy';
import { PasswordRulesComponent } from './password-rules.component';

/** The fields for a new password, and what speaks for and against it while somebody types. */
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
  /** While the password is being sent. */
  readonly readonly = input(false);
  /** Browsers learn one's own new password. That of somebody else would take its place. */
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
