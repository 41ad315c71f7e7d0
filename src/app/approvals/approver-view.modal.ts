import { Component, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonItem } from '@ionic/angular/ion-item';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import type { ViewBy } from '../shared/requests/approver-list-item.component';

/** Whose card leads in the inbox's "Details". Closes with the choice at once. */
@Component({
  selector: 'app-approver-view-modal',
  imports: [
    IonButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonItem,
    IonRadio,
    IonRadioGroup,
    IonTitle,
    IonToolbar,
  ],
  template: `
    <ion-header>
      <ion-toolbar>
        <ion-buttons slot="start">
          <ion-button (click)="dialog.dismiss(false)">Cancel</ion-button>
        </ion-buttons>
        <ion-title>View Results</ion-title>
      </ion-toolbar>
    </ion-header>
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
  protected readonly viewArray: ViewBy[] = ['Action Required', 'Requestor', 'Target User'];
  readonly selectedView = input<ViewBy>('Action Required');
}
