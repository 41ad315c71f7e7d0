import { Component, computed, inject, linkedSignal, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { DialogFrameComponent } from '../../shared/forms/dialog-frame.component';
import { DashboardApps } from './dashboard-apps';
import { unitsOf, type Unit } from './sso-filter';

/**
 * Lets the user select how the dashboard is sorted, for example by the number of unused licenses.
 * The panel replaces the dashboard until the user presses "Done" or cancels.
 */
@Component({
  selector: 'app-sso-filter-panel',
  imports: [
    DialogFrameComponent,
    IonContent,
    IonItem,
    IonRadio,
    IonRadioGroup,
    IonSelect,
    IonSelectOption,
  ],
  template: `
    <app-dialog-frame
      isPanel
      heading="Filter Search Results"
      action="Done"
      (cancelled)="dashboardApps.panel.set(undefined)"
      (confirmed)="dashboardApps.sortByLicenseMetric(filterLicenseName(), filterUnitName())"
    />
    <ion-content>
      <h2 class="section" id="license-status">LICENSE STATUS</h2>
      <ion-radio-group
        class="rows dense"
        aria-labelledby="license-status"
        [value]="filterLicenseName()"
        (ionChange)="filterLicenseName.set($event.detail.value)"
      >
        @for (license of dashboardApps.ssoFilter.licenseArray; track license) {
          <ion-item lines="full"
            ><ion-radio [value]="license">{{ license }}</ion-radio></ion-item
          >
        }
      </ion-radio-group>
      <div class="card form">
        <ion-select
          label="Filter By"
          labelPlacement="stacked"
          interface="popover"
          [value]="filterUnitName()"
          (ionChange)="filterUnitName.set($event.detail.value)"
        >
          @for (unit of filterUnitArray(); track unit) {
            <ion-select-option [value]="unit">{{ unit }}</ion-select-option>
          }
        </ion-select>
      </div>
    </ion-content>
  `,
  host: { class: 'app-panel' },
})
export class FilterPanelComponent {
  protected readonly dashboardApps = inject(DashboardApps);
  protected readonly filterLicenseName = signal(this.dashboardApps.ssoFilter.activeLicense);
  protected readonly filterUnitArray = computed(() => unitsOf(this.filterLicenseName()));
  protected readonly filterUnitName = linkedSignal<Unit[], Unit>({
    source: this.filterUnitArray,
    computation: ([first], previous) =>
      previous ? first : this.dashboardApps.ssoFilter.activeUnit,
  });
}
