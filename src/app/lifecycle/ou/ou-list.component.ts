import { Component, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { addIcons } from 'ionicons';
import { checkmarkOutline } from 'ionicons/icons';
import type { OuRecord } from './move-ou.service';

/** The units that a search has found. */
@Component({
  selector: 'app-ou-list',
  imports: [IonIcon, IonItem, IonLabel, IonList],
  template: `
    <ion-list class="dense" aria-label="Results found">
      @for (ou of ous(); track $index) {
        @let isChosen = ou.distinguishedName === chosen()?.distinguishedName;
        <ion-item
          button
          [detail]="false"
          [attr.aria-current]="isChosen || null"
          (click)="picked.emit(ou)"
        >
          <ion-label class="ion-text-wrap">{{ ou.canonicalName }}</ion-label>
          @if (isChosen) {
            <ion-icon slot="end" name="checkmark-outline" aria-hidden="true" />
          }
        </ion-item>
      }
    </ion-list>
  `,
  styles: `
    :host {
      display: block;
      overflow-wrap: anywhere;
    }
    ion-list.dense {
      margin-top: 0;
    }
  `,
})
export class OuListComponent {
  readonly ous = input.required<OuRecord[]>();
  readonly chosen = input<OuRecord>();
  readonly picked = output<OuRecord>();

  constructor() {
    addIcons({ checkmarkOutline });
  }
}
