/*
 * Follows the scroll events of a content element and collapses or restores the host element.
 * `follow` compares each event with the limits for the current state, and `hide` records the new
 * state and changes the style through `DomController`.
 */
import { Directive, effect, ElementRef, inject, input } from '@angular/core';
import { DomController } from '@ionic/angular/dom-controller';
import type { IonContent } from '@ionic/angular/ion-content';

/**
 * Hiding takes a far larger movement than showing, so small movements don't make the bar flicker.
 */
const TRIGGER_SHOW = 50;
const TRIGGER_HIDE = 210;

const hidden = { minHeight: '0px', maxHeight: '0px', opacity: '0', padding: '0' };
/**
 * Empty texts remove the inline styles, so that the bar's own style sheet applies again.
 */
const shown = { minHeight: '', maxHeight: '', opacity: '', padding: '' };

/** Takes a bar away while the page is read downwards. The content needs `[scrollEvents]="true"`. */
@Directive({ selector: '[scrollToHide]' })
export class ScrollToHideDirective {
  private readonly dom = inject(DomController);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private isHidden = false;

  readonly scrollToHide = input.required<Pick<IonContent, 'ionScroll'>>();

  constructor() {
    this.host.style.transition = '0.2s linear';
    // If the input changes, the cleanup ends the old subscription before the new one starts. It
    // also runs when the directive is destroyed.
    effect((onCleanup) => {
      const following = this.scrollToHide().ionScroll.subscribe(({ detail }) =>
        this.follow(detail.currentY, detail.deltaY),
      );
      onCleanup(() => following.unsubscribe());
    });
  }

  private follow(position: number, movement: number) {
    if (this.isHidden) {
      // A movement of -51 at position 840 shows the bar, -40 doesn't. Positions can be negative
      // while a page bounces at its top; from -50 on, they don't count.
      const isBack = movement < -TRIGGER_SHOW && position > -TRIGGER_SHOW;
      if (position === 0 || isBack) this.hide(false);
    } else if (position > TRIGGER_HIDE && movement > TRIGGER_HIDE) {
      this.hide(true);
    }
  }

  private hide(isHidden: boolean) {
    // Set before the delayed write, so that the next scroll event already sees the new state.
    this.isHidden = isHidden;
    this.dom.write(() => {
      Object.assign(this.host.style, isHidden ? hidden : shown);
      // What can't be seen can't have the focus.
      this.host.inert = isHidden;
    });
  }
}
