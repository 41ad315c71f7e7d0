import { Component, inject, input, linkedSignal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonList } from '@ionic/angular/ion-list';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { DatePairComponent } from '../shared/dates/date-pair.component';
import { DialogFrameComponent } from '../shared/forms/dialog-frame.component';
import { agTypes, type AssignmentFilter } from './assignment-filter';

/** Narrows a list of assignments, of either generation. Closes with the changed filter; "Cancel" changes nothing. */
@Component({
  selector: 'app-assignment-filter-modal',
  imports: [
    DatePairComponent,
    DialogFrameComponent,
    IonContent,
    IonItem,
    IonList,
    IonRadio,
    IonRadioGroup,
    IonSelect,
    IonSelectOption,
    IonToggle,
  ],
  templateUrl: './assignment-filter.modal.html',
})
export class AssignmentFilterModal {
  protected readonly dialog = inject(IonModalToken);

  readonly filter = input.required<AssignmentFilter>();
  /** By their names. */
  readonly campaigns = input.required<readonly string[]>();
  readonly actions = input.required<readonly { type: string | number | null; text: string }[]>();
  /** Otherwise the days are always there. */
  readonly hasPeriodSwitch = input(true);

  protected readonly agTypes = agTypes;
  protected readonly changed = linkedSignal(() => this.filter());

  protected change(changes: Partial<AssignmentFilter>) {
    this.changed.update((filter) => ({ ...filter, ...changes }));
  }
}
