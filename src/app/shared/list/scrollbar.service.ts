import { Service, signal } from '@angular/core';

/** Detects whether the user is dragging a scrollbar. */
@Service()
export class ScrollbarService {
  /**
   * The scroll container whose scrollbar the user is dragging. Any press sets this value, but the
   * first `mousemove` event resets it. Browsers send no such events while a scrollbar is dragged. A
   * context menu also resets the value, because no `mouseup` event follows.
   */
  readonly dragged = signal<EventTarget | null>(null);

  constructor() {
    const options = { capture: true, passive: true };
    addEventListener('mousedown', (press) => this.dragged.set(press.composedPath()[0]), options);
    for (const type of ['mousemove', 'mouseup', 'contextmenu'])
      addEventListener(type, () => this.dragged.set(null), options);
  }
}
