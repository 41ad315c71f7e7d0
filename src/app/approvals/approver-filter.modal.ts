/*
 * Lets the user edit a copy of the active filter in a dialog. Choices collect in `changes`, and
 * `filter` lays them over the filter that was active when the dialog opened, so the controls show
 * the combined state. Closing with "Done" passes the changes to `ApproverService`; closing
 * otherwise drops them.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import type { ApproverFilterMetadata } from '../core/api/approver/approver-filter';
import type { RequestCategory } from '../core/api/approver/approver-state';
import { ApproverService } from '../core/api/approver/approver.service';
import { DialogFrameComponent } from '../shared/forms/dialog-frame.component';
import { RowFilterComponent } from '../shared/requests/lists/row-filter.component';

type CategoryKey = Pick<RequestCategory, 'type' | 'itemType'>;
/**
 * Ignores names and counts, so a category still matches after its count has changed.
 */
const isSame = (one: CategoryKey, other: CategoryKey) =>
  one.type === other.type && one.itemType === other.itemType;

/**
 * Edits the filter of the approver's request list. The active filter changes only when the user
 * presses "Done".
 */
@Component({
  selector: 'app-approver-filter-modal',
  imports: [DialogFrameComponent, IonContent, IonItem, IonRadio, IonRadioGroup, RowFilterComponent],
  templateUrl: './approver-filter.modal.html',
  // The minimum width aligns the category names, because the counts in front of them differ in
  // length.
  styles: `
    .chip {
      min-width: 2.75rem;
    }
  `,
})
export class ApproverFilterModal {
  private readonly dialog = inject(IonModalToken);
  private readonly approverService = inject(ApproverService);
  /**
   * Read once, so a later change of the shared filter doesn't alter the open dialog.
   */
  private readonly activeFilter = this.approverService.approverFilterMetadata();
  /**
   * Contains only the fields that the user touched. An empty object means that nothing was
   * changed.
   */
  private readonly changes = signal<Partial<ApproverFilterMetadata>>({});
  protected readonly filter = computed(() => ({ ...this.activeFilter, ...this.changes() }));

  readonly categoryArray = input<RequestCategory[]>([]);
  /** Includes the active category even if it's empty, because the server then omits it. */
  protected readonly categories = computed(() => {
    const { categoryName: friendlyTypeName, type, itemType } = this.activeFilter;
    const active = { type, itemType, friendlyTypeName, count: 0 };
    // Without a category name there is nothing to add, so the list counts as complete. If the
    // active category is missing from a list of three, the result has four, the last with a count
    // of 0.
    const isListed = !friendlyTypeName || this.categoryArray().some((each) => isSame(each, active));
    return isListed ? this.categoryArray() : [...this.categoryArray(), active];
  });
  /**
   * Undefined if no category matches the edited filter.
   */
  protected readonly selectedCategory = computed(() =>
    this.categories().find((each) => isSame(each, this.filter())),
  );

  /**
   * Later values replace earlier ones for the same field, and the other edited fields remain.
   */
  protected change(changes: Partial<ApproverFilterMetadata>) {
    this.changes.update((current) => ({ ...current, ...changes }));
  }

  protected chooseCategory({ type, itemType, friendlyTypeName }: RequestCategory) {
    this.change({ type, itemType, categoryName: friendlyTypeName });
  }

  /**
   * Without "Done", the dialog closes with no data. Otherwise the service gets the changes before
   * the dialog closes, so whoever waits for the dismissal finds them already handed over.
   */
  protected closeFilter(isDone: boolean) {
    if (!isDone) return this.dialog.dismiss();
    this.approverService.changeFilter(this.changes());
    return this.dialog.dismiss({ isRequestHistory: false });
  }
}
