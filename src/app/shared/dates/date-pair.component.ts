import { booleanAttribute, Component, computed, inject, input, model } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonList } from '@ionic/angular/ion-list';
import { addIcons } from 'ionicons';
import { checkmarkCircle, ellipseOutline } from 'ionicons/icons';
import { UtilityService } from '../../core/feedback/utility.service';
import { MessageConstants } from '../../core/constants/message-constants';
import { endOfToday, isInOrder } from './local-day';
import { QuillonDatepickerComponent } from './quillon-datepicker.component';

/** The first and the last day of a filter. An end that is open is the empty text; `localDay` reads the others. */
@Component({
  selector: 'app-date-pair',
  imports: [IonButton, IonIcon, IonItem, IonList, QuillonDatepickerComponent],
  template: `
    <ion-list lines="none" class="dense">
      @for (end of ends(); track end.name) {
        <ion-item>
          @if (isOptional()) {
            <ion-button
              slot="start"
              fill="clear"
              [attr.aria-pressed]="!!end.value()"
              [attr.aria-label]="end.label + ' ' + name()"
              (click)="end.value.set(end.value() ? '' : endOfToday(end.periodEnd))"
            >
              <ion-icon
                slot="icon-only"
                color="primary"
                [name]="end.value() ? 'checkmark-circle' : 'ellipse-outline'"
                aria-hidden="true"
              />
            </ion-button>
          }
          <app-quillon-datepicker
            [label]="end.label"
            [name]="end.name"
            [presentation]="presentation()"
            [periodEnd]="end.periodEnd"
            [min]="end.min"
            [value]="end.value()"
            (onDateChange)="end.value.set($event ?? '')"
          />
        </ion-item>
      }
    </ion-list>
  `,
})
export class DatePairComponent {
  private readonly utility = inject(UtilityService);

  readonly from = model('');
  readonly to = model('');
  /** What the days are of, such as "creation date". Differs between the pairs of a page. */
  readonly name = input('date');
  readonly fromLabel = input('From:');
  readonly toLabel = input('To:');
  /** Each end has a tick that sets and empties it. */
  readonly isOptional = input(true);
  readonly presentation = input<'date' | 'date-time'>('date');
  /** Offers no last day before the first one. */
  readonly keepsOrder = input(false, { transform: booleanAttribute });

  protected readonly endOfToday = endOfToday;
  protected readonly ends = computed(() => {
    const name = this.name().replaceAll(' ', '-');
    return [
      {
        label: this.fromLabel(),
        name: `from-${name}`,
        periodEnd: 'first' as const,
        value: this.from,
        min: undefined,
      },
      {
        label: this.toLabel(),
        name: `to-${name}`,
        periodEnd: 'last' as const,
        value: this.to,
        min: this.keepsOrder() ? this.from() : undefined,
      },
    ];
  });

  constructor() {
    addIcons({ checkmarkCircle, ellipseOutline });
  }

  /** Whether the days are in order. Where they aren't, the person is told. */
  check() {
    if (isInOrder(this.from(), this.to())) return true;
    void this.utility.displayErrorAlert(MessageConstants.DATE_TO_GREAT_THAN_FROM);
    return false;
  }
}
