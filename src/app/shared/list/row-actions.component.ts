import { Component, computed, ElementRef, inject, input, viewChild } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonItemOption } from '@ionic/angular/ion-item-option';
import { IonItemOptions } from '@ionic/angular/ion-item-options';
import { IonItemSliding } from '@ionic/angular/ion-item-sliding';
import { addIcons } from 'ionicons';
import { ellipsisHorizontal } from 'ionicons/icons';
import { DialogService } from '../../core/feedback/dialog.service';

export interface RowAction {
  text: string;
  /** Name of an ionicon that the page has registered with `addIcons`. */
  icon: string;
  color: 'primary' | 'success' | 'warning' | 'danger' | 'medium';
  /** Side of the row on which the action appears when the user swipes the row. */
  side: 'start' | 'end';
  /**
   * Whether swiping across the whole row runs the action without a tap. Set this for at most one
   * action per side.
   */
  isFullSwipe?: boolean;
  run: () => unknown;
}

/**
 * A list row with actions that appear when the user swipes it. For mouse and keyboard users, a
 * button opens the actions. The button is visible while the mouse is over the row, or while the
 * button has the focus.
 */
@Component({
  selector: 'app-row-actions',
  imports: [IonIcon, IonItem, IonItemOption, IonItemOptions, IonItemSliding],
  template: `
    <ion-item-sliding (pointerdown)="rememberPress($event)" (click)="closeOnTap($event)">
      @for (side of sides(); track side.name) {
        <ion-item-options [side]="side.name" role="listitem" (ionSwipe)="swiped(side.actions)">
          @for (action of side.actions; track action.icon) {
            <ion-item-option
              [color]="action.color"
              [expandable]="!!action.isFullSwipe"
              (click)="run(action)"
            >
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
    :host {
      display: block;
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
      pointer-events: none;
    }
    /* A touch also triggers :hover, but the user wants to open the row or swipe it. */
    :host(.can-hover) ion-item:hover .all,
    .all:focus-visible {
      opacity: 1;
      pointer-events: auto;
    }
    .all:hover {
      background: var(--fill);
      color: var(--ink);
    }
  `,
})
export class RowActionsComponent {
  private readonly dialogs = inject(DialogService);
  /** Name of the record in the row. Also the title of the action sheet. */
  readonly name = input.required<string>();
  /**
   * Actions in order of importance. The first one is at the top of the action sheet, and closest to
   * the edge of a swiped row.
   */
  readonly actions = input.required<RowAction[]>();

  private readonly sliding = viewChild.required(IonItemSliding);
  protected readonly sides = computed(() =>
    (['start', 'end'] as const)
      .map((name) => ({ name, actions: this.actions().filter(({ side }) => side === name) }))
      .map(({ name, actions }) => ({ name, actions: name === 'end' ? actions.reverse() : actions }))
      .filter(({ actions }) => actions.length),
  );

  private wasOpen = false;
  /** Whether a full swipe may run an action. Otherwise, it only uncovers the actions. */
  private canRunBySwipe = false;

  constructor() {
    addIcons({ ellipsisHorizontal });
    const row = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    // Don't use a template listener, because Angular may update the class only after the tap.
    row.addEventListener('pointerover', ({ pointerType, buttons }) => {
      const isTouch = pointerType === 'touch';
      // If the button appeared or disappeared during a click, the click would have no effect.
      if (isTouch || !buttons) row.classList.toggle('can-hover', !isTouch);
    });
    // Ionic treats a swipe as completed even if something interrupts it, such as a phone call.
    row.addEventListener('touchcancel', () => (this.canRunBySwipe = false), { capture: true });
  }

  /**
   * Remembers whether the user pressed with a finger, and whether the row was already open. Opening
   * it by dragging the mouse also ends with a click.
   */
  protected rememberPress({ currentTarget, pointerType }: PointerEvent) {
    this.canRunBySwipe = pointerType !== 'mouse';
    this.wasOpen = (currentTarget as Element).matches('.item-sliding-active-slide');
  }

  /**
   * Closes an open row when the user taps it. While a row is open, Ionic disables taps on its
   * `ion-item`, so the target of the tap is the surrounding `ion-item-sliding`.
   */
  protected closeOnTap({ target }: Event) {
    if (this.wasOpen && !(target as Element).closest('ion-item, ion-item-option'))
      void this.sliding().close();
  }

  protected run(action: RowAction) {
    void this.sliding().close();
    action.run();
  }

  protected swiped(actions: RowAction[]) {
    const action = actions.find(({ isFullSwipe }) => isFullSwipe);
    // Users also drag the mouse to select text, and a finger to move a zoomed page.
    if (action && this.canRunBySwipe && visualViewport!.scale <= 1) this.run(action);
  }

  protected async showAll() {
    (await this.dialogs.showActionSheet(this.name(), this.actions()))?.run();
  }
}
