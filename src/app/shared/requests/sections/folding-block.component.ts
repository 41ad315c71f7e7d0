import { Component, input, model } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { chevronForward, chevronUp } from 'ionicons/icons';

/**
 * Section that the user can expand and collapse by its title. The parent component decides what is
 * displayed in each state.
 */
@Component({
  selector: 'app-folding-block',
  imports: [IonIcon],
  host: { class: 'block' },
  template: `
    <h2>
      @if (isFoldable()) {
        <button [attr.aria-expanded]="isExpanded()" (click)="isExpanded.set(!isExpanded())">
          {{ heading() }}
          <ion-icon [name]="isExpanded() ? 'chevron-up' : 'chevron-forward'" aria-hidden="true" />
        </button>
      } @else {
        {{ heading() }}
      }
    </h2>
    <ng-content />
  `,
})
export class FoldingBlockComponent {
  readonly heading = input.required<string>();
  readonly isFoldable = input(true);
  readonly isExpanded = model(false);

  constructor() {
    addIcons({ chevronForward, chevronUp });
  }
}
