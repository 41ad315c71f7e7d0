import { Component, input, output } from '@angular/core';
import { StepsComponent } from '../../shared/forms/steps.component';
import { steps, type GroupStep } from './group-draft';

/** Tabs of the wizard for a new group. Each tab except the current one opens its step. */
@Component({
  selector: 'app-wizard-steps',
  imports: [StepsComponent],
  template: `<app-steps
    isClickable
    [labels]="steps"
    [current]="current()"
    (stepSelected)="$event !== current() && moved.emit($event)"
  />`,
})
export class WizardStepsComponent {
  readonly current = input.required<GroupStep>();
  readonly moved = output<GroupStep>();
  protected readonly steps = steps;
}
