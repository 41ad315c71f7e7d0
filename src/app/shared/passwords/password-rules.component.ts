import { Component, computed, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonProgressBar } from '@ionic/angular/ion-progress-bar';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { addIcons } from 'ionicons';
import { checkmarkCircle, closeCircleOutline } from 'ionicons/icons';
import type { PasswordRule } from '../../core/api/pm/password-records';
import type { PasswordStrength } from '../../core/api/pm/password-strength';

const meters = {
  emptyPass: { label: 'EMPTY', value: 0, color: 'medium' },
  weakPass: { label: 'POOR', value: 0.25, color: 'danger' },
  medPass: { label: 'FAIR', value: 0.6, color: 'warning' },
  strongPass: { label: 'EXCELLENT', value: 1, color: 'success' },
};

/** Shows the strength of a password, and which rules it meets. */
@Component({
  selector: 'app-password-rules',
  imports: [IonIcon, IonProgressBar, IonSpinner],
  templateUrl: './password-rules.component.html',
  styleUrl: './password-rules.component.scss',
})
export class PasswordRulesComponent {
  readonly strength = input.required<PasswordStrength>();
  readonly rules = input.required<PasswordRule[]>();
  readonly isChecking = input(false);

  protected readonly meter = computed(() => meters[this.strength()]);

  constructor() {
    addIcons({ checkmarkCircle, closeCircleOutline });
  }
}
