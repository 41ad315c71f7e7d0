/*
 * Offers the `ViewBy` values as a radio list and closes the dialog with the one that the user
 * clicks or picks with Enter or Space. Cancelling closes it with `false` instead, so the opener
 * must tell that apart from a view name.
 */
import { Component, inject, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import type { ViewBy } from '../shared/requests/approver-list-item.component';
import { DialogFrameComponent } from '../shared/forms/dialog-frame.component';

/** Whose card leads in the inbox's "Details". Closes with the choice at once. */
@Component({
  selector: 'app-approver-view-modal',
  imports: [DialogFrameComponent, IonContent, IonItem, IonRadio, IonRadioGroup],
  template: `
    <app-dialog-frame heading="View Results" (cancelled)="dialog.dismiss(false)" />
    <ion-content>
      <h2 class="section" id="view-by">View By</h2>
      <ion-radio-group class="dense" [value]="selectedView()" aria-labelledby="view-by">
        @for (view of viewArray; track view) {
          <ion-item
            lines="none"
            (click)="dialog.dismiss(view)"
            (keyup.enter)="dialog.dismiss(view)"
            (keyup.space)="dialog.dismiss(view)"
          >
            <ion-radio [value]="view">{{ view }}</ion-radio>
          </ion-item>
        }
      </ion-radio-group>
    </ion-content>
  `,
})
export class ApproverViewModal {
  protected readonly dialog = inject(IonModalToken);
  /**
   * Each text serves as label, radio value and dialog result, so rewording one also changes what
   * the opener receives.
   */
  protected readonly viewArray: ViewBy[] = ['Action Required', 'Requestor', 'Target User'];
  /**
   * Only preselects a radio button. Picking the preselected view again still closes the dialog,
   * because the items handle the click themselves.
   */
  readonly selectedView = input<ViewBy>('Action Required');
}
