import { booleanAttribute, Component, input, output } from '@angular/core';

/** A wizard's steps, and which of them is on show. Goes into a toolbar of the header, below any `.title-bar`. */
@Component({
  selector: 'app-steps',
  template: `
    <ol class="steps" aria-label="Steps">
      @for (label of labels(); track label) {
        @let present = label === current() ? 'step' : null;
        @if (canJump()) {
          <li>
            <button type="button" [attr.aria-current]="present" (click)="tapped.emit(label)">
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
  /** Makes buttons of the steps. Whether a tap leads there is for the wizard to say. */
  readonly canJump = input(false, { transform: booleanAttribute });
  readonly tapped = output<Label>();
}
