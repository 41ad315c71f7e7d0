import { Component, input, model } from '@angular/core';
import { IonItem } from '@ionic/angular/ion-item';
import { IonList } from '@ionic/angular/ion-list';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { toIsoString } from '../../../core/formats/dates';
import { DatePairComponent } from '../../dates/date-pair.component';

/** What every list of requests can be narrowed by: its flags and its dates. */
@Component({
  selector: 'app-row-filter',
  imports: [DatePairComponent, IonItem, IonList, IonToggle],
  template: `
    <ion-list lines="none" class="dense">
      <ion-item>
        <ion-toggle [checked]="onlyFlagged()" (ionChange)="onlyFlagged.set($event.detail.checked)"
          >Only Flagged</ion-toggle
        >
      </ion-item>
    </ion-list>

    <h2 class="section">Date</h2>
    <app-date-pair
      fromLabel="Start"
      toLabel="End"
      presentation="date-time"
      [today]="today()"
      [(from)]="from"
      [(to)]="to"
    />
  `,
})
export class RowFilterComponent {
  readonly onlyFlagged = model(false);
  /** Empty while an end is open. */
  readonly from = model('');
  readonly to = model('');
  /** What a tick sets, given this moment. */
  readonly today = input<(now: Date) => string>(toIsoString);
}
