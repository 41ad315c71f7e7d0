import { Component, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import type { IonInput } from '@ionic/angular/ion-input';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { addIcons } from 'ionicons';
import { checkmarkOutline } from 'ionicons/icons';
import { hasKeyboard } from '../../core/device/has-keyboard';
import { LoadFailedComponent } from '../../shared/list/load-failed.component';
import type { OuRecord } from './move-ou.service';
import type { OuSearch } from './ou-search';

/**
 * Shows the result of a search for organizational units: a list, "No results found", or an error.
 */
@Component({
  selector: 'app-ou-list',
  imports: [IonIcon, IonItem, IonLabel, IonList, LoadFailedComponent],
  template: `
    @if (search().answer()?.failure; as failure) {
      <app-load-failed class="below" [text]="failure" (retry)="search().retry()" />
    } @else if (search().ous().length) {
      <ion-list class="dense" aria-label="Results found">
        @for (ou of search().ous(); track $index) {
          @let isChosen = ou.distinguishedName === chosen()?.distinguishedName;
          <ion-item
            button
            [detail]="false"
            [attr.aria-current]="isChosen || null"
            (click)="pick(ou)"
          >
            <ion-label class="ion-text-wrap">{{ ou.canonicalName }}</ion-label>
            @if (isChosen) {
              <ion-icon slot="end" name="checkmark-outline" aria-hidden="true" />
            }
          </ion-item>
        }
      </ion-list>
    } @else if (search().answer()) {
      <p class="muted" role="status">No results found</p>
    }
  `,
  styles: `
    :host {
      display: block;
      overflow-wrap: anywhere;
    }
    ion-list.dense {
      margin-top: 0;
    }
    p {
      margin: var(--space-4);
      text-align: center;
    }
  `,
})
export class OuListComponent {
  readonly search = input.required<OuSearch>();
  /** Field that contains the search text. */
  readonly field = input.required<IonInput>();
  readonly chosen = input<OuRecord>();
  readonly picked = output<OuRecord>();

  constructor() {
    addIcons({ checkmarkOutline });
  }

  protected pick(ou: OuRecord) {
    this.picked.emit(ou);
    // The clicked row is removed, so the focus would move to the button that clears the search
    // field. Focus the field instead, except on touch screens, where the on-screen keyboard would
    // cover the page.
    if (hasKeyboard()) void this.field().setFocus();
  }
}
