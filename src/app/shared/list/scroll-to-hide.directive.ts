import { Directive, effect, inject, input, signal } from '@angular/core';
import type { ScrollDetail } from '@ionic/angular';
import type { IonContent } from '@ionic/angular/ion-content';
import { fromEvent } from 'rxjs';
import { ScrollbarService } from './scrollbar.service';

const TRIGGER_SHOW = 50;
const TRIGGER_HIDE = 210;

/**
 * Hides a header, a footer or a part of them while the user scrolls down:
 * `[scrollToHide]="content"`.
 */
@Directive({
  selector: '[scrollToHide]',
  host: {
    class: 'folds',
    '[class.folded]': 'isHidden()',
    // Shows the element when keyboard users move the focus into it.
    '(focusin)': 'isHidden.set(false)',
  },
})
export class ScrollToHideDirective {
  readonly scrollToHide = input.required<IonContent>();
  protected readonly isHidden = signal(false);
  private readonly scrollbar = inject(ScrollbarService);

  constructor() {
    effect((onCleanup) => {
      const content = this.scrollToHide();
      content.scrollEvents = true;
      // Angular outputs of Ionic components only work in templates, so this listens to the event of
      // the DOM element.
      const scrolling = fromEvent<CustomEvent<ScrollDetail>>(content['el'], 'ionScroll');
      let scroller: HTMLElement | undefined;
      void content.getScrollElement().then((element) => (scroller = element));
      const isAtEnd = () => {
        const { scrollTop = 0, scrollHeight = 0, clientHeight = 0 } = scroller ?? {};
        return scrollTop > 0 && scrollTop + clientHeight >= scrollHeight - 1;
      };
      const following = scrolling.subscribe(({ detail: { currentY, deltaY } }) => {
        // A toolbar that appears or disappears moves the list and its scrollbar. So while the user
        // drags the scrollbar, toolbars only appear when the list reaches its top.
        const distance = this.scrollbar.dragged() === scroller ? 0 : deltaY;
        // If a list is shorter than expected, its end moves up, but the user hasn't scrolled up.
        const hasScrolledUp = () => distance < -TRIGGER_SHOW && !isAtEnd();
        if (this.isHidden() && (currentY <= 0 || hasScrolledUp())) this.isHidden.set(false);
        else if (currentY > TRIGGER_HIDE && distance > TRIGGER_HIDE) this.isHidden.set(true);
      });
      onCleanup(() => following.unsubscribe());
    });
  }
}
