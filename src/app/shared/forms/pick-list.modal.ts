/*
 * Lists the options that match the search text and closes with the user's choice. The selection
 * passed in is turned into `marked`, which taps then change and the confirm button returns.
 * `search` feeds `found`, which only decides the visible rows, so options marked earlier stay
 * marked while the user searches for others. Without `multiple` and `action`, a tap skips `marked`
 * and closes the dialog directly.
 */
import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { addIcons } from 'ionicons';
import { checkmarkOutline } from 'ionicons/icons';
import { LongListComponent } from '../list/long-list.component';
import { SearchFieldComponent } from '../list/search-field.component';
import { DialogFrameComponent } from './dialog-frame.component';

/**
 * Values are compared with `===`. If they are objects, the current selection must hold the same
 * instances as the options, or nothing is marked. `picture` is only drawn in the list for a single
 * selection.
 */
export interface Option<Value> {
  value: Value;
  text: string;
  picture?: string;
}

/**
 * List dialog of `app-pick-list`. Returns the selected option, an array of options with `multiple`,
 * or undefined if the user cancels.
 */
@Component({
  selector: 'app-pick-list-modal',
  imports: [
    DialogFrameComponent,
    IonCheckbox,
    IonContent,
    IonIcon,
    IonItem,
    IonLabel,
    IonList,
    IonToolbar,
    LongListComponent,
    SearchFieldComponent,
  ],
  template: `
    <app-dialog-frame
      [heading]="heading()"
      [action]="multiple() ? 'Done' : action()"
      (cancelled)="dialog.dismiss()"
      (confirmed)="dialog.dismiss(multiple() ? marked() : marked()[0])"
    >
      <ion-toolbar>
        <div class="tools">
          <app-search-field placeholder="Search" (typed)="search.set($event)" />
        </div>
      </ion-toolbar>
    </app-dialog-frame>
    <ion-content>
      @if (found().length) {
        <ion-list class="dense">
          <app-long-list [rows]="found()" [rowText]="(option) => option.text" [rowHeight]="44">
            <ng-template let-option>
              @let isMarked = marked().includes(option);
              @if (multiple()) {
                <ion-item>
                  <ion-checkbox [checked]="isMarked" (ionChange)="tap(option)">{{
                    option.text
                  }}</ion-checkbox>
                </ion-item>
              } @else {
                <ion-item
                  button
                  [detail]="false"
                  [attr.aria-current]="isMarked || null"
                  (click)="tap(option)"
                >
                  @if (option.picture) {
                    <img slot="start" [src]="option.picture" alt="" width="25" height="25" />
                  }
                  <ion-label class="ion-text-wrap">{{ option.text }}</ion-label>
                  @if (isMarked) {
                    <ion-icon slot="end" name="checkmark-outline" aria-hidden="true" />
                  }
                </ion-item>
              }
            </ng-template>
          </app-long-list>
        </ion-list>
      } @else {
        <div class="state"><p>No results match your search.</p></div>
      }
    </ion-content>
  `,
  styles: `
    ion-checkbox::part(label) {
      margin-block: 0;
      white-space: normal;
      overflow-wrap: anywhere;
    }
  `,
})
export class PickListModal<Value> {
  protected readonly dialog = inject(IonModalToken);
  readonly heading = input('');
  readonly options = input.required<readonly Option<Value>[]>();
  readonly value = input<Value>();
  /**
   * Label of the confirm button. If empty, tapping an option selects it and closes the dialog,
   * except with `multiple`.
   */
  readonly action = input('');
  /** Whether the user can select several options. `values` then contains the current selection. */
  readonly multiple = input(false);
  readonly values = input<readonly Value[]>([]);

  /**
   * Starts with the selection from the inputs and can be overwritten by `tap`. If one of the
   * inputs it reads changes later, it is computed again and the user's taps are lost. It holds the
   * objects from `options` themselves, so that `includes` in the template and in `tap` can compare
   * by identity.
   */
  protected readonly marked = linkedSignal<readonly Option<Value>[]>(() => {
    const present = this.multiple() ? this.values() : [this.value()];
    // A value without an option yields an empty array, which `flatMap` removes. With values 3 and
    // 7 and an option only for 3, `marked` has one entry, and 7 isn't part of the answer either.
    return present.flatMap((wanted) => this.options().find(({ value }) => value === wanted) ?? []);
  });
  protected readonly search = signal('');
  /**
   * Ignores case and matches anywhere in the text: "SL" finds "Oslo". An empty search matches
   * every option, because each string includes the empty one.
   */
  protected readonly found = computed(() => {
    const wanted = this.search().toLowerCase();
    return this.options().filter(({ text }) => text.toLowerCase().includes(wanted));
  });

  constructor() {
    addIcons({ checkmarkOutline });
  }

  /**
   * With `multiple`, a tap adds or removes the option. With an `action` label, it replaces the
   * marked option, and the confirm button later returns `marked()[0]`. Otherwise the tapped option
   * is the answer at once.
   */
  protected tap(option: Option<Value>) {
    if (this.multiple()) {
      // Builds a new array, because a signal given the same array again wouldn't update the view.
      // New options go to the end, so the answer is in the order of marking: A and B, then a tap
      // on A and one on C, give B, C.
      this.marked.update((marked) =>
        marked.includes(option) ? marked.filter((each) => each !== option) : [...marked, option],
      );
    } else if (this.action()) this.marked.set([option]);
    else void this.dialog.dismiss(option);
  }
}
