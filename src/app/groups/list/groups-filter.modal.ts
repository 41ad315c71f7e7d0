import { Component, inject, input, linkedSignal, viewChildren } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonList } from '@ionic/angular/ion-list';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import { IonToggle } from '@ionic/angular/ion-toggle';
import type { GroupCategory } from '../../core/api/groups/gss-groups';
import { DatePairComponent } from '../../shared/dates/date-pair.component';
import { DialogFrameComponent } from '../../shared/forms/dialog-frame.component';
import type { GroupFiltersDto } from '../../shared/groups/group-filters';

/**
 * Dialog that edits the filter of the group list. Returns the new filter, or nothing if the user
 * cancels.
 */
@Component({
  selector: 'app-groups-filter-modal',
  imports: [
    DatePairComponent,
    DialogFrameComponent,
    IonContent,
    IonItem,
    IonList,
    IonRadio,
    IonRadioGroup,
    IonToggle,
  ],
  templateUrl: './groups-filter.modal.html',
  // All counts have the same minimum width, so that the category names after them are aligned.
  styles: `
    .chip {
      min-width: 2.75rem;
    }
  `,
})
export class GroupsFilterModal {
  protected readonly dialog = inject(IonModalToken);
  private readonly pairs = viewChildren(DatePairComponent);

  readonly filtersDto = input.required<GroupFiltersDto>();
  readonly groupCategories = input<GroupCategory[]>([]);
  protected readonly filter = linkedSignal(() => this.filtersDto());

  /** Returns the selected category, which is "All Groups" by default. */
  protected category() {
    return this.groupCategories().find(({ type }) => type === (this.filter().groupType ?? null));
  }

  protected edit(changes: Parameters<GroupFiltersDto['with']>[0]) {
    this.filter.update((filter) => filter.with(changes));
  }

  protected setNeverExpires(neverExpires: boolean) {
    this.edit({ neverExpires, ...(!neverExpires && { fromExpiration: '', toExpiration: '' }) });
  }

  protected done() {
    if (this.pairs().every((pair) => pair.check())) void this.dialog.dismiss(this.filter());
  }
}
