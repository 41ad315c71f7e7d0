import { Component, inject, input, output } from '@angular/core';
import { ActionSheetController } from '@ionic/angular/action-sheet-controller';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';

interface SortOption {
  text: string;
}

/** Stands beside the search field. Shows when the list isn't sorted by the first option. */
@Component({
  selector: 'app-sort-button',
  imports: [IonButton, IonIcon],
  template: `<ion-button
    fill="clear"
    [class.in-force]="chosen() !== options()[0]"
    (click)="choose()"
  >
    <ion-icon slot="start" src="assets/images/svg/views-icons/sort.svg" aria-hidden="true" />Sort
  </ion-button>`,
  styles: `
    .in-force {
      --background: var(--fill);
    }
  `,
})
export class SortButtonComponent<Option extends SortOption> {
  private readonly sheets = inject(ActionSheetController);
  readonly options = input.required<readonly Option[]>();
  readonly chosen = input<Option>();
  readonly sorted = output<Option>();

  protected async choose() {
    const sheet = await this.sheets.create({
      header: 'Sort Results',
      buttons: [
        ...this.options().map((option) => ({
          text: option.text,
          role: option === this.chosen() ? 'selected' : '',
          htmlAttributes: option === this.chosen() ? { 'aria-current': 'true' } : {},
          handler: () => this.sorted.emit(option),
        })),
        { text: 'Cancel', role: 'cancel' },
      ],
    });
    await sheet.present();
  }
}
