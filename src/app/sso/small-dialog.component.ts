/*
 * Draws the frame of a small dialog and reports the user's choice to the component that uses it.
 * The texts come in through inputs, and the content between the tags is projected between the
 * heading and the buttons. Clicks only emit an output: the dialog neither closes itself nor does
 * any work, so the parent must handle both outputs.
 */
import { Component, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { close } from 'ionicons/icons';

/**
 * Layout for small dialogs that contain more than a message. It has a heading, the dialog's own
 * content, and two buttons.
 */
@Component({
  selector: 'app-small-dialog',
  imports: [IonButton, IonIcon],
  template: `
    <div class="head">
      <h1>{{ heading() }}</h1>
      <ion-button fill="clear" color="medium" aria-label="Close" (click)="cancelled.emit()">
        <ion-icon slot="icon-only" name="close" aria-hidden="true" />
      </ion-button>
    </div>
    <ng-content />
    <div class="buttons">
      <ion-button fill="outline" (click)="cancelled.emit()">{{ refusal() }}</ion-button>
      <ion-button (click)="confirmed.emit()">{{ action() }}</ion-button>
    </div>
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: var(--space-3);
      max-height: 85vh;
      padding: var(--space-3) var(--space-5) var(--space-5);
      overflow: hidden auto;
      overflow-wrap: anywhere;
    }
    .head {
      display: flex;
      align-items: center;
      justify-content: space-between;
      margin-right: calc(-1 * var(--space-3));
    }
    h1 {
      font-size: var(--text-l);
    }
    .buttons {
      display: flex;
      flex-wrap: wrap;
      gap: var(--space-2);
      margin-top: var(--space-3);

      > * {
        flex: 1 1 auto;
      }
    }
  `,
})
export class SmallDialogComponent {
  readonly heading = input.required<string>();
  readonly action = input.required<string>();
  readonly refusal = input('Cancel');
  /**
   * Emitted by the close icon as well as by the refusal button, so the parent can't tell them
   * apart.
   */
  readonly cancelled = output();
  readonly confirmed = output();

  constructor() {
    // The template refers to the icon by name, which works only once it is registered.
    addIcons({ close });
  }
}
