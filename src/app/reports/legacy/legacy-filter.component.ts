/*
 * Shows one report filter as a checkbox, pick list, number field, text field or pair of dates,
 * depending on its data type and options. The component keeps no edited state: each user action
 * passes the current field to a helper from `viewer-filters` and emits the field that it returns.
 * The parent has to hand that field back through `field` before the computed values, and so the
 * display, follow the change. Which output is used decides whether the rows are reloaded.
 */
import { Component, computed, input, output } from '@angular/core';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonInput } from '@ionic/angular/ion-input';
import { addIcons } from 'ionicons';
import { filterOutline } from 'ionicons/icons';
import { LegacyDataType } from '../../core/api/reports/legacy-report';
import { NumberFieldComponent } from '../../shared/forms/number-field.component';
import { PickListComponent } from '../../shared/forms/pick-list.component';
import {
  rangeBounds,
  checkDate,
  dateInputChange,
  isFilterChecked,
  withItem,
  withText,
  withChecked,
  type RangeBound,
  type FilterField,
} from './viewer-filters';

/** Displays the form fields of one filter. The parent element must have the class `filters`. */
@Component({
  selector: 'app-legacy-filter',
  imports: [IonCheckbox, IonIcon, IonInput, NumberFieldComponent, PickListComponent],
  template: `
    @let name = field().filter.localizedName || field().filter.symbolicName;
    @let isBare = bounds().length && !field().items.length;
    <div [class.whole]="isBare">
      @if (kind() === 'box') {
        <ion-checkbox [checked]="isChecked()" (ionChange)="setChecked($event.detail.checked)">
          <span class="label"><ion-icon name="filter-outline" aria-hidden="true" />{{ name }}</span>
        </ion-checkbox>
      } @else {
        <p class="label"><ion-icon name="filter-outline" aria-hidden="true" />{{ name }}</p>
      }
      @if (field().items.length) {
        <app-pick-list
          placeholder="Select a value"
          [label]="name"
          [options]="field().items"
          [value]="field().value?.textValue"
          (valueChange)="pick($event)"
        />
      } @else if (field().value && kind() === 'number') {
        <app-number-field
          placeholder="Value"
          [name]="name"
          [value]="field().value?.textValue ?? ''"
          (typed)="changed.emit(withText($event))"
          (entered)="confirmed.emit(withText($event))"
        />
      } @else if (field().value && kind() === 'text') {
        <ion-input
          placeholder="Value"
          [attr.aria-label]="name"
          [value]="field().value?.textValue"
          (ionInput)="changed.emit(withText($event.detail.value))"
          (ionChange)="confirmed.emit(withText($event.detail.value))"
        />
      }
    </div>
    @for (bound of bounds(); track bound.name) {
      <div role="group" [attr.aria-label]="name">
        <ion-checkbox
          labelPlacement="end"
          [checked]="bound.isSet"
          (ionChange)="enableBound(bound.name, $event.detail.checked)"
          ><span class="label">{{ bound.name }}</span></ion-checkbox
        >
        <ion-input
          type="date"
          max="9999-12-31"
          [min]="bound.earliest"
          [attr.aria-label]="name + ': ' + bound.name"
          [value]="bound.day"
          (ionInput)="setDay(bound.name, $event.detail.value)"
        />
      </div>
    }
  `,
  styles: `
    :host {
      display: contents;
    }
    /* Checkbox labels have a margin on both sides. This label is at the start of the line, so
       remove its left margin. */
    ion-checkbox:has(+ app-pick-list)::part(label) {
      margin-left: 0 !important;
    }
    /* Move the heading of a date range closer to its fields. */
    .whole {
      margin-bottom: calc(-1 * var(--space-4));
    }
  `,
})
export class LegacyFilterComponent {
  /**
   * Options take precedence over the data type: a filter with `items` gets a pick list even if
   * it's a number or text. A number or text filter without options shows an input only if it has a
   * `value`.
   */
  readonly field = input.required<FilterField>();
  /**
   * Emits the filter when the user has finished changing it. The rows of the report are then
   * reloaded.
   */
  readonly confirmed = output<FilterField>();
  /**
   * Emits the filter while the user is still changing it. The rows of the report aren't reloaded
   * yet.
   */
  readonly changed = output<FilterField>();

  protected readonly bounds = computed(() => rangeBounds(this.field()));
  protected readonly isChecked = computed(() => isFilterChecked(this.field()));
  /**
   * Any type name that contains "Int" counts as a number, for example "System.Int32". A missing or
   * different type becomes "other", which gets a heading but no number or text input.
   */
  protected readonly kind = computed(() => {
    const type = this.field().filter.dataTypeName;
    if (type === LegacyDataType.BOOLEAN) return 'box';
    if (type === LegacyDataType.TEXT) return 'text';
    return type?.includes('Int') ? 'number' : 'other';
  });

  constructor() {
    addIcons({ filterOutline });
  }

  /**
   * The call inside is to the imported function of the same name, not to this method. The text is
   * trimmed first, so "5 " is emitted as "5", and a null value as an empty string.
   */
  protected withText(text?: string | null) {
    return withText(this.field(), text?.trim() ?? '');
  }

  /**
   * A value that matches none of the options emits nothing, so the filter keeps its current value.
   */
  protected pick(value?: string) {
    const item = this.field().items.find((each) => each.value === value);
    if (item) this.confirmed.emit(withItem(this.field(), item, new Date()));
  }

  protected setChecked(isOn: boolean) {
    this.confirmed.emit(withChecked(this.field(), isOn));
  }

  /**
   * Both date handlers emit `changed` and not `confirmed`, so a half-edited range doesn't reload
   * the rows.
   */
  protected enableBound(bound: RangeBound, isOn: boolean) {
    this.changed.emit(checkDate(this.field(), bound, isOn, new Date()));
  }

  /**
   * A cleared date arrives here as an empty string or null, and the helper gets an empty string
   * for both.
   */
  protected setDay(bound: RangeBound, day?: string | null) {
    this.changed.emit(dateInputChange(this.field(), bound, day ?? ''));
  }
}
