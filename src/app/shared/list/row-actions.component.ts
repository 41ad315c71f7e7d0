import { Component, computed, inject, input, viewChild } from '@angular/core';
import { ActionSheetController } from '@ionic/angular/action-sheet-controller';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonItemOption } from '@ionic/angular/ion-item-option';
import { IonItemOptions } from '@ionic/angular/ion-item-options';
import { IonItemSliding } from '@ionic/angular/ion-item-sliding';
import { addIcons } from 'ionicons';
import { ellipsisHorizontal } from 'ionicons/icons';

export interface RowAction {
  text: string;
  /** An ionicon that the page has added. */
  icon: string;
  color: 'primary' | 'success' | 'warning' | 'danger' | 'medium';
  /** From which side of the row it is swiped into sight. */
  side: 'start' | 'end';
  run: () => unknown;
}

/**
 * A row of a list that is swiped for its actions. Whoever has no finger to swipe with finds them behind a
 * button, which shows when the row has the pointer or the focus.
 */
@Component({
  selector: 'app-row-actions',
  imports: [IonIcon, IonItem, IonItemOption, IonItemOptions, IonItemSliding],
  template: `
    <ion-item-sliding>
      @for (side of sides(); track side.name) {
        <ion-item-options [side]="side.name" role="listitem">
          @for (action of side.actions; track action.icon) {
            <ion-item-option [color]="action.color" (click)="run(action)">
              <ion-icon slot="top" [name]="action.icon" aria-hidden="true" />{{ action.text }}
            </ion-item-option>
          }
        </ion-item-options>
      }
      <ion-item [detail]="false">
        <ng-content />
        @if (actions().length) {
          <button class="all" [attr.aria-label]="'Actions for ' + name()" (click)="showAll()">
            <ion-icon name="ellipsis-horizontal" aria-hidden="true" />
          </button>
        }
      </ion-item>
    </ion-item-sliding>
  `,
  styles: `
    // Rows off the screen cost nothing, however many there are.
    :host {
      display: block;
      content-visibility: auto;
      contain-intrinsic-height: auto 88px;
    }
    .all {
      position: absolute;
      right: var(--menu-right, var(--space-2));
      bottom: var(--menu-bottom, var(--space-1));
      z-index: 2;
      display: grid;
      place-items: center;
      width: var(--control);
      height: 28px;
      border-radius: var(--radius);
      background: var(--surface);
      color: var(--ink-soft);
      font-size: 1.25rem;
      opacity: 0;
    }
    .all:focus-visible,
    ion-item:hover .all {
      opacity: 1;
    }
    .all:hover {
      background: var(--fill);
      color: var(--ink);
    }
    @media (hover: none) {
      .all:not(:focus-visible) {
        pointer-events: none;
        opacity: 0;
      }
    }
  `,
})
export class RowActionsComponent {
  private readonly sheets = inject(ActionSheetController);
  /** What the row is about. */
  readonly name = input.required<string>();
  readonly actions = input.required<RowAction[]>();

  private readonly sliding = viewChild.required(IonItemSliding);
  protected readonly sides = computed(() =>
    (['start', 'end'] as const)
      .map((name) => ({ name, actions: this.actions().filter(({ side }) => side === name) }))
      .filter(({ actions }) => actions.length),
  );

  constructor() {
    addIcons({ ellipsisHorizontal });
  }

  protected run(action: RowAction) {
    void this.sliding().close();
    action.run();
  }

  protected async showAll() {
    const sheet = await this.sheets.create({
      header: this.name(),
      buttons: [
        ...this.actions().map((action) => ({
          text: action.text,
          handler: () => void action.run(),
        })),
        { text: 'Cancel', role: 'cancel' },
      ],
    });
    await sheet.present();
  }
}
