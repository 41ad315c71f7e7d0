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
 * Field for a date with or without a time. The value is a local time with its offset, such as
 * 2023-10-05T14:20:00+02:00, or `minDate()` for "Never". "Quillon" is the company that makes
 * Passgate.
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
  /** Text for screen readers that distinguishes date pickers with the same label. */
  readonly purpose = input<string>();
  readonly presentation = input<'date' | 'date-time'>('date');
  readonly min = input<DateText>();
  readonly max = input<DateText>();
  /** Must be unique on the page. */
  readonly name = input('');
  readonly disabled = input(false);
  /** Whether the calendar has a "Set to Never" button instead of "Cancel". */
  readonly ableNeverSet = input(false);
  readonly showNowInsteadNever = input(false);
  /**
   * For filters: whether this field is the first or the last day of a period. If the field is
   * empty, the calendar then suggests the beginning of today for "first", or the end of today for
   * "last". By default, it suggests the current time.
   */
  readonly periodEnd = input<PeriodEnd>();
  /**
   * Text of a field without a date. Defaults to "Never", or to "Now" with `showNowInsteadNever`.
   */
  readonly unsetText = input<string>();
  /** Emits the dates that the user selects, but not the values that the page sets. */
  readonly onDateChange = output<DateText>();
  /** Emits when the calendar is closed without a selected date. */
  readonly cancelled = output();

  protected readonly isDisabled = linkedSignal(() => this.disabled());
  /** Date that the calendar suggests if the field has no valid date. "OK" selects it. */
  private readonly suggestedDate = signal<string | undefined>(undefined);
  protected readonly text = computed(() => {
    const date = this.suggestedDate() ?? this.value();
    if (!toDate(date)) return this.unsetText() ?? (this.showNowInsteadNever() ? 'Now' : 'Never');
    return this.presentation() === 'date' ? toMediumDate(date) : toMediumMoment(date);
  });

  private notifyForm: (value: DateText) => void = () => undefined;

  constructor() {
    addIcons({ calendarOutline });
  }

  /** Sets the value, and passes it back to the form as local time. */
  writeValue(value: DateText) {
    const date = toDate(value);
    const passed = date ? toIsoString(date) : value;
    this.value.set(passed);
    this.notifyForm(passed);
  }

  registerOnChange(notifyForm: (value: DateText) => void) {
    this.notifyForm = notifyForm;
  }

  registerOnTouched() {
    // Not needed, because no page shows whether the field was touched.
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
      this.suggestedDate.set(toIsoString(new Date(first)));
    }
    const options: CalendarOptions = {
      name: this.name(),
      presentation: this.presentation(),
      value: withoutOffset(this.suggestedDate() ?? value),
      min: withoutOffset(this.min()),
      max: withoutOffset(this.max()) ?? latestDate(value, this.min()),
      ableNeverSet: this.ableNeverSet(),
    };
    const chosen = await this.dialogs.askUntilWillDismiss<string>(
      this.label() || 'Date',
      () => import('./calendar.modal').then((m) => m.CalendarModal),
      { options },
      { cssClass: 'dialog', enterAnimation: fadeDialog },
    );
    this.suggestedDate.set(undefined);
    if (!chosen) return this.cancelled.emit();
    // The calendar always sets the seconds to 00. Change them to 59 at the end of a period, so that
    // the period includes the last minute.
    const isWholeDay = this.periodEnd() === 'last';
    this.writeValue(isWholeDay ? chosen.replace('T23:59:00', 'T23:59:59') : chosen);
    this.onDateChange.emit(this.value());
  }
}

function toDate(text: DateText) {
  if (!text || isNeverDate(text)) return undefined;
  // `Date` would interpret a day without a time as UTC, but it's a local day.
  const date = new Date(/^\d{4}-\d\d-\d\d$/.test(text) ? `${text}T00:00` : text);
  return Number.isNaN(date.getTime()) ? undefined : date;
}

/**
 * Returns the latest date that can be selected if the page sets no limit. Without a limit, Ionic
 * offers no years after the current one.
 */
function latestDate(...known: DateText[]) {
  const years = known.map((text) => toDate(text)?.getFullYear() ?? 0);
  return `${Math.min(Math.max(new Date().getFullYear(), ...years) + 100, 9999)}-12-31T23:59:59`;
}

/**
 * Converts a date to the user's local time, without an offset. The calendar ignores offsets, so it
 * would otherwise show the wrong time.
 */
function withoutOffset(text: DateText) {
  const date = toDate(text);
  return date && toIsoString(date).slice(0, 19);
}
