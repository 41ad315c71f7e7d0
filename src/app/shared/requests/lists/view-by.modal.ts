import { Component, inject, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import { DialogFrameComponent } from '../../forms/dialog-frame.component';
import { viewArray, type ViewBy } from './views';

/**
 * Dialog to select what comes first in the "Details" layout of a list: the required action, the
 * requester or the target user. Closes as soon as the user selects an option.
 */
@Component({
  selector: 'app-view-by-modal',
  imports: [DialogFrameComponent, IonContent, IonItem, IonRadio, IonRadioGroup],
  template: `
    <app-dialog-frame heading="View Results" (cancelled)="dialog.dismiss(false)" />
    <ion-content>
      <h2 class="section" id="view-by">View By</h2>
      <ion-radio-group class="dense" [value]="selectedView()" aria-labelledby="view-by">
        @for (view of viewArray; track view) {
          <ion-item
            lines="none"
            (click)="choose(view)"
            (keyup.enter)="choose(view)"
            (keyup.space)="choose(view)"
          >
            <ion-radio [value]="view">{{ view }}</ion-radio>
          </ion-item>
        }
      </ion-radio-group>
    </ion-content>
  `,
})
export class ViewByModal {
  protected readonly dialog = inject(IonModalToken);
  protected readonly viewArray = viewArray;
  /** What currently comes first in each row of the "Details" layout. */
  readonly selectedView = input<ViewBy>('Action Required');
  /** Whether the dialog stays open if the user taps the option that is already selected. */
  readonly staysOnCurrent = input(false);

  protected choose(view: ViewBy) {
    if (!this.staysOnCurrent() || view !== this.selectedView()) void this.dialog.dismiss(view);
  }
}
