import { Component, DestroyRef, ElementRef, inject, input, viewChild } from '@angular/core';
import { PhoneShell } from '../../../core/device/phone-shell';
import { placeTip, type Direction } from './tip-place';

/**
 * Shows a tooltip while the mouse is over the content of this component. Phones don't show it,
 * because they have no mouse.
 */
@Component({
  selector: 'app-help-popover',
  template: `
    <ng-content />
    @if (message() && !isPhone) {
      <span #tip class="tip" aria-hidden="true" hidden>{{ message() }}</span>
    }
  `,
  styles: `
    :host {
      position: relative;
      display: inline-block;
    }
    .tip {
      position: fixed;
      z-index: 50000;
      width: max-content;
      min-width: 120px;
      max-width: 220px;
      padding: var(--space-2);
      border-radius: var(--radius);
      background: #000;
      color: #fff;
      font-size: var(--text-s);
      font-weight: 500;
      line-height: 1.35;
      text-align: center;
      white-space: pre-line;
      overflow-wrap: anywhere;
      pointer-events: none;
      animation: appear 0.5s;

      &::after {
        position: absolute;
        top: var(--arrow-y);
        left: var(--arrow-x);
        z-index: -1;
        margin: -4px;
        border: 4px solid #000;
        content: '';
        rotate: 45deg;
      }
    }
    @keyframes appear {
      from {
        opacity: 0;
      }
    }
  `,
  host: { '(mouseenter)': 'show()', '(mouseleave)': 'hide()' },
})
export class HelpPopoverComponent {
  readonly message = input<string>();
  readonly direction = input<Direction>('top');
  protected readonly isPhone = inject(PhoneShell).isPhone;

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly tip = viewChild<ElementRef<HTMLElement>>('tip');
  private showing?: AbortController;

  constructor() {
    inject(DestroyRef).onDestroy(() => this.hide());
  }

  /**
   * Adds the tooltip to the body, because rows, lists and pages would cut off the part that extends
   * beyond them.
   */
  protected show() {
    this.hide();
    const tip = this.tip()?.nativeElement;
    if (!tip) return;
    document.body.append(tip);
    tip.hidden = false;
    placeTip(tip, this.host.getBoundingClientRect(), this.direction());

    const { signal } = (this.showing = new AbortController());
    // Listens for user input instead of scroll events. Ionic's content scrolls in a shadow DOM, and
    // its scroll events don't reach the document.
    for (const type of ['wheel', 'touchmove', 'keydown', 'ionViewWillLeave']) {
      document.addEventListener(type, () => this.hide(), { capture: true, passive: true, signal });
    }
    signal.addEventListener('abort', () => {
      tip.hidden = true;
      if (tip.isConnected) this.host.append(tip);
    });
  }

  protected hide() {
    this.showing?.abort();
  }
}
