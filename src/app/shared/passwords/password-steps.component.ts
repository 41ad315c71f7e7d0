import { Component, computed, input } from '@angular/core';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { MenuId } from '../../core/constants/menu-ids';
import type { MenuEntry } from '../../core/constants/menu-items';
import { StepsComponent } from '../forms/steps.component';

const stepsOf: Partial<Record<MenuId, string[]>> = {
  [MenuId.UNLOCK_ACCOUNT_SELF]: ['Verify', 'Systems', 'Done'],
  [MenuId.RESET_PASSWORD_SELF]: ['Verify', 'Systems', 'Password', 'Results'],
  [MenuId.CHANGE_PASSWORD_SELF]: ['Verify', 'Systems', 'Password', 'Results'],
};

/**
 * Shows the steps of a password reset, password change or account unlock, with the current step
 * highlighted. Place it in an `ion-header`.
 */
@Component({
  selector: 'app-password-steps',
  imports: [IonToolbar, StepsComponent],
  template: `
    @if (steps().length) {
      <ion-toolbar>
        <app-steps [labels]="steps()" [current]="current()" />
      </ion-toolbar>
    }
  `,
})
export class PasswordStepsComponent {
  readonly entry = input<MenuEntry>();
  readonly current = input.required<'Verify' | 'Systems' | 'Password' | 'Results'>();

  protected readonly steps = computed(() => {
    const entry = this.entry();
    const steps = (entry && stepsOf[entry.id]) ?? [];
    return entry?.isMFARequired ? steps : steps.filter((step) => step !== 'Verify');
  });
}
