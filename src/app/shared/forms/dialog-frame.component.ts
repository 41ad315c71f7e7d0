import { Component, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonToolbar } from '@ionic/angular/ion-toolbar';

/** The head of a dialog: "Cancel", its title, its main button. Further toolbars stand inside it. */
@Component({
  selector: 'app-dialog-frame',
  imports: [IonButton, IonHeader, IonToolbar],
  template: `
    <ion-header>
      <ion-toolbar>
        <div class="title-bar">
          <ion-button fill="clear" (click)="cancelled.emit()">Cancel</ion-button>
          <hgroup>
            <h1>{{ heading() }}</h1>
          </hgroup>
          @if (action()) {
            <ion-button fill="solid" [disabled]="disabled()" (click)="confirmed.emit()">{{
              action()
            }}</ion-button>
          }
        </div>
      </ion-toolbar>
      <ng-content />
    </ion-header>
  `,
})
export class DialogFrameComponent {
  readonly heading = input.required<string>();
  /** The main button's text. Without one there is no such button. */
  readonly action = input('');
  readonly disabled = input(false);
  readonly cancelled = output();
  readonly confirmed = output();
}
