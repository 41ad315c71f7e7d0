import { Component, computed, inject, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonInput } from '@ionic/angular/ion-input';
import { IonProgressBar } from '@ionic/angular/ion-progress-bar';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { addIcons } from 'ionicons';
import { checkmarkCircle, closeCircleOutline } from 'ionicons/icons';
import { ShowPasswordComponent } from '../forms/show-password.component';
import { PasswordPolicy } from './password-policy';

const meters = {
  emptyPass: { label: 'EMPTY', value: 0, color: 'medium' },
  weakPass: { label: 'POOR', value: 0.25, color: 'danger' },
  medPass: { label: 'FAIR', value: 0.6, color: 'warning' },
  strongPass: { label: 'EXCELLENT', value: 1, color: 'success' },
};

/** The fields for a new password, and what speaks for and against it while somebody types. */
@Component({
  selector: 'app-new-password',
  imports: [IonIcon, IonInput, IonProgressBar, IonSpinner, ShowPasswordComponent],
  templateUrl: './new-password.component.html',
  styleUrl: './new-password.component.scss',
})
export class NewPasswordComponent {
  protected readonly policy = inject(PasswordPolicy);
  /** While the password is being sent. */
  readonly readonly = input(false);
  readonly edited = output();

  protected readonly meter = computed(() => meters[this.policy.passwordStrength()]);
  protected readonly rules = computed(() => {
    const { passwordRules, policyEnabled, isConfirmed } = this.policy;
    if (!passwordRules().length && policyEnabled() !== false) return [];
    const confirmation = {
      ruleText: 'Password confirmation matches',
      ruleSatisfied: isConfirmed(),
    };
    return [...passwordRules(), confirmation];
  });

  constructor() {
    addIcons({ checkmarkCircle, closeCircleOutline });
  }

  protected onNewPasswordChange(password: string) {
    this.policy.onNewPasswordChange(password);
    this.edited.emit();
  }

  protected onConfirmChange(password: string) {
    this.policy.confirmPassword.set(password);
    this.edited.emit();
  }
}
