import { Component, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';

/**
 * Title bar of pages about a group. Contains a heading, an optional subtitle, and buttons to select
 * all rows and to carry out the page's action.
 */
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
          <!--
            Screen readers announce the text of a heading, but not its aria-label. The step is
            therefore added as hidden text.
          -->
          <span class="visually-hidden">{{ step() }}, </span>
        }
        {{ heading() }}
      </h1>
      @if (subtitle() !== undefined) {
        <p class="muted" role="status">{{ subtitle() }}</p>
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
    /* Reserve a line for the subtitle before it has loaded, so that the list below doesn't move. */
    p:empty::before {
      content: '\\200b';
    }
  `,
})
export class GroupTitleBarComponent {
  readonly heading = input.required<string>();
  /** Text below the heading. Empty until it has loaded. */
  readonly subtitle = input<string>();
  /** Name of the current wizard step, which only screen readers announce. */
  readonly step = input<string>();
  /** Number of selected rows. Omit on pages without a selection. */
  readonly selectedCount = input<number>();
  /** Label of the main button. If empty, the button is hidden. */
  readonly action = input('');
  readonly selectAll = output();
  readonly unselectAll = output();
  readonly actionClick = output();
}
