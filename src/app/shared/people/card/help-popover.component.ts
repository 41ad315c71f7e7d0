import { Component, DestroyRef, ElementRef, inject, input, viewChild } from '@angular/core';
import { PhoneShell } from '../../../core/device/phone-shell';
import { placeTip, type Direction } from './tip-place';

/** Explains what it holds when the pointer rests there. Phones have no pointer. */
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

  /** Rows, lists and pages all cut off what reaches out of them, so it is shown on the body. */
  protected show() {
    this.hide();
    const tip = this.tip()?.nativeElement;
    if (!tip) return;
    document.body.append(tip);
    tip.hidden = false;
    placeTip(tip, this.host.getBoundingClientRect(), this.direction());

    const { signal } = (this.showing = new AbortController());
    // A page scrolls within Ionic's own markup, from where no scroll event comes out.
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
