import { Component, inject, input, linkedSignal, viewChild } from '@angular/core';
import { IonInput } from '@ionic/angular/ion-input';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { SmallDialogComponent } from '../small-dialog.component';

/**
 * Asks for another name for an application that the user already has. Closes with the entered name,
 * which may be empty, or with undefined if the user cancels.
 */
@Component({
  selector: 'app-duplicate-name-modal',
  imports: [IonInput, SmallDialogComponent],
  template: `
    <app-small-dialog
      heading="Duplicate Application Name"
      refusal="Do not add this app"
      action="Use this app name"
      (cancelled)="dialog.dismiss()"
      (confirmed)="dialog.dismiss(renamedApp())"
    >
      <p>You already have an app with name</p>
      <p class="muted">Specify a new name for the app below, or click 'Do not add this app'.</p>
      <ion-input
        aria-label="App name"
        placeholder="App name"
        [value]="renamedApp()"
        (ionInput)="renamedApp.set($event.detail.value ?? '')"
        (keydown.enter)="dialog.dismiss(renamedApp())"
      />
    </app-small-dialog>
  `,
})
export class DuplicateNameModal {
  protected readonly dialog = inject(IonModalToken);
  private readonly field = viewChild.required(IonInput);

  readonly name = input('');
  protected readonly renamedApp = linkedSignal(() => this.name());

  ionViewDidEnter() {
    void this.field().setFocus();
  }
}
