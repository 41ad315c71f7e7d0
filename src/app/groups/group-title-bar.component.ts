import { Component, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';

/** The top of a group's lists: its name with a line below, and where rows are chosen the buttons beside it. */
@Component({
  selector: 'app-group-title-bar',
  imports: [IonButton],
  host: { class: 'title-bar' },
  template: `
    @if (selectedCount() !== undefined) {
      @let isMany = selectedCount()! >= 2;
      <ion-button fill="clear" (click)="isMany ? unselectAll.emit() : selectAll.emit()">{{
        isMany ? 'Unselect All' : 'Select All'
      }}</ion-button>
    }
    <hgroup>
      <h1>
        @if (step()) {
          <!-- Not as a label: of headings, readers say the text. -->
          <span class="visually-hidden">{{ step() }}, </span>
        }
        {{ heading() }}
      </h1>
      @if (subtitle() !== undefined) {
        <p class="soft" role="status">{{ subtitle() }}</p>
      }
    </hgroup>
    @if (action()) {
      <ion-button fill="solid" (click)="actionClick.emit()">{{ action() }}</ion-button>
    }
  `,
  styles: `
    :host {
      min-height: 56px;
    }
    /* Its line is there before the number comes, so that the list stays where it is. */
    p:empty::before {
      content: '\\200b';
    }
  `,
})
export class GroupTitleBarComponent {
  readonly heading = input.required<string>();
  /** Empty until it is known. */
  readonly subtitle = input<string>();
  /** Of a wizard: readers hear where they are. */
  readonly step = input<string>();
  /** Left out where nothing is chosen. */
  readonly selectedCount = input<number>();
  /** The main button's text. Without one there is no such button. */
  readonly action = input('');
  readonly selectAll = output();
  readonly unselectAll = output();
  readonly actionClick = output();
}
