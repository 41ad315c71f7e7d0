import {
  Component,
  computed,
  forwardRef,
  inject,
  input,
  linkedSignal,
  model,
  output,
  signal,
} from '@angular/core';
import { NG_VALUE_ACCESSOR, type ControlValueAccessor } from '@angular/forms';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { calendarOutline } from 'ionicons/icons';
import { isNeverDate, toIsoString, toMediumDate, toMediumMoment } from '../../core/formats/dates';
import { fadeDialog } from '../../core/feedback/dialog-fade';
import { DialogService } from '../../core/feedback/dialog.service';
import type { CalendarOptions } from './calendar.modal';
import { endOfToday, type PeriodEnd } from './local-day';

type DateText = string | null | undefined;

/**
 * A date, perhaps with its time, or none at all. Gives local times with their offset, such as
 * 2023-10-05T14:20:00+02:00, and `minDate` for a date that never comes.
 */
@Component({
  selector: 'app-quillon-datepicker',
  imports: [IonIcon],
  template: `
    <button
      class="picks"
      type="button"
      aria-haspopup="dialog"
      [id]="'datepicker-modal-' + name()"
      [disabled]="isDisabled()"
      (click)="open()"
    >
      @if (label()) {
        <strong
          >{{ label() }}<span class="visually-hidden"> {{ purpose() }}</span></strong
        >
      }
      <span class="text">
        {{ text() }}
        @if (!isDisabled()) {
          <ion-icon name="calendar-outline" aria-hidden="true" />
        }
      </span>
    </button>
  `,
  styles: `
    :host {
      display: block;
      width: 100%;
    }
    button {
      flex-wrap: wrap;
      row-gap: 0;
    }
    .text {
      display: flex;
      flex: auto;
      gap: var(--space-2);
      align-items: center;
      justify-content: end;
      text-align: end;
    }
  `,
  providers: [
    {
      provide: NG_VALUE_ACCESSOR,
      useExisting: forwardRef(() => QuillonDatepickerComponent),
      multi: true,
    },
  ],
})
export class QuillonDatepickerComponent implements ControlValueAccessor {
  private readonly dialogs = inject(DialogService);

  readonly value = model<DateText>();
  readonly label = input<string>();
  /** For readers, where several pickers of a page have one label. */
  readonly purpose = input<string>();
  readonly presentation = input<'date' | 'date-time'>('date');
  readonly min = input<DateText>();
  readonly max = input<DateText>();
  /** Differs between the pickers of a page. */
  readonly name = input('');
  readonly disabled = input(false);
  /** Offers "Set to Never" where others have "Cancel". */
  readonly ableNeverSet = input(false);
  readonly showNowInsteadNever = input(false);
  /** In a filter, so that an empty field proposes the beginning or the end of today, not the present moment. */
  readonly periodEnd = input<PeriodEnd>();
  /** What it says without a date, where that means neither "Never" nor "Now". */
  readonly unsetText = input<string>();
  /** Tells what the person chose, never what the page itself has put in. */
  readonly onDateChange = output<DateText>();
  /** The calendar was closed without a date: what an option around the field has ticked for it goes back. */
  readonly cancelled = output();

  protected readonly isDisabled = linkedSignal(() => this.disabled());
  /** What the open calendar starts with, where the value itself is no date: "OK" takes it. */
  private readonly proposed = signal<string | undefined>(undefined);
  protected readonly text = computed(() => {
    const date = this.proposed() ?? this.value();
    if (!toDate(date)) return this.unsetText() ?? (this.showNowInsteadNever() ? 'Now' : 'Never');
    return this.presentation() === 'date' ? toMediumDate(date) : toMediumMoment(date);
  });

  private tellForm: (value: DateText) => void = () => undefined;

  constructor() {
    addIcons({ calendarOutline });
  }

  /** The form gets its own value back as local time. */
  writeValue(value: DateText) {
    const date = toDate(value);
    const passed = date ? toIsoString(date) : value;
    this.value.set(passed);
    this.tellForm(passed);
  }

  registerOnChange(tellForm: (value: DateText) => void) {
    this.tellForm = tellForm;
  }

  registerOnTouched() {
    // Nothing shows whether the field was touched.
  }

  setDisabledState(isDisabled: boolean) {
    this.isDisabled.set(isDisabled);
  }

  protected async open() {
    const value = this.value();
    if (!toDate(value)) {
      const end = this.periodEnd();
      const today = end ? Date.parse(endOfToday(end)) : Date.now();
      const first = Math.max(today, toDate(this.min())?.getTime() ?? 0);
      this.proposed.set(toIsoString(new Date(first)));
    }
    const options: CalendarOptions = {
      name: this.name(),
      presentation: this.presentation(),
      value: localText(this.proposed() ?? value),
      min: localText(this.min()),
      max: localText(this.max()) ?? farAhead(value, this.min()),
      ableNeverSet: this.ableNeverSet(),
    };
    const chosen = await this.dialogs.askUntilWillDismiss<string>(
      this.label() || 'Date',
      () => import('./calendar.modal').then((m) => m.CalendarModal),
      { options },
      { cssClass: 'dialog', enterAnimation: fadeDialog },
    );
    this.proposed.set(undefined);
    if (!chosen) return this.cancelled.emit();
    // The calendar has no seconds, and a period ends with the last second of its last day.
    const isWholeDay = this.periodEnd() === 'last';
    this.writeValue(isWholeDay ? chosen.replace('T23:59:00', 'T23:59:59') : chosen);
    this.onDateChange.emit(this.value());
  }
}

/** Undefined for what never comes, and for what is no date. */
function toDate(text: DateText) {
  if (!text || isNeverDate(text)) return undefined;
  // A day without a time is the person's day, not that of Greenwich.
  const date = new Date(/^\d{4}-\d\d-\d\d$/.test(text) ? `${text}T00:00` : text);
  return Number.isNaN(date.getTime()) ? undefined : date;
}

/** Without a last day, the calendar's wheel would end with the present year. */
function farAhead(...known: DateText[]) {
  const years = known.map((text) => toDate(text)?.getFullYear() ?? 0);
  return `${Math.min(Math.max(new Date().getFullYear(), ...years) + 100, 9999)}-12-31T23:59:59`;
}

/** The calendar takes the clock's time as it stands and skips the offset. */
function localText(text: DateText) {
  const date = toDate(text);
  return date && toIsoString(date).slice(0, 19);
}
