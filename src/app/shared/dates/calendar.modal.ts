import { Component, ElementRef, inject, input, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonDatetime } from '@ionic/angular/ion-datetime';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { minDate } from '../../core/formats/dates';

export interface CalendarOptions {
  name: string;
  presentation: 'date' | 'date-time';
  value?: string;
  min?: string;
  max?: string;
  ableNeverSet: boolean;
}

/**
 * Calendar dialog of `app-quillon-datepicker`. Returns the selected date, or undefined if the user
 * cancels. "Set to Never" returns `minDate()`, which stands for "Never".
 */
@Component({
  selector: 'app-calendar-modal',
  imports: [IonButton, IonDatetime],
  host: { '(keydown)': 'selectFocusedDay()' },
  template: `
    @let calendar = options();
    <!-- With this class, Ionic moves the focus from the last button back to the calendar. -->
    <ion-datetime
      class="ion-focusable"
      mode="ios"
      size="cover"
      locale="en-US"
      [name]="calendar.name"
      [presentation]="calendar.presentation"
      [value]="calendar.value"
      [min]="calendar.min"
      [max]="calendar.max"
    />
    <div class="buttons">
      <ion-button fill="clear" color="danger" (click)="leave()">{{
        calendar.ableNeverSet ? 'Set to Never' : 'Cancel'
      }}</ion-button>
      <ion-button fill="clear" color="primary" (click)="confirm()">OK</ion-button>
    </div>
  `,
  styles: `
    :host {
      overflow-y: auto;
      background: var(--surface);
    }
    /* By default, Ionic shrinks the calendar to the available height, which makes the days
       overlap. */
    ion-datetime {
      --background: var(--surface);
      flex: none;
      min-height: 336px;
    }
    ion-datetime.datetime-presentation-date-time {
      min-height: 396px;
    }
    ion-datetime::part(time-button) {
      background: var(--fill);
      color: var(--ink);
    }
    /* Ionic's default background makes the number of the selected day hard to read. */
    ion-datetime::part(calendar-day active) {
      background: var(--chosen);
    }
    ion-datetime::part(calendar-day today active) {
      background: var(--primary);
    }
    .buttons {
      position: sticky;
      bottom: 0;
      display: flex;
      justify-content: space-between;
      padding: var(--space-2);
      border-top: 1px solid var(--line);
      background: var(--surface);
    }
  `,
})
export class CalendarModal {
  private readonly dialog = inject(IonModalToken);
  private readonly datetime = viewChild.required<IonDatetime, ElementRef<HTMLIonDatetimeElement>>(
    IonDatetime,
    { read: ElementRef },
  );

  readonly options = input.required<CalendarOptions>();

  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    // Listen in the capture phase, to handle a click before Ionic does.
    host.addEventListener('click', (press) => this.showMonth(press), { capture: true });
  }

  /**
   * Selects the day that the user moves to with the keyboard, as in a radio group. Waits for the
   * next frame, because Ionic moves the focus only then.
   */
  protected selectFocusedDay() {
    requestAnimationFrame(() => {
      const focused = this.datetime().nativeElement.shadowRoot?.activeElement;
      if (focused?.matches('.calendar-day')) (focused as HTMLElement).click();
    });
  }

  /**
   * Shows the next or previous month instead of Ionic, which ignores further clicks while its slide
   * animation runs.
   */
  private showMonth(press: Event) {
    const path = press.composedPath() as HTMLElement[];
    const button = path.find(({ part }) => part?.contains('navigation-button'));
    const months = this.datetime().nativeElement.shadowRoot?.querySelector('.calendar-body');
    if (!button || !months) return;
    press.stopPropagation();
    const left = button.part.contains('next-button') ? months.scrollWidth : 0;
    const scroll = () => {
      if ((button as HTMLIonButtonElement).disabled) return;
      // After a click or swipe, Ionic takes a moment to move the new month to the center of the
      // scroll area. Until then, each scroll event tries again.
      const isArriving = Math.abs(months.scrollLeft - months.clientWidth) > 2;
      if (isArriving) months.addEventListener('scroll', scroll, { once: true });
      else months.scrollTo({ left, behavior: 'instant' });
    };
    scroll();
  }

  protected leave() {
    return this.dialog.dismiss(this.options().ableNeverSet ? minDate() : undefined);
  }

  protected async confirm() {
    const datetime = this.datetime().nativeElement;
    await datetime.confirm();
    await this.dialog.dismiss(datetime.value);
  }
}
