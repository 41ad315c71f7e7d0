import { Component, input, output } from '@angular/core';
import { IonItem } from '@ionic/angular/ion-item';
import { IonList } from '@ionic/angular/ion-list';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { DatePairComponent } from '../../dates/date-pair.component';

export interface RowFilter {
  onlyFlagged: boolean;
  /** Start and end of the date range. Each of them can be empty. */
  fromFilterDate?: string;
  toFilterDate?: string;
}

/** Filter fields that all lists of requests have: flagged requests and a date range. */
@Component({
  selector: 'app-row-filter',
  imports: [DatePairComponent, IonItem, IonList, IonToggle],
  template: `
    <ion-list lines="none" class="dense">
      <ion-item>
        <ion-toggle
          [checked]="filter().onlyFlagged"
          (ionChange)="changed.emit({ onlyFlagged: $event.detail.checked })"
          >Only Flagged</ion-toggle
        >
      </ion-item>
    </ion-list>

    <h2 class="section">Date</h2>
    <app-date-pair
      fromLabel="Start"
      toLabel="End"
      presentation="date-time"
      [from]="filter().fromFilterDate ?? ''"
      [to]="filter().toFilterDate ?? ''"
      (fromChange)="changed.emit({ fromFilterDate: $event })"
      (toChange)="changed.emit({ toFilterDate: $event })"
    />
  `,
})
export class RowFilterComponent {
  readonly filter = input.required<RowFilter>();
  readonly changed = output<Partial<RowFilter>>();
}
