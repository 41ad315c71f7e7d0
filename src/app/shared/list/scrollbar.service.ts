import { Service, signal } from '@angular/core';

/** Detects whether the user is dragging a scrollbar. */
@Service()
export class ScrollbarService {
  /**
   * The scroll container whose scrollbar the user is dragging. Browsers send no `pointermove` events
   * while a scrollbar is dragged, so after any other press, the first move resets this value. A
   * context menu also resets it, because no `pointerup` follows.
   */
  readonly dragged = signal<EventTarget | null>(null);

  constructor() {
    const options = { capture: true, passive: true };
    addEventListener('pointerdown', (press) => this.dragged.set(press.composedPath()[0]), options);
    for (const type of ['pointermove', 'pointerup', 'pointercancel', 'contextmenu'])
      addEventListener(type, () => this.dragged.set(null), options);
  }
}
