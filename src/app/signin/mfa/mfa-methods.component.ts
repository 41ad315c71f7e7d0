import { Component, input, model } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import { addIcons } from 'ionicons';
import { checkmarkCircle, ellipseOutline } from 'ionicons/icons';
import type { PickListItem } from '../../core/vocabulary/pick-list-items';
import { focusField } from '../focus-field';
import { pictureOf } from './methods';

/** The methods by which a person can prove who they are, one of them chosen. */
@Component({
  selector: 'app-mfa-methods',
  imports: [IonIcon, IonItem, IonRadio, IonRadioGroup],
  template: `
    <ion-radio-group
      class="rows"
      aria-label="Method"
      [value]="selected()?.id"
      (ionChange)="select($event.detail.value)"
    >
      @for (method of methods(); track method.id) {
        <ion-item>
          <ion-radio justify="start" labelPlacement="end" [value]="method.id">
            <span>
              <ion-icon
                class="mark"
                [name]="method.id === selected()?.id ? 'checkmark-circle' : 'ellipse-outline'"
                aria-hidden="true"
              />
              <ion-icon [src]="pictureOf(method)" aria-hidden="true" />
              {{ method.title }}
            </span>
          </ion-radio>
        </ion-item>
      }
    </ion-radio-group>
  `,
  styles: `
    :host {
      display: block;
      outline: 0;
    }
    ion-radio {
      width: 100%;

      &::part(container) {
        display: none;
      }
      &::part(label) {
        margin: 0;
      }
    }
    span {
      display: flex;
      gap: var(--space-3);
      align-items: center;
      white-space: normal;
      text-transform: capitalize;
    }
    ion-icon {
      flex: none;
      color: var(--ink-soft);
      font-size: 1.5rem;
    }
    .radio-checked .mark {
      color: var(--primary);
    }
  `,
})
export class MfaMethodsComponent {
  readonly methods = input.required<PickListItem[]>();
  readonly selected = model<PickListItem>();
  protected readonly pictureOf = pictureOf;

  constructor() {
    addIcons({ checkmarkCircle, ellipseOutline });
    focusField();
  }

  protected select(id: unknown) {
    this.selected.set(this.methods().find((method) => method.id === id));
  }
}
