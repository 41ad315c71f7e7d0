import { Component, computed, input, output } from '@angular/core';
import { IonItem } from '@ionic/angular/ion-item';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { addIcons } from 'ionicons';
import { chevronDownOutline } from 'ionicons/icons';

interface AssignmentFilterValues<Action> {
  agTypeFilter: string;
  agActionFilter: Action[];
  filterCampaigns: string[];
}

/**
 * Filter fields for the type, decision and campaign of assignments. Shared by the current and the
 * legacy access reviews.
 */
@Component({
  selector: 'app-assignment-filter-fields',
  imports: [IonItem, IonRadio, IonRadioGroup, IonSelect, IonSelectOption],
  template: `
    <ion-radio-group
      class="dense"
      aria-label="Type"
      [value]="filter().agTypeFilter"
      (ionChange)="changed.emit({ agTypeFilter: $event.detail.value })"
    >
      @for (type of types; track type) {
        <ion-item lines="none">
          <ion-radio [value]="type">{{ type === 'All' ? 'All types' : type }}</ion-radio>
        </ion-item>
      }
    </ion-radio-group>

    <div class="form">
      @for (select of selects(); track select.label) {
        <ion-select
          multiple
          interface="modal"
          cancelText="Done"
          labelPlacement="stacked"
          toggleIcon="chevron-down-outline"
          [interfaceOptions]="{
            header: select.label,
            htmlAttributes: { 'aria-label': select.label },
          }"
          [label]="select.label"
          [placeholder]="'Filter ' + select.label"
          [value]="select.chosen"
          (ionChange)="select.choose($event.detail.value)"
        >
          @for (option of select.options; track option.value) {
            <ion-select-option [value]="option.value">{{ option.text }}</ion-select-option>
          }
        </ion-select>
      }
    </div>
  `,
})
export class AssignmentFilterFieldsComponent<Action extends string | number | null> {
  readonly filter = input.required<AssignmentFilterValues<Action>>();
  readonly changed = output<Partial<AssignmentFilterValues<Action>>>();
  readonly allActions = input.required<readonly Action[]>();
  readonly userCampaigns = input.required<readonly string[]>();
  /** Returns the label of a decision. By default, the value itself is the label. */
  readonly actionText = input<(action: Action) => string>(String);

  protected readonly types = ['All', 'Auditor', 'Reviewer'];
  protected readonly selects = computed(() => [
    {
      label: 'Actions',
      chosen: this.filter().agActionFilter,
      choose: (agActionFilter: Action[]) => this.changed.emit({ agActionFilter }),
      options: uniqueOptions(this.allActions(), this.filter().agActionFilter, this.actionText()),
    },
    {
      label: 'Campaigns',
      chosen: this.filter().filterCampaigns,
      choose: (filterCampaigns: string[]) => this.changed.emit({ filterCampaigns }),
      options: uniqueOptions(this.userCampaigns(), this.filter().filterCampaigns, String),
    },
  ]);

  constructor() {
    addIcons({ chevronDownOutline });
  }
}

/**
 * Returns the options of a filter field. A selected value stays an option even if no loaded
 * assignment has it. If several values have the same label, only one of them is offered.
 */
function uniqueOptions<Value>(
  available: readonly Value[],
  chosen: readonly Value[],
  textOf: (value: Value) => string,
) {
  const texts = new Set([...available, ...chosen].map(textOf));
  return [...texts].map((text) => ({
    text,
    value: [...chosen, ...available].find((value) => textOf(value) === text)!,
  }));
}
