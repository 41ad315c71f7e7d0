import { DestroyRef, Directive, ElementRef, inject, input, output } from '@angular/core';

/**
 * Distinguishes short presses from long ones. Scrolling, or moving the pointer off the element,
 * cancels a press.
 */
@Directive({ selector: '[LongPress]' })
export class LongPressDirective {
  readonly delay = input(500);
  readonly isLongPressOff = input(false);
  readonly press = output();
  readonly longPressDown = output();
  readonly longPressUp = output();

  private isPressed = false;
  private isLongPressed = false;
  private timer?: ReturnType<typeof setTimeout>;

  constructor() {
    // These listeners don't trigger change detection. With template listeners, change detection
    // would run each time the pointer crosses a tile.
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    element.addEventListener('pointerdown', ({ button }) => button === 0 && this.startPress());
    element.addEventListener('pointerup', ({ button }) => button === 0 && this.endPress());
    element.addEventListener('pointerleave', () => this.cancelPress());
    inject(DestroyRef).onDestroy(() => this.cancelPress());
  }

  private startPress() {
    this.isPressed = true;
    if (this.isLongPressOff()) return;
    this.timer = setTimeout(() => {
      this.isLongPressed = true;
      this.longPressDown.emit();
    }, this.delay());
  }

  private endPress() {
    if (this.isPressed) (this.isLongPressed ? this.longPressUp : this.press).emit();
    this.cancelPress();
  }

  private cancelPress() {
    clearTimeout(this.timer);
    this.isPressed = this.isLongPressed = false;
  }
}
