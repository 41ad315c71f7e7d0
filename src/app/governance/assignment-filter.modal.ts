import { Component, inject, input, linkedSignal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonList } from '@ionic/angular/ion-list';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { decisionLabel } from '../core/constants/assignment-decisions';
import { DatePairComponent } from '../shared/dates/date-pair.component';
import { DialogFrameComponent } from '../shared/forms/dialog-frame.component';
import { AssignmentFilterFieldsComponent } from './assignment-filter-fields.component';
import type { AssignmentFilter, FilterOptions } from './assignment-filter';

/**
 * Dialog for editing the filter of the assignment list. Returns the edited filter, or undefined if
 * the user cancels.
 */
@Component({
  selector: 'app-assignment-filter-modal',
  imports: [
    AssignmentFilterFieldsComponent,
    DatePairComponent,
    DialogFrameComponent,
    IonContent,
    IonItem,
    IonList,
    IonToggle,
  ],
  templateUrl: './assignment-filter.modal.html',
})
export class AssignmentFilterModal {
  protected readonly dialog = inject(IonModalToken);

  readonly filter = input.required<AssignmentFilter>();
  /** Campaigns and decisions to select from. They come from the loaded assignments. */
  readonly choices = input.required<FilterOptions>();

  protected readonly decisionLabel = decisionLabel;
  protected readonly editedFilter = linkedSignal(() => this.filter());

  protected change(changes: Partial<AssignmentFilter>) {
    this.editedFilter.update((filter) => ({ ...filter, ...changes }));
  }
}
