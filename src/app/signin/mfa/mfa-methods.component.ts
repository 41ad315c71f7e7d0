import { Component, input, model } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import type { PickListItem } from '../../core/constants/pick-list-items';
import { focusField } from '../focus-field';
import { methodPicture } from './methods';

let groups = 0;

@Component({
  selector: 'app-mfa-methods',
  imports: [IonIcon],
  template: `
    <div class="options" role="radiogroup" aria-label="Method">
      @for (method of methods(); track method.id) {
        <label class="option full">
          <input
            type="radio"
            [name]="group"
            [checked]="method.id === selected()?.id"
            (change)="selected.set(method)"
          />
          <ion-icon [src]="pictureOf(method)" aria-hidden="true" />
          <span>{{ method.title }}</span>
        </label>
      }
    </div>
  `,
  styles: `
    :host {
      display: block;
      outline: 0;
    }
    label {
      padding-right: var(--space-3);
      text-transform: capitalize;
      cursor: pointer;
    }
    span {
      padding-block: var(--space-2);
    }
    ion-icon {
      flex: none;
      margin-right: var(--space-3);
      color: var(--ink-soft);
      font-size: 1.5rem;
    }
  `,
})
export class MfaMethodsComponent {
  readonly methods = input.required<PickListItem[]>();
  readonly selected = model<PickListItem>();
  /**
   * Name of the group of radio buttons. It must be unique, because Ionic may keep another page with
   * this component in memory. Radio buttons with the same name would deselect each other.
   */
  protected readonly group = `method-${++groups}`;
  protected readonly pictureOf = methodPicture;

  constructor() {
    focusField();
  }
}
