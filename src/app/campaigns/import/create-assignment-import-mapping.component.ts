/*
 * Turns edits in the mapping form into new copies of the column mapping, which leave the component
 * through a two-way model. Handlers pass the index of a property and an update function to one
 * private method. The pure functions from `column-mapping` decide how columns, definition and
 * available columns change together, so the handlers mainly supply the current column objects and
 * the timing.
 */
import { NgTemplateOutlet } from '@angular/common';
import {
  afterNextRender,
  Component,
  computed,
  ElementRef,
  inject,
  Injector,
  input,
  model,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonInput } from '@ionic/angular/ion-input';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { addIcons } from 'ionicons';
import {
  addCircleOutline,
  backspaceOutline,
  chevronDownOutline,
  removeCircleOutline,
} from 'ionicons/icons';
import type { AGProperty, AssignmentImport } from '../assignment-import';
import { createUniqueNames } from '../distinct-names';
import {
  columnsInOrder,
  toggledProperty,
  withColumn,
  withEmptySlot,
  withoutColumns,
  withoutSlot,
  type ColumnMapping,
  type PropertyMapping,
} from './column-mapping';

/** Second step of an import, in which the user maps the columns of the file to properties. */
@Component({
  selector: 'app-create-assignment-import-mapping',
  imports: [
    IonButton,
    IonCheckbox,
    IonIcon,
    IonInput,
    IonSelect,
    IonSelectOption,
    NgTemplateOutlet,
  ],
  templateUrl: './create-assignment-import-mapping.component.html',
  styleUrl: '../campaigns.scss',
})
export class CreateAssignmentImportMappingComponent {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);

  /** Properties, in the same order as the entries of `assignmentImportColumnMapping`. */
  readonly agProperties = input.required<readonly AGProperty[]>();
  readonly assignmentImport = input.required<AssignmentImport>();
  readonly assignmentImportColumnMapping = model.required<ColumnMapping>();
  /**
   * Sorting creates a new list, but it holds the import's own column objects. `column-mapping`
   * compares columns by reference, so copies would not match.
   */
  private readonly columns = computed(() => columnsInOrder(this.assignmentImport()));
  protected readonly nameOf = computed(() =>
    createUniqueNames(
      this.columns(),
      ({ columnName }) => columnName,
      ({ columnNumber }) => columnNumber,
    ),
  );

  constructor() {
    addIcons({ addCircleOutline, backspaceOutline, chevronDownOutline, removeCircleOutline });
    // A button may be replaced by another one when it's clicked. A double-click would then trigger
    // both, so ignore the second click.
    const ignoreSecondClick = (click: MouseEvent) => {
      // `detail` is 2 for the second click of a double-click, but 0 for a click sent by script or
      // keyboard, so those still pass.
      if (click.detail > 1 && (click.target as Element).closest('ion-button'))
        click.stopPropagation();
    };
    // The capture phase runs before the listeners of the buttons inside, so stopping the click
    // here keeps it from reaching them.
    this.element.addEventListener('click', ignoreSecondClick, { capture: true });
  }

  protected selectProperty(at: number) {
    this.change(at, (entry) => toggledProperty(entry, this.columns()));
  }

  protected hideCollapseColumns(at: number) {
    this.change(at, (entry) => ({ ...entry, show: !entry.show }));
  }

  /**
   * Changes only the text, not the selected columns. Replacing a selected column later discards
   * typed text: "{A} - {B}" becomes "{A}{C}" when C replaces B.
   */
  protected changeDefinition(at: number, definition: string) {
    this.change(at, (entry) => ({ ...entry, definition }));
  }

  protected addColumn(at: number) {
    // Read before the change, because the old length is the index of the new field: after two
    // columns, it's slot 2.
    const slot = this.entryAt(at).columns.length;
    this.change(at, withEmptySlot);
    // Click the new select, so that its list opens next to it. The select reacts to clicks only one
    // frame after it was rendered.
    const open = () => this.element.querySelector<HTMLElement>(`#column-${at}-${slot}`)?.click();
    afterNextRender(() => requestAnimationFrame(open), { injector: this.injector });
  }

  protected changeColumnValue(at: number, slot: number, id: number) {
    const column = this.columns().find((each) => each.id === id);
    if (column) this.change(at, (entry) => withColumn(entry, slot, column, this.columns()));
  }

  /**
   * Removes a field that was closed without a choice. A choice must already be stored at this
   * point, or its field would be removed too.
   */
  protected dismissColumnSelect(at: number, slot: number) {
    if (!this.entryAt(at).columns[slot]) this.removeColumn(at, slot);
  }

  /**
   * Later fields move down by one, so their slot numbers change.
   */
  protected removeColumn(at: number, slot: number) {
    this.change(at, (entry) => withoutSlot(entry, slot));
  }

  protected clearColumns(at: number) {
    this.change(at, withoutColumns);
  }

  private entryAt(at: number) {
    return this.assignmentImportColumnMapping().mappedProperties[at];
  }

  /**
   * Copies the mapping and the list instead of editing them, because the signal notifies its
   * readers only about a new object.
   */
  private change(index: number, update: (entry: PropertyMapping) => PropertyMapping) {
    this.assignmentImportColumnMapping.update((mapping) => ({
      ...mapping,
      mappedProperties: mapping.mappedProperties.with(
        index,
        update(mapping.mappedProperties[index]),
      ),
    }));
  }
}
