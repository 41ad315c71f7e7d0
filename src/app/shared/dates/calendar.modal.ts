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

/** The open calendar of `app-quillon-datepicker`. Closes with the date that was chosen, if any. */
@Component({
  selector: 'app-calendar-modal',
  imports: [IonButton, IonDatetime],
  template: `
    @let calendar = options();
    <ion-datetime
      mode="ios"
      size="cover"
      locale="en-US"
      [name]="calendar.name"
      [presentation]="calendar.presentation"
      [value]="calendar.value"
      [min]="calendar.min"
      [max]="calendar.max"
      (keydown)="takeReached($event)"
    >
      <div slot="buttons" class="buttons">
        <ion-button fill="clear" color="danger" (click)="leave()">{{
          calendar.ableNeverSet ? 'Set to Never' : 'Cancel'
        }}</ion-button>
        <ion-button fill="clear" color="primary" (click)="confirm()">OK</ion-button>
      </div>
    </ion-datetime>
  `,
  styles: `
    ion-datetime {
      --background: var(--surface);
    }
    ion-datetime::part(time-button) {
      background: var(--fill);
      color: var(--ink);
    }
    /* Ionic's own tint leaves the day's number too pale. */
    ion-datetime::part(calendar-day active) {
      background: var(--chosen);
    }
    ion-datetime::part(calendar-day today active) {
      background: var(--primary);
    }
    .buttons {
      display: flex;
      justify-content: space-between;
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

  /** Keys only move the focus from day to day, by the next frame. What they reach is meant, as in a group of radios. */
  protected takeReached({ key }: KeyboardEvent) {
    if (!/^(Arrow|Page|Home|End)/.test(key)) return;
    requestAnimationFrame(() => {
      const reached = this.datetime().nativeElement.shadowRoot?.activeElement;
      if (reached?.matches('.calendar-day')) (reached as HTMLElement).click();
    });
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
