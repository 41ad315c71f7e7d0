import { Service, signal } from '@angular/core';

/** Detects whether the user is dragging a scrollbar. */
@Service()
export class ScrollbarService {
  /**
   * The scroll container whose scrollbar the user is dragging. Browsers send no `mousemove` events
   * while a scrollbar is dragged, so after any other press, the first move resets this value. A
   * context menu also resets it, because no `mouseup` follows.
   */
  readonly dragged = signal<EventTarget | null>(null);

  constructor() {
    const options = { capture: true, passive: true };
    addEventListener('mousedown', (press) => this.dragged.set(press.composedPath()[0]), options);
    for (const type of ['mousemove', 'mouseup', 'contextmenu'])
      addEventListener(type, () => this.dragged.set(null), options);
  }
}
