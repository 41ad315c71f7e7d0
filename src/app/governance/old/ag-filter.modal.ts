import { Component, computed, inject, input, signal, type WritableSignal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { addIcons } from 'ionicons';
import { chevronDownOutline } from 'ionicons/icons';
import { ApproverService } from '../../core/api/approver/approver.service';
import { toFirstMinuteIsoString } from '../../core/formats/dates';
import { DialogFrameComponent } from '../../shared/forms/dialog-frame.component';
import { RowFilterComponent } from '../../shared/requests/row-filter.component';

/** Narrows the old access reviews. Closes with the changes to the filter, which is in use until then. */
@Component({
  selector: 'app-ag-filter-modal',
  imports: [
    DialogFrameComponent,
    IonContent,
    IonItem,
    IonRadio,
    IonRadioGroup,
    IonSelect,
    IonSelectOption,
    RowFilterComponent,
  ],
  template: `
    <app-dialog-frame
      heading="Filter Search Results"
      action="Done"
      (cancelled)="dialog.dismiss()"
      (confirmed)="closeFilter()"
    />
    <ion-content>
      <ion-radio-group
        class="dense"
        aria-label="Type"
        [value]="agTypeFilter()"
        (ionChange)="agTypeFilter.set($event.detail.value)"
      >
        @for (type of types; track type.value) {
          <ion-item lines="none">
            <ion-radio [value]="type.value">{{ type.text }}</ion-radio>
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
            [value]="select.chosen()"
            (ionChange)="select.chosen.set($event.detail.value)"
          >
            @for (option of select.options; track option) {
              <ion-select-option [value]="option">{{ option }}</ion-select-option>
            }
          </ion-select>
        }
      </div>

      <app-row-filter
        [today]="midnight"
        [(onlyFlagged)]="onlyFlagged"
        [(from)]="fromFilterDate"
        [(to)]="toFilterDate"
      />
    </ion-content>
  `,
})
export class AgFilterModal {
  protected readonly dialog = inject(IonModalToken);
  private readonly filter = inject(ApproverService).grantorAgFilterMetadata();

  readonly userCampaigns = input<string[]>([]);
  readonly allActions = input<string[]>([]);

  protected readonly types = [
    { text: 'All types', value: 'All' },
    { text: 'Auditor', value: 'Auditor' },
    { text: 'Reviewer', value: 'Reviewer' },
  ];
  protected readonly midnight = toFirstMinuteIsoString;
  protected readonly agTypeFilter = signal(this.filter.agTypeFilter);
  protected readonly agActionFilter = signal(this.filter.agActionFilter);
  protected readonly filterCampaigns = signal(this.filter.filterCampaigns);
  protected readonly onlyFlagged = signal(this.filter.onlyFlagged);
  protected readonly fromFilterDate = signal(this.filter.fromFilterDate);
  protected readonly toFilterDate = signal(this.filter.toFilterDate);
  protected readonly selects = computed(() => [
    selectOf('Actions', this.allActions(), this.agActionFilter),
    selectOf('Campaigns', this.userCampaigns(), this.filterCampaigns),
  ]);

  constructor() {
    addIcons({ chevronDownOutline });
  }

  protected closeFilter() {
    return this.dialog.dismiss({
      agTypeFilter: this.agTypeFilter(),
      agActionFilter: this.agActionFilter(),
      filterCampaigns: this.filterCampaigns(),
      onlyFlagged: this.onlyFlagged(),
      fromFilterDate: this.fromFilterDate(),
      toFilterDate: this.toFilterDate(),
    });
  }
}

/** What is chosen stays on offer, though the list may no longer have it. */
function selectOf(label: string, offered: string[], chosen: WritableSignal<unknown[]>) {
  return { label, options: [...new Set([...offered, ...chosen()])], chosen };
}
