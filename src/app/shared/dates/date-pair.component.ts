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

/**
 * Date filter with a "from" and a "to" field. An empty string means that there is no limit. Other
 * values contain a time. To get only the day, call `localDay`.
 */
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
  /**
   * Name of the filtered date, such as "creation date". Must be unique on the page, because the
   * element IDs contain it.
   */
  readonly name = input('date');
  readonly fromLabel = input('From:');
  readonly toLabel = input('To:');
  /** Whether each date has a button that sets or clears it. */
  readonly isOptional = input(true);
  readonly presentation = input<'date' | 'date-time'>('date');
  /** Whether the "to" calendar disables the days before the "from" date. */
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

  check() {
    if (isInOrder(this.from(), this.to())) return true;
    void this.utility.displayErrorAlert(MessageConstants.DATE_TO_GREAT_THAN_FROM);
    return false;
  }
}
