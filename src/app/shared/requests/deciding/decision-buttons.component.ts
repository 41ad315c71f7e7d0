import { Component, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { checkmarkOutline, closeOutline, ellipsisHorizontal, shareOutline } from 'ionicons/icons';
import { PageActionsComponent } from '../../forms/page-actions.component';

/**
 * Buttons to deny and to approve, and optionally a third button. Use this component in the
 * `ion-footer` of a page.
 */
@Component({
  selector: 'app-decision-buttons',
  imports: [IonButton, IonIcon, PageActionsComponent],
  template: `
    <app-page-actions>
      @if (isDecided()) {
        <p role="status">This no longer needs your decision.</p>
      } @else {
        @if (deny(); as text) {
          <ion-button color="danger" fill="outline" (click)="decided.emit('deny')">
            <ion-icon slot="start" name="close-outline" aria-hidden="true" />{{ text }}
          </ion-button>
        }
        @if (approve(); as text) {
          <ion-button color="success" (click)="decided.emit('approve')">
            <ion-icon slot="start" name="checkmark-outline" aria-hidden="true" />{{ text }}
          </ion-button>
        }
      }
      @if (thirdButton() === 'More') {
        <ion-button fill="outline" aria-label="More" (click)="moreClicked.emit()">
          <ion-icon slot="icon-only" name="ellipsis-horizontal" aria-hidden="true" />
        </ion-button>
      } @else if (thirdButton() === 'Export') {
        <ion-button fill="outline" aria-label="Export" (click)="exportClicked.emit()">
          <ion-icon slot="icon-only" name="share-outline" aria-hidden="true" />
        </ion-button>
      } @else if (thirdButton() === 'unknown') {
        <!-- Reserves space for the third button, so that the others don't move when it appears. -->
        <ion-button fill="outline" style="visibility: hidden">
          <ion-icon slot="icon-only" name="share-outline" />
        </ion-button>
      }
    </app-page-actions>
  `,
})
export class DecisionButtonsComponent {
  /** Labels of the two buttons. If a label is undefined, its button isn't displayed. */
  readonly deny = input<string | undefined>('Deny');
  readonly approve = input<string | undefined>('Approve');
  /**
   * Third button. Until the page knows which button it needs, set this to "unknown" to reserve the
   * space.
   */
  readonly thirdButton = input<'More' | 'Export' | 'unknown'>();
  /** Whether another user or another tab has already decided on the request. */
  readonly isDecided = input(false);
  readonly decided = output<'approve' | 'deny'>();
  readonly moreClicked = output();
  readonly exportClicked = output();

  constructor() {
    addIcons({ checkmarkOutline, closeOutline, ellipsisHorizontal, shareOutline });
  }
}
