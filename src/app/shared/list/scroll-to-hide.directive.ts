import { afterNextRender, DestroyRef, Directive, ElementRef, inject, signal } from '@angular/core';
import type { ScrollDetail } from '@ionic/angular';

const TRIGGER_SHOW = 50;
const TRIGGER_HIDE = 210;

/** Folds a page's header or footer away while the content between them is scrolled down. */
@Directive({
  selector: '[scrollToHide]',
  host: {
    class: 'folds',
    '[class.folded]': 'isHidden()',
    // The keyboard still finds what is in it.
    '(focusin)': 'isHidden.set(false)',
  },
})
export class ScrollToHideDirective {
  protected readonly isHidden = signal(false);

  constructor() {
    const { nativeElement: bar } = inject<ElementRef<HTMLElement>>(ElementRef);
    const destroyRef = inject(DestroyRef);
    const follow = (event: Event) => {
      const { currentY, deltaY } = (event as CustomEvent<ScrollDetail>).detail;
      if (currentY <= 0 || deltaY < -TRIGGER_SHOW) this.isHidden.set(false);
      else if (currentY > TRIGGER_HIDE && deltaY > TRIGGER_HIDE) this.isHidden.set(true);
    };
    afterNextRender(() => {
      const content =
        bar.parentElement?.querySelector<HTMLIonContentElement>(':scope > ion-content');
      if (!content) return;
      content.scrollEvents = true;
      content.addEventListener('ionScroll', follow);
      destroyRef.onDestroy(() => content.removeEventListener('ionScroll', follow));
    });
  }
}
