/*
 * Shows a search field and below it a spinner, the found rows or the end of the list, depending on
 * the entered text and the state of the search. It doesn't search by itself: it emits the text
 * through `searched`, and the surrounding dialog supplies the results through `list` and `rows`. A
 * click on a row emits its index, and the surrounding dialog decides what to return.
 */
import { Component, inject, input, output, signal, viewChild } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonItem } from '@ionic/angular/ion-item';
import { IonList } from '@ionic/angular/ion-list';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { ModulesHeaderComponent } from '../../shared/headers/modules-header.component';
import { ListEndComponent, type ListProgress } from '../../shared/list/list-end.component';
import { LongListComponent } from '../../shared/list/long-list.component';
import { SearchFieldComponent } from '../../shared/list/search-field.component';
import { PartyComponent } from './party.component';
import type { PartyDisplay } from './party';

/** Search field and result list for the dialogs in which an auditor or reviewer is selected. */
@Component({
  selector: 'app-party-picker',
  imports: [
    IonContent,
    IonHeader,
    IonItem,
    IonList,
    IonSpinner,
    IonToolbar,
    ListEndComponent,
    LongListComponent,
    ModulesHeaderComponent,
    PartyComponent,
    SearchFieldComponent,
  ],
  template: `
    <app-modules-header headerImg="campaign" [isModal]="true" (backEvent)="dialog.dismiss()" />
    <ion-header>
      <ion-toolbar>
        <div class="title-bar">
          <hgroup>
            <h1>{{ heading() }}</h1>
          </hgroup>
        </div>
        <div class="tools">
          <app-search-field
            #field
            keyboard="email"
            [placeholder]="placeholder()"
            (typed)="text.set($event)"
            (searched)="searched.emit($event)"
          />
        </div>
      </ion-toolbar>
    </ion-header>
    <ion-content>
      @let isStarting = field.isTyping() || (list().state() === 'loading' && !rows().length);
      @if (text() && isStarting) {
        <ion-spinner aria-label="Searching" />
      } @else if (text() && rows().length) {
        <ion-list>
          <app-long-list
            [rows]="rows()"
            [rowText]="(row) => [row.name, ...row.details].join(' ')"
            [rowHeight]="86"
          >
            <ng-template let-row let-index="index">
              <ion-item button (click)="picked.emit(index)">
                <app-party [party]="row" />
              </ion-item>
            </ng-template>
          </app-long-list>
        </ion-list>
      }
      <app-list-end [list]="list()" [emptyText]="empty()" [isWaiting]="!text() || isStarting" />
    </ion-content>
  `,
  styles: `
    :host {
      display: contents;
    }
    ion-spinner {
      display: block;
      margin: var(--space-4) auto;
    }
  `,
})
export class PartyPickerComponent {
  /**
   * Used here only for the back button of the header, which closes the dialog without a result.
   */
  protected readonly dialog = inject(IonModalToken);

  readonly heading = input.required<string>();
  readonly placeholder = input.required<string>();
  readonly empty = input.required<string>();
  /**
   * Progress of the search. While it is loading, the spinner replaces the list only if there are
   * no rows yet. Rows that are already shown therefore stay visible while more are loaded.
   */
  readonly list = input.required<ListProgress>();
  /** The found users or groups, with the texts to display. */
  readonly rows = input.required<readonly PartyDisplay[]>();
  /**
   * Passes on the text for which the search field requests a search. `typed`, in contrast, only
   * updates `text`.
   */
  readonly searched = output<string>();
  /** Index of the selected row. */
  readonly picked = output<number>();

  /**
   * Public so that the surrounding dialog can focus the field after opening.
   */
  readonly field = viewChild.required(SearchFieldComponent);
  /**
   * The text last reported by `typed`. While it is empty, neither spinner nor rows are shown, even
   * if `rows` still has results of an earlier search, and the end of the list is told to wait.
   */
  protected readonly text = signal('');
}
