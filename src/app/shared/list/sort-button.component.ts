/*
 * Opens an action sheet with the given options and emits the one that the user picks. The
 * component doesn't store the choice, so the parent has to pass it back through `selected` before
 * the highlight changes.
 */
import { Component, inject, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { DialogService } from '../../core/feedback/dialog.service';

interface SortOption {
  text: string;
}

/**
 * Button next to the search field that opens the sort options. It's highlighted unless the list is
 * sorted by the first option.
 */
@Component({
  selector: 'app-sort-button',
  imports: [IonButton, IonIcon],
  template: `<ion-button
    fill="clear"
    [class.is-active]="selected() !== options()[0]"
    (click)="choose()"
  >
    <ion-icon slot="start" src="assets/images/svg/views-icons/sort.svg" aria-hidden="true" />Sort
  </ion-button>`,
  styles: `
    .is-active {
      --background: var(--fill);
    }
  `,
})
export class SortButtonComponent<Option extends SortOption> {
  private readonly dialogs = inject(DialogService);
  readonly options = input.required<readonly Option[]>();
  /**
   * Compared with the first option by identity, so an equal copy, or no value at all, also
   * highlights the button.
   */
  readonly selected = input<Option>();
  readonly sorted = output<Option>();

  protected async choose() {
    const option = await this.dialogs.showActionSheet(
      'Sort Results',
      this.options(),
      this.selected(),
    );
    // Without a returned option nothing is emitted.
    if (option) this.sorted.emit(option);
  }
}
