import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { IonSearchbar } from '@ionic/angular/ion-searchbar';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { addIcons } from 'ionicons';
import { checkmarkOutline } from 'ionicons/icons';
import { DialogFrameComponent } from './dialog-frame.component';

export interface Option<Value> {
  value: Value;
  text: string;
  picture?: string;
}

/** The open list of `app-pick-list`. Closes with the option that was chosen, if any. */
@Component({
  selector: 'app-pick-list-modal',
  imports: [
    DialogFrameComponent,

    IonContent,

    IonIcon,
    IonItem,
    IonLabel,
    IonList,
    IonSearchbar,

    IonToolbar,
  ],
  template: `
    <app-dialog-frame
      [heading]="heading()"
      [action]="action()"
      (cancelled)="dialog.dismiss()"
      (confirmed)="dialog.dismiss(marked())"
    >
      <ion-toolbar>
        <ion-searchbar
          placeholder="Search"
          aria-label="Search"
          [debounce]="0"
          (ionInput)="search.set($event.detail.value ?? '')"
        />
      </ion-toolbar>
    </app-dialog-frame>
    <ion-content>
      @if (found().length) {
        <ion-list class="dense">
          @for (option of found(); track option.value) {
            <ion-item
              button
              [detail]="false"
              [attr.aria-current]="option === marked() || null"
              (click)="action() ? marked.set(option) : dialog.dismiss(option)"
            >
              @if (option.picture) {
                <img slot="start" [src]="option.picture" alt="" width="25" height="25" />
              }
              <ion-label class="ion-text-wrap">{{ option.text }}</ion-label>
              @if (option === marked()) {
                <ion-icon slot="end" name="checkmark-outline" aria-hidden="true" />
              }
            </ion-item>
          }
        </ion-list>
      } @else {
        <div class="state"><p>Nothing fits your search.</p></div>
      }
    </ion-content>
  `,
})
export class PickListModal<Value> {
  protected readonly dialog = inject(IonModalToken);
  readonly heading = input('');
  readonly options = input.required<Option<Value>[]>();
  readonly value = input<Value>();
  /** With such a button, a tap only marks an option. */
  readonly action = input('');

  protected readonly marked = linkedSignal(() =>
    this.options().find(({ value }) => value === this.value()),
  );
  protected readonly search = signal('');
  protected readonly found = computed(() => {
    const wanted = this.search().trim().toLowerCase();
    return this.options().filter(({ text }) => text.toLowerCase().includes(wanted));
  });

  constructor() {
    addIcons({ checkmarkOutline });
  }
}
