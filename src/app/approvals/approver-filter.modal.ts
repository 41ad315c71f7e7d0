import { Component, inject, input, linkedSignal, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import type { RequestCategory } from '../core/api/approver/approver-state';
import { ApproverService } from '../core/api/approver/approver.service';
import { DialogFrameComponent } from '../shared/forms/dialog-frame.component';
import { RowFilterComponent } from '../shared/requests/lists/row-filter.component';

/** Narrows the inbox. The filter in use changes only with "Done". */
@Component({
  selector: 'app-approver-filter-modal',
  imports: [DialogFrameComponent, IonContent, IonItem, IonRadio, IonRadioGroup, RowFilterComponent],
  templateUrl: './approver-filter.modal.html',
  // The names stand in a column, however many requests there are.
  styles: `
    .chip {
      min-width: 2.75rem;
    }
  `,
})
export class ApproverFilterModal {
  private readonly dialog = inject(IonModalToken);
  private readonly approverService = inject(ApproverService);
  private readonly filter = this.approverService.approverFilterMetadata();

  readonly categoryArray = input<RequestCategory[]>([]);
  protected readonly selectedCategory = linkedSignal(() =>
    this.categoryArray().find(
      ({ type, itemType }) => type === this.filter.type && itemType === this.filter.itemType,
    ),
  );
  protected readonly onlyFlagged = signal(this.filter.onlyFlagged);
  protected readonly fromFilterDate = signal(this.filter.fromFilterDate);
  protected readonly toFilterDate = signal(this.filter.toFilterDate);

  protected closeFilter(isDone: boolean) {
    if (!isDone) return this.dialog.dismiss();
    // A category that the last reply no longer lists stays in force until another one is chosen.
    const { type, itemType } = this.selectedCategory() ?? this.filter;
    this.approverService.changeFilter({
      type,
      itemType,
      onlyFlagged: this.onlyFlagged(),
      fromFilterDate: this.fromFilterDate(),
      toFilterDate: this.toFilterDate(),
    });
    return this.dialog.dismiss({ isRequestHistory: false });
  }
}
