import { booleanAttribute, Component, input, output } from '@angular/core';

/**
 * Shows the steps of a wizard, and highlights the current one. Place it in a toolbar of the header,
 * below any `.title-bar`.
 */
@Component({
  selector: 'app-steps',
  template: `
    <ol class="steps" aria-label="Steps">
      @for (label of labels(); track label) {
        @let present = label === current() ? 'step' : null;
        @if (isClickable()) {
          <li>
            <button type="button" [attr.aria-current]="present" (click)="stepSelected.emit(label)">
              {{ label }}
            </button>
          </li>
        } @else {
          <li [attr.aria-current]="present">{{ label }}</li>
        }
      }
    </ol>
  `,
  styles: `
    :host {
      display: block;
    }
  `,
})
export class StepsComponent<Label extends string> {
  readonly labels = input.required<readonly Label[]>();
  readonly current = input.required<Label>();
  /** Whether the steps are buttons. The wizard decides whether a tap on a step opens that step. */
  readonly isClickable = input(false, { transform: booleanAttribute });
  readonly stepSelected = output<Label>();
}
